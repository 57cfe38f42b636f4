#pragma surface solid lit

// The lower colour of the toy; without one it is a deeper shade of "_Color".
uniform vec4 _LowColor;
uniform vec4 _BlushColor = vec4(1, 0.35, 0.35, 1);

// Something on top of the colour, such as dirt; it is gone at 1.
uniform sampler2D _OverlayTex;
uniform float _OverlayFade = 1.0;
uniform float _Gloss = 0.10;

vec4 paint()
{
    gloss = _Gloss;
    vec3 low = _LowColor.a > 0.0 ? _LowColor.rgb : _Color.rgb * mix(vec3(0.80, 0.72, 0.80), vec3(0.96), _Color.rgb);
    float height = smoothstep(0.02, 0.98, surface.w);
    vec4 painted = texture(_MainTex, uv);
    painted.rgb *= mix(low / max(_Color.rgb, 0.001), vec3(1), height);
    painted *= color;
    painted.rgb = mix(painted.rgb, _BlushColor.rgb * painted.a, surface.z * 0.55);
    if (_OverlayFade < 1.0)
    {
        vec4 overlay = texture(_OverlayTex, uv) * (1.0 - _OverlayFade);
        painted.rgb = painted.rgb * (1.0 - overlay.a) + overlay.rgb * painted.a;
    }

    return painted;
}
