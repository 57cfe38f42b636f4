// A blue ring with white edges, whose outer one touches the sides of its picture. It is as thin on the screen around a large
// sticker as around a small one, however near the page is. All lengths are in pixels.
vec4 paint()
{
    float size = 1.0 / length(dFdx(uv));
    vec2 reach = vec2(0.0053, 0.0023) / scenePixel.y;
    float away = abs((0.5 - length(uv - 0.5)) * size - reach.x - 1.0);
    vec2 cover = clamp(reach - away + 0.5, 0.0, 1.0);
    return color * mix(vec4(cover.x), vec4(0.53, 0.78, 1, 1), cover.y);
}
