// Night falls from above, in slow clouds. The red of the evening lies between it and the wax, which would mix to mud.
vec4 paint()
{
    float clouds = sin(uv.x * 7.0 + sceneEye.w * 0.4 + 2.0 * sin(uv.y * 6.0 - sceneEye.w * 0.3));
    vec3 night = mix(vec3(0.2, 0.17, 0.6), vec3(0.48, 0.26, 0.8), 0.5 + 0.5 * clouds) * color.a;
    float height = uv.y + 0.035 * clouds;
    vec3 sky = mix(vec3(1, 0.55, 0.7) * color.a, night, smoothstep(0.3, 0.6, height));
    return vec4(sky, color.a) * smoothstep(0.26, 0.44, height) * smoothstep(0.25, 0.75, texture(_MainTex, uv).a);
}
