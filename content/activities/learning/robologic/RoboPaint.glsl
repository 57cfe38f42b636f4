// Wet paint: what is white takes its colour, and what is dark shines.
uniform vec4 _PaintColor;

vec4 paint()
{
    vec4 drawn = texture(_MainTex, uv);
    return vec4(drawn.rgb * _PaintColor.rgb + drawn.a - drawn.rgb, drawn.a) * color;
}
