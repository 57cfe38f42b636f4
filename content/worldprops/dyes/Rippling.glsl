// Rings and streaks of light on water.
uniform vec4 _EmissiveColor = vec4(1, 1, 1, 1);

vec4 paint()
{
    return texture(_MainTex, uv) * color * _EmissiveColor;
}
