layout(location = 0) in vec3 cornerPlace;
layout(location = 1) in vec2 cornerUv;
layout(location = 2) in vec4 cornerColor;
layout(location = 3) in vec4 cornerExtra;

void main()
{
    world = cornerPlace;
#ifdef MOVES
    world = move(world);
#endif
    uv = cornerUv * _MainTexPlace.xy + _MainTexPlace.zw;
    color = cornerColor * _Color;
    color.rgb *= color.a;
    extra = cornerExtra;
    facing = normalize(sceneEye.xyz - world);
    edge = 1.0;
    surface = vec4(1, 1, 0, 1);
#ifdef DYES
    color = dye(color, surface);
#endif
#if defined(LIT) && defined(LIGHTPERVERTEX)
    lightCorner(world, facing, surface);
#ifdef DYES
    color.rgb *= cornerLight;
#endif
#endif
    gl_Position = sceneView * vec4(world, 1);
}
