#pragma surface solid lit

// A cloud in "_Color", with so much light of its own that its shadows stay pale.
uniform vec4 _EmissionColor = vec4(1, 1, 1, 1);

vec4 paint()
{
    glow = _EmissionColor * 0.25;
    return color;
}
