vec3 chance(vec2 cell)
{
    vec3 mixed = fract(cell.xyx * vec3(0.1031, 0.1030, 0.0973));
    mixed += dot(mixed, mixed.yxz + 33.33);
    return fract((mixed.xxy + mixed.yzz) * mixed.zyx);
}

// One flake in each cell: gold, or a deep shade of the wax, and white while the light wanders over it.
vec4 flakes(vec2 place)
{
    vec3 own = chance(floor(place));
    float away = distance(fract(place), 0.3 + 0.4 * own.xy);
    float shown = smoothstep(0.3, 0.18, away / (0.6 + 0.4 * own.z));
    float lit = smoothstep(0.2, 1.0, sin(sceneEye.w * 2.0 + own.x * 4.0 + (uv.y - uv.x) * 7.0));
    vec3 flake = own.y < 0.45 ? vec3(1, 0.76, 0.2) * color.a : mix(color.rgb * color.rgb, vec3(0.75, 0.3, 0.85) * color.a, 0.35);
    return vec4(mix(flake, color.aaa, lit), color.a) * shown;
}

vec4 paint()
{
    vec4 fine = flakes(uv * 53.0 + 70.0) * 0.75;
    vec4 coarse = flakes(mat2(0.8, 0.6, -0.6, 0.8) * uv * 29.0 + 40.0);
    return (coarse + fine * (1.0 - coarse.a)) * smoothstep(0.1, 0.5, texture(_MainTex, uv).a);
}
