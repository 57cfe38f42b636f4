#pragma surface solid soft lit

// 0 is closed lips, 1 is wide open.
uniform float _Open;

// 1 is a smile, -1 the opposite.
uniform float _Smile = 1.0;

// How wide it is, against its usual width.
uniform float _Wide = 1.0;
uniform vec4 _TongueColor = vec4(1, 0.45, 0.50, 1);

// A painted mouth: "uv" goes from -1 to 1 over the patch that it lies on.
vec4 paint()
{
    float fine = fwidth(uv.x) + fwidth(uv.y) + 0.002;
    float width = 0.62 * max(_Wide, 0.1);
    float side = clamp(abs(uv.x) / width, 0.0, 1.0);
    // The corners are lifted, and the lower lip hangs from them.
    float upper = (side * side - 0.5) * 0.42 * _Smile * min(_Wide, 1.0) + _Open * 0.30;
    float lower = upper - _Open * 1.05 * sqrt(1.0 - side * side);
    float inside = max(max(uv.y - upper, lower - uv.y), abs(uv.x) - width);
    float line = inside - mix(0.085, 0.06, _Open);
    // Seen from the side, the whole mouth would melt into one dark line.
    float shown = (1.0 - smoothstep(-fine, fine, line)) * (1.0 - smoothstep(0.15, 0.4, fine));

    // What is clear must not hide what is drawn later.
    if (shown < 0.01)
        discard;

    float tongue = 1.0 - smoothstep(-fine, fine, length((uv - vec2(0, 0.18 - 1.05 * _Open)) * vec2(0.85, 1.0)) - 0.42 * _Open);
    vec3 painted = mix(_Color.rgb, _TongueColor.rgb, tongue * smoothstep(0.2, 0.4, _Open) * (1.0 - smoothstep(-0.05, -0.03, inside)));
    gloss = 0.1;
    return vec4(painted, 1) * shown;
}
