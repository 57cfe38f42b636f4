// A picture in a colour that its material gives it.
uniform vec4 _TintColor = vec4(1, 1, 1, 1);

vec4 paint()
{
    return texture(_MainTex, uv) * color * _TintColor;
}
