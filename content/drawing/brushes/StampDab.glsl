// The print of a rubber stamp: the dark parts of its picture carry the ink, the light ones only a breath of it.
uniform float _AlphaScale = 1.0;
uniform sampler2D _SurfaceMask;

vec4 paint()
{
    vec4 picture = texture(_MainTex, uv);
    float light = dot(picture.rgb, vec3(0.3, 0.59, 0.11)) / max(picture.a, 0.01);
    float worn = texture(_SurfaceMask, world.xy / 420.0).r * texture(_SurfaceMask, world.xy / 700.0).g;
    float ink = mix(1.0, 0.16, smoothstep(0.35, 0.8, light)) * mix(1.0, 0.72, smoothstep(0.55, 0.8, worn));
    return color * (picture.a * ink * _AlphaScale);
}
