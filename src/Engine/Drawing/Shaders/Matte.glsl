#pragma surface solid lit

// Takes its colours from texture and corners, as grounds and blocks do.
vec4 paint()
{
    return texture(_MainTex, uv) * color;
}
