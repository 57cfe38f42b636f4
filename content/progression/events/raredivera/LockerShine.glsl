#pragma surface solid lit

// A toy over which a light can wander: how bright it is, and how much of the surface stays out of it.
uniform float _ShineBrightness = 0.0;
uniform float _ShineRemapMin = 0.53;
uniform float _Gloss = 0.10;

vec4 paint()
{
    gloss = _Gloss;
    vec4 painted = color;
#ifdef HAS_MainTex
    vec4 picture = texture(_MainTex, uv);
    painted.rgb *= picture.rgb + 1.0 - picture.a;
#endif
    if (_ShineBrightness > 0.0)
    {
        // Broad slanted bands in units of the room, which go down slowly.
        float wave = sin((world.x * 0.6 + world.y) * 0.035 + sceneEye.w * 2.2) * 0.5 + 0.5;
        float band = clamp((wave - _ShineRemapMin) / (1.0 - _ShineRemapMin), 0.0, 1.0);
        glow = vec4(vec3(1.0, 0.95, 0.78) * (_ShineBrightness * band * painted.a), 0);
    }

    return painted;
}

#pragma vertex

uniform vec4 _LowColor;

vec4 dye(vec4 color, vec4 surface)
{
    // What the child dyes stands in the light of the lamps. Without this room above it, yellow and white would lose their shades.
    vec3 high = vec3(_LowColor.a > 0.0 ? 1.0 : 0.92);
    vec3 low = _LowColor.a > 0.0 ? _LowColor.rgb / max(_Color.rgb, 0.001) : high * sqrt(_Color.rgb) * vec3(0.96, 0.89, 0.97);
    color.rgb *= mix(low, high, smoothstep(0.02, 0.98, surface.w));
    return color;
}
