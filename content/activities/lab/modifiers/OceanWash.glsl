// Water with a line of foam, up to a height that sways.
vec4 water(float height, float phase, vec3 top)
{
    float depth = height + 0.022 * sin(uv.x * 17.0 + phase) + 0.05 * (uv.x - 0.5) * sin(sceneEye.w * 0.9) - uv.y;
    vec3 painted = mix(vec3(1), mix(top, vec3(0.13, 0.42, 0.86), smoothstep(0.0, 0.6, depth)), smoothstep(0.012, 0.018, depth));
    return vec4(painted, 1) * smoothstep(-0.003, 0.003, depth);
}

vec4 paint()
{
    vec4 far = water(0.5, 2.0 - sceneEye.w * 1.3, vec3(0.55, 0.9, 0.95)) * 0.7;
    vec4 near = water(0.45, sceneEye.w * 1.7, vec3(0.3, 0.76, 0.96)) * 0.9;
    return (near + far * (1.0 - near.a)) * smoothstep(0.15, 0.7, texture(_MainTex, uv).a) * color.a;
}
