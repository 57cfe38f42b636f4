// The picture of a little cloud: its white parts shine, its grey ones have the base colour.
uniform vec4 _BaseColor = vec4(0.92, 0.9, 1, 1);
uniform vec4 _EmissiveColor = vec4(1, 1, 1, 1);

vec4 paint()
{
    vec4 puff = texture(_MainTex, uv);
    return mix(_BaseColor, _EmissiveColor, smoothstep(0.85, 1.0, puff.g / max(puff.a, 0.01))) * puff.a * color;
}
