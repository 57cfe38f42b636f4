// Light gathers low in the figure, as in a fruit gum.
vec4 paint()
{
    float light = 0.3 * smoothstep(0.62, 0.0, distance(uv, vec2(0.56, 0.25)));
    return vec4(mix(color.rgb, color.aaa, 0.6), color.a) * light * texture(_MainTex, uv).a;
}
