#pragma surface replace infront

// Poured paint: flat and full.
uniform sampler2D _Before;
uniform sampler2D _SurfaceMask;
uniform float _Opacity = 1.0;

vec4 paint()
{
    float cover = texture(_MainTex, uv).a * _Opacity;
    float pool = textureLod(_SurfaceMask, world.xy / 1400.0, 0.0).g - 0.5;
    return vec4(color.rgb * (1.0 - pool * 0.05), 1) * cover + texture(_Before, uv) * (1.0 - cover);
}
