#pragma surface replace infront

// What a pattern roller leaves: the pattern lies still on the page, and the roller uncovers it.
uniform sampler2D _Before;
uniform sampler2D _PatternTex;
uniform vec4 _PatternTexPlace;
uniform sampler2D _ExtraTex;
uniform sampler2D _SurfaceMask;
uniform float _Opacity = 1.0;

vec4 paint()
{
    vec4 before = texture(_Before, uv);
    float roller = texture(_MainTex, uv).a;
    float nap = textureLod(_SurfaceMask, world.xy / 300.0, 0.0).r;
    float cover = smoothstep(0.0, 0.12, roller - nap * 0.5) * _Opacity;
    vec4 pattern = texture(_PatternTex, world.xy / 200.0 * _PatternTexPlace.xy);
#ifdef HAS_ExtraTex
    // A pattern that a child has made is grey, and a gradient gives it its colours.
    pattern = texture(_ExtraTex, vec2(pattern.r, 0.5)) * pattern.a;
#endif
    return (pattern + before * (1.0 - pattern.a)) * cover + before * (1.0 - cover);
}
