// A picture is built up like a wall, from below, each brick growing out of its own middle.
uniform float _FadeAmount;
uniform vec2 _Bricks = vec2(12.0, 12.0);

// How often the picture repeats.
uniform vec2 _Repeats = vec2(1.0, 1.0);

vec4 paint()
{
    vec2 place = uv * _Bricks;
    place.x += 0.5 * mod(floor(place.y), 2.0);
    vec2 brick = floor(place);
    float turn = 0.5 * brick.y / _Bricks.y + 0.25 * fract(sin(dot(brick, vec2(12.99, 78.23))) * 437.59);
    float grown = (_FadeAmount - turn) / 0.25;
    vec2 fromMiddle = abs(fract(place) * 2.0 - 1.0);
    return texture(_MainTex, uv * _Repeats) * color * step(max(fromMiddle.x, fromMiddle.y), grown);
}
