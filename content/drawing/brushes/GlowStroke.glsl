#pragma surface replace infront

// Light in the dark: a bright thread with a wide shimmer that adds up where strokes meet.
uniform sampler2D _Before;
uniform float _Opacity = 1.0;

vec4 paint()
{
    vec4 before = texture(_Before, uv);
    float light = texture(_MainTex, uv).a;
    float halo = pow(light, 1.7);
    float core = smoothstep(0.72, 0.96, light);
    vec4 glow = vec4(color.rgb * halo, halo * 0.6) * _Opacity;
    vec4 shine = vec4(mix(color.rgb, vec3(1), 0.5 + 0.35 * core), 1) * core * _Opacity;
    vec4 lit = min(before + glow * (1.0 - before * 0.35), vec4(1));
    return shine + lit * (1.0 - shine.a);
}
