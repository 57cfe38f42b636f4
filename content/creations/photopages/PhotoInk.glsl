#pragma surface replace infront

// Draws what was found in a smaller picture. Blue, and red of half and more, is ink with a clear edge; less red is pencil.
const vec3 Ink = vec3(0.231, 0.137, 0.314);

vec4 paint()
{
    vec2 near = 0.6 / vec2(textureSize(_MainTex, 0));
    vec4 found = 0.25 * (texture(_MainTex, uv + near) + texture(_MainTex, uv - near)
        + texture(_MainTex, uv + near * vec2(1, -1)) + texture(_MainTex, uv - near * vec2(1, -1)));
    float ink = max(smoothstep(0.42, 0.58, found.r), smoothstep(0.42, 0.65, found.b));
    return vec4(mix(vec3(1), Ink, max(ink, 0.45 * smoothstep(0.0, 0.4, found.r))), 1);
}
