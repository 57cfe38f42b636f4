// The worn end of a crayon: lumps and hollows that draw streaks along the stroke. They are as fine on a thick crayon.
uniform float _AlphaScale = 1.0;
uniform sampler2D _SurfaceMask;

vec4 paint()
{
    vec2 place = uv * 2.0 - 1.0;
    float width = max(extra.y / 44.0, 1.0);
    float lumps = textureLod(_SurfaceMask, uv * 0.07 * width + 0.31, 0.0).r;
    lumps = max(lumps, smoothstep(0.45, 0.0, length(place)) * 0.75);
    float reach = length(place) + (lumps - 0.5) * 0.22 / width;
    return color * (smoothstep(1.0, 1.0 - 0.7 / width, reach) * (0.25 + 1.5 * lumps * lumps) * _AlphaScale);
}
