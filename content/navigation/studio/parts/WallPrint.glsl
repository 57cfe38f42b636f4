// A picture printed in one colour: what is light in it covers the wall, and what is dark lets it through.
vec4 paint()
{
    return color * dot(texture(_MainTex, uv).rgb, vec3(0.333));
}
