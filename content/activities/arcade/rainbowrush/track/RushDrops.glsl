// Drops of the trail's paint: their colour is read as hue and purity.
vec3 hueOf(float place)
{
    return clamp(abs(fract(place + vec3(1.0, 2.0 / 3.0, 1.0 / 3.0)) * 6.0 - 3.0) - 1.0, 0.0, 1.0);
}

vec4 paint()
{
    vec3 told = color.rgb / max(color.a, 0.001);
    vec4 blob = texture(_MainTex, uv);
    float light = blob.r / max(blob.a, 0.001);
    vec3 wet = mix(vec3(1), hueOf(told.r), told.g * 0.85) * (0.65 + 0.35 * min(light / 0.8, 1.0));
    return vec4(mix(wet, vec3(1), max(light - 0.8, 0.0) * 4.0), 1) * blob.a * color.a;
}
