// Streaks that wind through the liquid. At 1 they are gone.
uniform float _FadeAmount = 0.0;

vec4 paint()
{
    vec2 place = 6.2832 * uv;
    float streak = sin(place.x * 2.0 + 1.3 * sin(place.y) + 0.8 * sin(place.x + place.y * 2.0)) * 0.5 + 0.5;
    return color * smoothstep(0.3, 0.95, streak) * (1.0 - _FadeAmount);
}
