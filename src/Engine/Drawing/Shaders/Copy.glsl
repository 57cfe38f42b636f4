#pragma surface replace infront

// A picture of the same size is copied pixel by pixel, so that every value stays exact.
vec4 paint()
{
    vec2 ratio = vec2(textureSize(_MainTex, 0)) * scenePixel.xy;
    return distance(ratio, vec2(1)) < 0.0001 ? texelFetch(_MainTex, ivec2(gl_FragCoord.xy), 0) : texture(_MainTex, uv);
}
