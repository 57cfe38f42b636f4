#pragma surface add

// Light that is added to what lies behind it. Laid over the blue rock instead, a warm glow would turn grey.
vec4 paint()
{
    return texture(_MainTex, uv) * color;
}
