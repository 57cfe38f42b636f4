// The shape of a picture in one colour.
vec4 paint()
{
    return color * texture(_MainTex, uv).a;
}
