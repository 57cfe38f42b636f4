// Light shines through the jar, so that only its edge is as deep as the colour that it is filled with.
vec4 paint()
{
    float light = smoothstep(0.56, 0.22, distance(uv, vec2(0.48, 0.42)));
    return vec4(min(color.rgb * (1.0 + light * vec3(0.3, 0.34, 0.4)), color.a), color.a) * texture(_MainTex, uv).a;
}
