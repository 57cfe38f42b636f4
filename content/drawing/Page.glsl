#pragma surface replace

// Paint on paper, whose colour is that of the image, so that nothing needs to be drawn behind it.
vec4 paint()
{
    vec4 paint = texture(_MainTex, uv);
    return paint + color * (1.0 - paint.a);
}
