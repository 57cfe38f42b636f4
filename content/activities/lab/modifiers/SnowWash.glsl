// Snow lies wherever the shape ends a little higher up, and in a drift on the ground. Its blue edge shows it on white wax.
vec4 paint()
{
    float depth = 0.085 + 0.018 * sin(uv.x * 44.0) + 0.012 * sin(uv.x * 19.0 + 1.0);
    float above = texture(_MainTex, uv + vec2(0, depth)).a * smoothstep(1.0, 0.97, uv.y + depth);
    float drift = (uv.y - 0.13 - 0.025 * sin(uv.x * 13.0)) * 26.0 + 0.5;
    float bare = min(above, drift);
    vec3 snow = mix(vec3(1), vec3(0.6, 0.8, 1), smoothstep(0.3, 0.62, bare));
    return vec4(snow, 1) * smoothstep(0.78, 0.66, bare) * smoothstep(0.14, 0.34, texture(_MainTex, uv).a) * color.a;
}
