// Drops of the trail's paint: their colour is read as hue and purity.
vec3 hueOf(float place)
{
    return clamp(abs(fract(place + vec3(1.0, 2.0 / 3.0, 1.0 / 3.0)) * 6.0 - 3.0) - 1.0, 0.0, 1.0);
}

vec4 paint()
{
    vec3 told = color.rgb / max(color.a, 0.001);
    return vec4(mix(vec3(1), hueOf(told.r), told.g), 1) * texture(_MainTex, uv).a * color.a;
}
