#pragma surface erase infront

// Takes away what is not under a picture.
vec4 paint()
{
    return vec4(1.0 - texture(_MainTex, uv).a);
}
