out vec4 pixel;

#ifdef SHAPE
uniform float maskCutoff;
#endif

#ifdef SOFTMASKED
uniform sampler2D softMask;
uniform mat4 softMaskPlace;
uniform vec4 softMaskArea;

float letThrough()
{
    vec2 place = (softMaskPlace * vec4(world, 1)).xy;
    vec2 inside = step(softMaskArea.xy, place) * step(place, softMaskArea.zw);
    return texture(softMask, place).a * inside.x * inside.y;
}
#endif

void main()
{
#ifdef DEPTH
    pixel = vec4(1);
#else
    vec4 painted = paint();
#ifdef SHAPE
    if (painted.a <= maskCutoff)
        discard;
#endif

#if defined(LIT) && defined(LIGHTPERVERTEX)
#ifndef DYES
    painted.rgb *= cornerLight;
#endif
    painted.rgb += cornerShine * painted.a;
#elif defined(LIT)
    // A corner without any blue may lead to a little less than none between corners.
    vec3 albedo = toLinear(max(painted.rgb, 0.0) / max(painted.a, 0.001));
    vec3 lit = vinyl(albedo, world, normalize(facing), surface.x, surface.y, gloss);
    painted.rgb = toPicked(mix(lit, sceneHaze.rgb, hazeAt(world))) * painted.a;
#endif
    painted = painted * (1.0 - glow.a) + glow;

#ifdef EDGED
    // Where two colours of a toy meet, the later one ends in a crisp line.
    painted *= clamp(edge / max(fwidth(edge), 0.00001) + 0.5, 0.0, 1.0);
#endif
#ifdef SOFTMASKED
    painted *= letThrough();
#endif
    pixel = painted;
#endif
}
