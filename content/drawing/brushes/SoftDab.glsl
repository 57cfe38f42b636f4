// A round spot, soft from "_Hardness" of its radius on.
uniform float _AlphaScale = 1.0;
uniform float _Hardness = 0.8;

vec4 paint()
{
    return color * (smoothstep(1.0, _Hardness, length(uv * 2.0 - 1.0)) * _AlphaScale);
}
