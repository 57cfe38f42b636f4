// Drops of the paint that has just been put on.
uniform vec4 _BaseColor = vec4(1);

vec4 paint()
{
    return texture(_MainTex, uv) * color * vec4(_BaseColor.rgb, 1);
}
