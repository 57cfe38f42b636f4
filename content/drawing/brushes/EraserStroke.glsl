#pragma surface replace infront

// Takes paint off, down to the paper.
uniform sampler2D _Before;
uniform float _Opacity = 1.0;

vec4 paint()
{
    return texture(_Before, uv) * (1.0 - smoothstep(0.05, 0.7, texture(_MainTex, uv).a) * _Opacity);
}
