#pragma surface replace infront

// Wax that stays on the tooth of the paper. More pressure, or another stroke, reaches deeper.
uniform sampler2D _Before;
uniform sampler2D _SurfaceMask;
uniform float _Opacity = 1.0;
uniform float _GrainSize = 330.0;

vec4 paint()
{
    float pressure = texture(_MainTex, uv).a;
    vec4 before = texture(_Before, uv);
    if (pressure < 0.004)
        return before;

    // Each stroke meets the paper a little differently, so that the next one fills what this one has left.
    float tooth = textureLod(_SurfaceMask, (world.xy + extra.xy) / _GrainSize, 0.0).r;
    float hand = textureLod(_SurfaceMask, (world.xy - extra.xy) / 620.0, 0.0).g;
    float depth = pressure * (0.88 + hand * 0.3) - 0.06 - tooth * 0.84;
    float wax = smoothstep(-0.05, 0.12, depth);
    float film = smoothstep(0.1, 0.9, pressure) * 0.22;
    float cover = clamp(wax + film * (1.0 - wax), 0.0, 1.0) * _Opacity;
    // Thick wax is a little deeper in colour than thin wax, and pale where it only brushes the paper.
    vec3 tone = color.rgb * mix(1.04, 0.9, smoothstep(0.0, 0.8, depth));
    return vec4(min(tone, 1.0), 1) * cover + before * (1.0 - cover);
}
