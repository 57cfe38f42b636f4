// Shows a picture from its middle outwards; all of it from a "_FadeAmount" of 1.15 on.
uniform float _FadeAmount = 0.0;

vec4 paint()
{
    float away = length(uv - 0.5) * 1.5;
    return texture(_MainTex, uv) * color * smoothstep(away, away + 0.15, _FadeAmount);
}
