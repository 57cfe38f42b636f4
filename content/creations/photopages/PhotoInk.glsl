#pragma surface replace infront

// Draws the lines that PhotoStrokes has found in a smaller picture, with a clear edge.
const vec3 Ink = vec3(0.231, 0.137, 0.314);
const vec3 Night = vec3(0.42, 0.35, 0.58);

// Nobody sees it on white paper, but the bucket stops there.
const vec3 Trace = vec3(1, 1, 0.935);

vec4 paint()
{
    vec2 near = 0.6 / vec2(textureSize(_MainTex, 0));
    vec4 found = 0.25 * (texture(_MainTex, uv + near) + texture(_MainTex, uv - near)
        + texture(_MainTex, uv + near * vec2(1, -1)) + texture(_MainTex, uv - near * vec2(1, -1)));
    vec3 paper = mix(mix(vec3(1), Trace, smoothstep(0.15, 0.22, found.a)), Night, found.b);
    return vec4(mix(paper, Ink, smoothstep(0.15, 0.22, found.r)), 1);
}
