// A pale picture in a colour. Its shades deepen the colour instead of greying it, so that a yellow crayon is as yellow as it draws.
vec4 paint()
{
    vec4 picture = texture(_MainTex, uv);
    float light = dot(picture.rgb, vec3(0.333)) / max(picture.a, 0.001) / 0.86;
    vec3 pure = color.rgb / max(color.a, 0.001);
    vec3 shaded = pow(max(pure, 0.001), vec3(1.0 + 1.6 * max(1.0 - light, 0.0))) * mix(min(light, 1.0), 1.0, 0.55);
    return vec4(mix(shaded, vec3(1.0), 1.4 * max(light - 1.0, 0.0)), 1.0) * (picture.a * color.a);
}
