#pragma surface solid

// Bulbs 0.7 apart, along which waves of light run. There are four swatches: all colours, gold, red and green, and frost.
vec4 paint()
{
    return color;
}

#pragma vertex

uniform float _SwatchOffset = 0.125;
uniform float _Speed = 0.4;
uniform float _Spacing = 0.25;

// How dim a bulb gets, and how much of each wave it spends so.
uniform float _RemapMin = 0.88;
uniform float _RemapMinOffset = 0.0;

vec4 dye(vec4 color, vec4 surface)
{
    float bulb = floor(cornerPlace.x / 0.7 + 0.5);
    float odd = mod(bulb, 2.0);
    vec3 own = _SwatchOffset < 0.25 ? 0.62 + 0.45 * cos(bulb * 1.26 + vec3(0, 2.1, 4.2))
        : _SwatchOffset < 0.5 ? vec3(1, 0.78 + odd * 0.12, 0.2 + odd * 0.25)
        : _SwatchOffset < 0.75 ? mix(vec3(1, 0.25, 0.3), vec3(0.25, 0.9, 0.35), odd)
        : mix(vec3(0.3, 0.7, 1), vec3(0.9, 0.97, 1), odd);
    float light = smoothstep(_RemapMinOffset, 1.0, 0.5 + 0.5 * sin((bulb * _Spacing - sceneEye.w * _Speed) * 6.283));
    return vec4(own * mix(_RemapMin, 1.0, light) + light * 0.3 * max(-facing.z, 0.0), 1);
}
