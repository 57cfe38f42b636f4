// Dyes what is dark and leaves white as it is, so that an outline keeps its white edge and its pale inside.
vec4 paint()
{
    vec4 drawn = texture(_MainTex, uv);
    return drawn * color.a + vec4((drawn.a - drawn.rgb) * color.rgb, 0);
}
