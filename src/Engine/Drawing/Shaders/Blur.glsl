#pragma surface replace infront

// From one look to the next.
uniform vec2 _Step;

vec4 paint()
{
    // Between two pixels the card mixes both, so five looks see nine.
    return texture(_MainTex, uv) * 0.2270
        + (texture(_MainTex, uv + _Step * 1.3846) + texture(_MainTex, uv - _Step * 1.3846)) * 0.3162
        + (texture(_MainTex, uv + _Step * 3.2308) + texture(_MainTex, uv - _Step * 3.2308)) * 0.0703;
}
