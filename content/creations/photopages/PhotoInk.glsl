#pragma surface replace infront

// Draws the lines that were found in a smaller picture, with a clear edge. Red tells where they are, green how much ink they
// have, and blue, whether it is night.
const vec3 Ink = vec3(0.231, 0.137, 0.314);
const vec3 Night = vec3(0.42, 0.35, 0.58);

vec4 paint()
{
    vec2 near = 0.6 / vec2(textureSize(_MainTex, 0));
    vec3 found = 0.25 * (texture(_MainTex, uv + near).rgb + texture(_MainTex, uv - near).rgb
        + texture(_MainTex, uv + near * vec2(1, -1)).rgb + texture(_MainTex, uv - near * vec2(1, -1)).rgb);
    return vec4(mix(mix(vec3(1), Night, found.b), Ink, smoothstep(0.15, 0.22, found.r) * smoothstep(-0.02, 0.1, found.g)), 1);
}
