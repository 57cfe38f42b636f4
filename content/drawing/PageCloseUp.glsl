#pragma surface replace

// Mixes 4 x 4 pixels of the paint, so that it looks like paint when a child zooms in, and not like a mosaic.
vec4 closeUp(vec2 place, vec2 size)
{
    vec2 after = fract(place);
    vec2 before = 1.0 - after;
    vec2 first = before * before * before / 6.0;
    vec2 last = after * after * after / 6.0;
    vec2 left = (4.0 - 6.0 * after * after + 3.0 * after * after * after) / 6.0 + first;
    vec2 right = 1.0 - left;
    vec2 low = (floor(place) + 0.5 - first / left) / size;
    vec2 high = (floor(place) + 1.5 + last / right) / size;
    return (texture(_MainTex, low) * left.x + texture(_MainTex, vec2(high.x, low.y)) * right.x) * left.y
        + (texture(_MainTex, vec2(low.x, high.y)) * left.x + texture(_MainTex, high) * right.x) * right.y;
}

vec4 paint()
{
    vec2 size = vec2(textureSize(_MainTex, 0));
    vec4 paint = closeUp(uv * size - 0.5, size);
    return paint + color * (1.0 - paint.a);
}
