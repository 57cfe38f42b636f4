#pragma surface replace infront

// Inks with a clear edge what is darker than half in a smaller picture.
const vec3 Ink = vec3(0.231, 0.137, 0.314);

vec4 paint()
{
    vec2 near = 1.1 / vec2(textureSize(_MainTex, 0));
    float grey = 0.25 * (texture(_MainTex, uv + near).r + texture(_MainTex, uv - near).r
        + texture(_MainTex, uv + near * vec2(1, -1)).r + texture(_MainTex, uv - near * vec2(1, -1)).r);
    float soft = 1.2 * fwidth(grey) + 0.001;
    return vec4(mix(Ink, vec3(1), smoothstep(0.5 - soft, 0.5 + soft, grey)), 1);
}
