// The print of a rubber stamp that was not inked quite evenly.
uniform float _AlphaScale = 1.0;
uniform sampler2D _SurfaceMask;

vec4 paint()
{
    float worn = textureLod(_SurfaceMask, world.xy / 360.0, 0.0).r * textureLod(_SurfaceMask, world.xy / 500.0 + extra.x, 0.0).g;
    float ink = mix(0.96, 0.62, smoothstep(0.45, 0.7, worn));
    return color * (texture(_MainTex, uv).a * ink * _AlphaScale);
}
