#pragma surface solid lit

// A colour that shines by itself, over half of the toy's own.
uniform vec4 _EmissionColor;

vec4 paint()
{
    glow = vec4(_EmissionColor.rgb, 1) * _EmissionColor.a * 0.5;
    return color;
}
