// Covers nothing, and only adds its light: tinted black, it is gone.
vec4 paint()
{
    return vec4((texture(_MainTex, uv) * color).rgb, 0.0);
}
