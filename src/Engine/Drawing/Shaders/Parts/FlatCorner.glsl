layout(location = 0) in vec3 cornerPlace;
layout(location = 1) in vec2 cornerUv;
layout(location = 2) in vec4 cornerColor;
layout(location = 3) in vec4 cornerExtra;

void takeCorner()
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
}
