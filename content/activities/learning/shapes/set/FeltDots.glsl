// The board comes as round patches that grow together, from the middle outwards.
uniform float _FadeAmount;

const vec2 patches = vec2(19.2, 8.0);

vec4 paint()
{
    vec2 place = (uv - 0.5) * patches;
    float radius = _FadeAmount * 1.5 - length(floor(place) + 0.5) / 14.0;
    return texture(_MainTex, uv) * color * smoothstep(0.0, 0.02, radius - length(fract(place) - 0.5));
}
