// Sauce stays inside the rim of the pizza, whatever the finger does.

// The picture in units, and how far the sauce may run from its middle.
const vec2 SIZE = vec2(16.0, 12.0);
const float REACH = 4.45;

vec4 paint()
{
    vec2 place = (uv - 0.5) * SIZE;
    // Most of the picture lies far outside, or far inside.
    float reached = dot(place, place) / (REACH * REACH);
    if (reached > 1.08)
        return vec4(0);
    if (reached < 0.9)
        return texture(_MainTex, uv) * color;
    float angle = atan(place.y, place.x);
    float edge = REACH + 0.08 * sin(angle * 7.0) + 0.05 * sin(angle * 13.0 + 1.0);
    return texture(_MainTex, uv) * color * (1.0 - smoothstep(edge - 0.06, edge + 0.02, length(place)));
}
