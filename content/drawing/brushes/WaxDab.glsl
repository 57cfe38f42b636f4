// The worn end of a crayon: lumps and hollows that draw streaks along the stroke.
uniform float _AlphaScale = 1.0;
uniform sampler2D _SurfaceMask;

vec4 paint()
{
    vec2 place = uv * 2.0 - 1.0;
    float lumps = textureLod(_SurfaceMask, uv * 0.07 + 0.31, 0.0).r;
    lumps = max(lumps, smoothstep(0.45, 0.0, length(place)) * 0.75);
    float reach = length(place) + (lumps - 0.5) * 0.22;
    return color * (smoothstep(1.0, 0.3, reach) * (0.25 + 1.5 * lumps * lumps) * _AlphaScale);
}
