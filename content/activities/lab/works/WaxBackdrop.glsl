// A bright wall in a pale tone of the wax before it, however much white is in that. White and grey wax stand before the sky.
vec4 paint()
{
    vec4 picture = texture(_MainTex, uv);
    vec3 wax = color.rgb / max(color.a, 0.001);
    float palest = min(min(wax.r, wax.g), wax.b);
    float range = max(max(wax.r, wax.g), wax.b) - palest;
    vec3 tone = mix(vec3(1), (wax - palest) / max(range, 0.001), 0.42);
    return vec4(mix(vec3(0.68, 0.86, 1), tone, smoothstep(0.08, 0.2, range)) * picture.rgb, picture.a) * color.a;
}
