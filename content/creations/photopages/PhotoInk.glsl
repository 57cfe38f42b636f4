#pragma surface replace infront

// Draws the lines that were found in a smaller picture, with a clear edge. What has little ink is paler.
const vec3 Ink = vec3(0.231, 0.137, 0.314);

vec4 paint()
{
    vec2 near = 0.6 / vec2(textureSize(_MainTex, 0));
    float found = 0.25 * (texture(_MainTex, uv + near).r + texture(_MainTex, uv - near).r
        + texture(_MainTex, uv + near * vec2(1, -1)).r + texture(_MainTex, uv - near * vec2(1, -1)).r);
    return vec4(mix(vec3(1), Ink, smoothstep(0.15, 0.22, found)), 1);
}
