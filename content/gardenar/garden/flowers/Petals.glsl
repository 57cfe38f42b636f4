#pragma surface solid lit

// Red, green and blue in the model stand for the three colours of a flower.
uniform float _Gloss = 0.12;

vec4 paint()
{
    gloss = _Gloss;
    return color;
}

#pragma vertex

uniform vec4 _ColorPrimary = vec4(1, 0.56, 0.69, 1);
uniform vec4 _ColorSecondary = vec4(1, 0.9, 0.48, 1);
uniform vec4 _ColorTertiary = vec4(1, 0.99, 0.96, 1);

// What a darker tint turns them into.
uniform vec4 _FarColor = vec4(0, 0, 0, 1);

vec4 dye(vec4 color, vec4 surface)
{
    vec3 petal = color.r * _ColorPrimary.rgb + color.g * _ColorSecondary.rgb + color.b * _ColorTertiary.rgb;
    vec3 low = mix(vec3(0.80, 0.72, 0.80), vec3(0.96), petal);
    float near = color.r + color.g + color.b;
    color.rgb = petal * mix(low, vec3(1), smoothstep(0.02, 0.98, surface.w)) + _FarColor.rgb * max(color.a - near, 0.0);
    return color;
}
