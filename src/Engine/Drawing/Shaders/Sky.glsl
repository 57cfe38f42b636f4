#pragma surface replace

uniform vec4 _LowColor = vec4(0.90, 0.97, 1, 1);
uniform vec4 _GlowColor = vec4(1, 0.93, 0.80, 1);

// From the distance up to the clear colour, with a glow where the sun stands.
vec4 paint()
{
    vec3 sky = mix(_LowColor.rgb, _Color.rgb, smoothstep(0.45, 1.05, uv.y));
    float glow = exp(-length((uv - vec2(0.125, 0.975)) * vec2(2.8, 2.0)) * 2.2);
    return vec4(mix(sky, _GlowColor.rgb, glow * 0.35), 1);
}
