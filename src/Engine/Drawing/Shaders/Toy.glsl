#pragma surface solid lit

// Something on top of the colour, such as dirt; it is gone at 1.
uniform sampler2D _OverlayTex;
uniform float _OverlayFade = 1.0;
uniform float _Gloss = 0.10;

vec4 paint()
{
    gloss = _Gloss;
    vec4 painted = color;
#ifdef HAS_MainTex
    // Where the picture is clear, the toy shows its own colour.
    vec4 picture = texture(_MainTex, uv);
    painted.rgb *= blushing(picture.rgb + 1.0 - picture.a, surface.z);
#endif
#ifdef HAS_OverlayTex
    vec4 overlay = texture(_OverlayTex, uv) * (1.0 - _OverlayFade);
    painted.rgb = painted.rgb * (1.0 - overlay.a) + overlay.rgb * painted.a;
#endif
    return painted;
}

#pragma vertex

// The lower colour of the toy; without one it is a deeper shade of "_Color".
uniform vec4 _LowColor;

vec4 dye(vec4 color, vec4 surface)
{
    vec3 low = _LowColor.a > 0.0 ? _LowColor.rgb / max(_Color.rgb, 0.001) : mix(vec3(0.80, 0.72, 0.80), vec3(0.96), _Color.rgb);
    color.rgb *= mix(low, vec3(1), smoothstep(0.02, 0.98, surface.w));
#ifndef HAS_MainTex
    // A picture covers this colour, so it blushes itself.
    color.rgb = blushing(color.rgb / max(color.a, 0.001), surface.z) * color.a;
#endif
    return color;
}
