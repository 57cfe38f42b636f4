// Drops of the trail's paint: their colour is read as hue and purity.
// Mixed of the red, green and blue of toys, as all paint here is.
vec3 paintOf(float hue, float purity)
{
    vec3 pure = clamp(abs(fract(hue + vec3(1.0, 2.0 / 3.0, 1.0 / 3.0)) * 6.0 - 3.0) - 1.0, 0.0, 1.0);
    return min(mat3(0.9, 0.15, 0.12, 0.1, 0.73, 0.12, 0.05, 0.2, 0.85) * mix(vec3(1), pure, purity), 1.0);
}

vec4 paint()
{
    vec3 told = color.rgb / max(color.a, 0.001);
    vec4 blob = texture(_MainTex, uv);
    float light = blob.r / max(blob.a, 0.001);
    vec3 wet = paintOf(told.r, told.g) * (0.8 + 0.2 * min(light / 0.8, 1.0));
    return vec4(mix(wet, vec3(1), max(light - 0.8, 0.0) * 4.0), 1) * blob.a * color.a;
}
