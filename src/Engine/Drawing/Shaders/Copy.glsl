#pragma surface replace infront

// "extra" holds the size of the target when the picture has the same, so that every value stays exact.
vec4 paint()
{
    return extra.x > 0.0 ? texelFetch(_MainTex, ivec2(gl_FragCoord.xy), 0) : texture(_MainTex, uv);
}
