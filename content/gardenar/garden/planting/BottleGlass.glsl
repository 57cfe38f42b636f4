#pragma surface solid lit

// A bottle that gets a darker tint is not to look like mud: it steps back, and gets paler instead.

uniform float _Gloss = 0.1;

vec4 paint()
{
    gloss = _Gloss;
    return color;
}

#pragma vertex

uniform vec4 _LowColor;

vec4 dye(vec4 color, vec4 surface)
{
    vec3 glass = mix(_LowColor.rgb, _Color.rgb, smoothstep(0.02, 0.98, surface.w));
    return vec4(mix(vec3(0.90, 0.97, 0.96), glass, color.g / _Color.g), color.a);
}
