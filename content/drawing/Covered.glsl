#pragma surface erase infront

// Takes away what a picture lies on.
vec4 paint()
{
    return texture(_MainTex, uv);
}
