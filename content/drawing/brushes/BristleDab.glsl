// A brush full of paint: its hairs leave fine ridges along the stroke.
uniform float _AlphaScale = 1.0;
uniform sampler2D _SurfaceMask;

vec4 paint()
{
    vec2 place = uv * 2.0 - 1.0;
    float width = max(extra.y / 56.0, 1.0);
    float hair = textureLod(_SurfaceMask, uv * 0.085 + 0.17, 0.0).r;
    hair = max(hair, smoothstep(0.3, 0.0, length(place)) * 0.8);
    float reach = length(place) + (hair - 0.5) * 0.12;
    return color * (smoothstep(1.0, 1.0 - 0.28 / width, reach) * mix(0.12, 1.0, hair * hair) * _AlphaScale);
}
