#pragma surface replace infront

// Inks with a clear edge what is more than half in the red of a smaller picture, and so its blue, but paler where there is little
// red.
const vec3 Ink = vec3(0.231, 0.137, 0.314);

vec4 paint()
{
    vec2 near = 0.6 / vec2(textureSize(_MainTex, 0));
    vec4 found = 0.25 * (texture(_MainTex, uv + near) + texture(_MainTex, uv - near)
        + texture(_MainTex, uv + near * vec2(1, -1)) + texture(_MainTex, uv - near * vec2(1, -1)));
    float border = smoothstep(0.45, 0.75, found.b) * mix(0.35, 1.0, smoothstep(0.0, 0.4, found.r));
    return vec4(mix(vec3(1), Ink, max(smoothstep(0.42, 0.58, found.r), border)), 1);
}
