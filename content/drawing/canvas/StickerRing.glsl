// A blue ring with white edges, as thin around a large sticker as around a small one.
vec4 paint()
{
    float pixel = length(dFdx(world));
    float size = pixel / length(dFdx(uv));
    float away = abs(length(uv - 0.5) - 0.48) * size;
    vec2 cover = clamp((vec2(8.0, 3.5) - away) / pixel + 0.5, 0.0, 1.0);
    return color * mix(vec4(cover.x), vec4(0.53, 0.78, 1, 1), cover.y);
}
