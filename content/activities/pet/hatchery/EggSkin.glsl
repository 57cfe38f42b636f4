// The drawing on the colour of the egg. Around the drawing there is only colour.
vec4 paint()
{
    vec4 drawn = texture(_MainTex, uv);
    vec2 inside = step(vec2(0), uv) * step(uv, vec2(1));
    drawn *= inside.x * inside.y;
    return vec4(color.rgb * (1.0 - drawn.a) + drawn.rgb, 1);
}
