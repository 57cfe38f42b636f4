#pragma surface replace infront

// Inks with a clear edge what is more than half in the red of a smaller picture.
const vec3 Ink = vec3(0.231, 0.137, 0.314);

vec4 paint()
{
    vec2 near = 0.6 / vec2(textureSize(_MainTex, 0));
    float ink = 0.25 * (texture(_MainTex, uv + near).r + texture(_MainTex, uv - near).r
        + texture(_MainTex, uv + near * vec2(1, -1)).r + texture(_MainTex, uv - near * vec2(1, -1)).r);
    return vec4(mix(vec3(1), Ink, smoothstep(0.42, 0.58, ink)), 1);
}
