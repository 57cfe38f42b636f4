// The paint on the card around a letter; thin, so that the letter stands out. The mask is the letter, which it leaves free,
// or, with a "_FadeAmount", the card itself wherever that is more opaque than so much.
uniform sampler2D _AlphaTex;
uniform float _FadeAmount = 0.0;
uniform float _Softness = 0.01;

// The paint surface, in letters.
const vec2 SURFACE = vec2(1.6, 1.2);

vec4 paint()
{
    vec2 place = (uv - 0.5) * SURFACE;
    float mask = texture(_AlphaTex, place + 0.5).a;
    float onCard = 1.0 - smoothstep(0.108, 0.112, length(max(abs(place) - 0.36, 0.0)));
    float kept = _FadeAmount > 0.0 ? smoothstep(_FadeAmount - _Softness, _FadeAmount + _Softness, mask) : 1.0 - mask;
    return texture(_MainTex, uv) * kept * onCard * 0.5 * color.a;
}
