#pragma surface replace infront

// Covers what is there, as far as the stroke is opaque.
uniform sampler2D _Before;

vec4 paint()
{
    vec4 stroke = texture(_MainTex, uv);
    return stroke + texture(_Before, uv) * (1.0 - stroke.a);
}
