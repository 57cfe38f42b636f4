#pragma surface solid lit

// 0 is a smile with closed lips, 1 is wide open.
uniform float _Open;
uniform vec4 _TongueColor = vec4(1, 0.45, 0.50, 1);

// A painted mouth: "uv" goes from -1 to 1 over the patch that it lies on.
vec4 paint()
{
    float fine = fwidth(uv.x) + fwidth(uv.y) + 0.002;
    // The corners are lifted, and the lower lip hangs from them.
    float side = clamp(abs(uv.x) / 0.86, 0.0, 1.0);
    float upper = mix(0.10, 0.45, side * side) + mix(-0.25, 0.0, _Open);
    float lower = upper - _Open * 1.05 * sqrt(1.0 - side * side) - 0.02;
    float inside = max(max(uv.y - upper, lower - uv.y), abs(uv.x) - 0.86);
    float line = inside - mix(0.11, 0.06, _Open);
    float shown = 1.0 - smoothstep(-fine, fine, line);

    float tongue = 1.0 - smoothstep(-fine, fine, length((uv - vec2(0, -0.95)) * vec2(0.85, 1.0)) - 0.55);
    vec3 painted = mix(_Color.rgb, _TongueColor.rgb, tongue * _Open * step(inside, -0.03));
    gloss = 0.1;
    return vec4(painted, 1) * shown;
}
