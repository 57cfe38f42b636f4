// The tip of the brush, through a pattern that lies still on the sheet.
uniform sampler2D _PatternTex;
uniform vec4 _PatternTexPlace;
uniform float _AlphaScale = 1.0;

vec4 paint()
{
    float density = texture(_MainTex, uv).a * _AlphaScale;
#ifdef HAS_PatternTex
    density *= texture(_PatternTex, world.xy / 128.0 * _PatternTexPlace.xy).a;
#endif
    return color * density;
}
