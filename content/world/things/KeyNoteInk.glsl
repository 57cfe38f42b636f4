// A picture in a colour: its red tells how light that is, and its green how much of it is white.
vec4 paint()
{
    vec4 picture = texture(_MainTex, uv);
    return vec4(mix(color.rgb * picture.r, vec3(picture.a * color.a), picture.g / max(picture.a, 0.001)), picture.a * color.a);
}
