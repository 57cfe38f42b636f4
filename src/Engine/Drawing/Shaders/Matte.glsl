#pragma surface solid lit

// Takes its colours from texture and corners, as grounds and blocks do.
vec4 paint()
{
#ifdef HAS_MainTex
    return texture(_MainTex, uv) * color;
#else
    return color;
#endif
}

#pragma vertex

vec4 dye(vec4 color, vec4 surface) { return color; }
