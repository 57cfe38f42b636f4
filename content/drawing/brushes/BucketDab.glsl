// What a bucket fills.
vec4 paint()
{
    return color * texture(_MainTex, uv).a;
}
