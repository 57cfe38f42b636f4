// A fine line at each whole number of "uv", at any zoom.
vec4 paint()
{
    vec2 away = (abs(fract(uv + 0.5) - 0.5) - 0.025) / fwidth(uv);
    return color * clamp(0.5 - min(away.x, away.y), 0.0, 1.0);
}
