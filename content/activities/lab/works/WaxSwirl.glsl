// Streaks that wind through the liquid. At 1 they are gone.
uniform float _FadeAmount = 0.0;

vec4 paint()
{
    float streak = sin(6.2832 * (uv.x * 2.0 + 0.22 * sin(6.2832 * uv.y)) + 2.0 * sin(6.2832 * uv.y)) * 0.5 + 0.5;
    return color * smoothstep(0.45, 0.85, streak) * (1.0 - _FadeAmount);
}
