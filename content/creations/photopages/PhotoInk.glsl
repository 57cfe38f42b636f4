#pragma surface replace infront

// Draws the lines that were found in a smaller picture, with a clear edge. What has little ink is paler.
const vec3 Ink = vec3(0.231, 0.137, 0.314);

vec4 paint()
{
    vec2 near = 0.6 / vec2(textureSize(_MainTex, 0));
    vec4 found = 0.25 * (texture(_MainTex, uv + near) + texture(_MainTex, uv - near)
        + texture(_MainTex, uv + near * vec2(1, -1)) + texture(_MainTex, uv - near * vec2(1, -1)));
    return vec4(mix(vec3(1), Ink, smoothstep(0.13, 0.17, found.b) * smoothstep(0.14, 0.22, found.r)), 1);
}
