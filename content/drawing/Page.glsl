#pragma surface replace

// Paint on its paper, so that nothing needs to be drawn behind it.
uniform vec4 _Paper = vec4(1.0, 0.988, 0.969, 1.0);

vec4 paint()
{
    vec4 paint = texture(_MainTex, uv);
    return paint + _Paper * (1.0 - paint.a);
}
