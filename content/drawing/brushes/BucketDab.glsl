// Nothing along the way of the finger; what a bucket fills is opaque.
vec4 paint()
{
    return color * texture(_MainTex, uv).a;
}
