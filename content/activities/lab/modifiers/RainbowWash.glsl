const vec3 bands[6] = vec3[](
    vec3(0.66, 0.48, 1), vec3(0.36, 0.7, 1), vec3(0.45, 0.86, 0.42), vec3(1, 0.88, 0.3), vec3(1, 0.64, 0.26), vec3(1, 0.4, 0.5));

// One rainbow after the other grows out of the lower edge, with the wax between them.
vec4 paint()
{
    float ring = fract(distance(uv, vec2(0.5, -0.08)) * 1.9 - sceneEye.w * 0.07) * 10.0 - 1.0;
    float band = clamp(ring - 0.5, 0.0, 4.999);
    vec3 painted = mix(bands[int(band)], bands[int(band) + 1], smoothstep(0.4, 0.6, fract(band)));
    float outside = abs(ring - 3.0) - 3.0;
    painted = mix(painted, vec3(1), smoothstep(-0.06, 0.06, outside));
    return vec4(painted, 1) * smoothstep(0.36, 0.24, outside) * smoothstep(0.1, 0.6, texture(_MainTex, uv).a) * color.a;
}
