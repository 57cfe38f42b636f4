#pragma surface replace

uniform vec4 _HighColor = vec4(0.42, 0.74, 1.00, 1);
uniform vec4 _LowColor = vec4(0.90, 0.97, 1.00, 1);
uniform vec4 _GlowColor = vec4(1.00, 0.97, 0.90, 1);

// Where the sun stands, in shares of the view.
uniform vec2 _SunPlace = vec2(0.125, 0.975);

// From the pale distance up to the clear colour, with a glow around the sun.
vec4 paint()
{
    vec3 sky = mix(_LowColor.rgb, _HighColor.rgb, smoothstep(0.45, 1.05, uv.y));
    float glow = exp(-length((uv - _SunPlace) * vec2(2.8, 2.0)) * 2.2);
    return vec4(mix(sky, _GlowColor.rgb, glow * 0.35), 1);
}
