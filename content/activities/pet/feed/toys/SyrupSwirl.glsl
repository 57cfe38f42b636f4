#pragma surface lit

// Wavy bands of "_Color" around the syrup, which grow thinner as they fade.
uniform float _FadeAmount = 0.72;

vec4 paint()
{
    float band = 0.5 + 0.5 * sin((uv.y * 3.0 + uv.x) * 6.2832 + 1.4 * sin(uv.x * 12.5664));
    return vec4(_Color.rgb, 1) * color * smoothstep(_FadeAmount - 0.06, _FadeAmount + 0.06, band);
}

#pragma vertex

vec4 dye(vec4 color, vec4 surface) { return meshColor; }
