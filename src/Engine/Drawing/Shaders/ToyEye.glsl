#pragma surface solid lit

// 0 is open, 1 is closed behind the lid.
uniform float _Blink;
uniform vec4 _LidColor = vec4(1, 0.68, 0.32, 1);

float disc(vec2 middle, float radius, float softness)
{
    return 1.0 - smoothstep(radius - softness, radius + softness, length(uv - middle));
}

// A dark glossy button with a coloured glow below and two lights.
vec4 paint()
{
    float fine = fwidth(uv.x) + fwidth(uv.y) + 0.01;
    vec3 iris = _Color.rgb * 1.07;
    vec3 painted = mix(vec3(0.10, 0.07, 0.15), iris, disc(vec2(0, -0.30), 0.52, 0.30) * 0.85 * disc(vec2(0), 0.84, 0.06));
    painted = mix(painted, vec3(0.05, 0.03, 0.08), disc(vec2(0, 0.10), 0.40, 0.10));
    gloss = 0.5;

    float lights = max(disc(vec2(-0.28, 0.40), 0.25, fine), disc(vec2(0.34, -0.36), 0.115, fine) * 0.9);
    float lid = smoothstep(-fine, fine, uv.y - (1.0 - 2.0 * _Blink - 0.25 * uv.x * uv.x)) * step(0.001, _Blink);
    painted = mix(painted, _LidColor.rgb, lid);
    gloss = mix(gloss, 0.02, lid);
    glow = vec4(1) * lights * (1.0 - lid);
    // Eyes shine a little by themselves, so that they never look dull.
    glow.rgb += painted * 0.25 * (1.0 - lid) * (1.0 - glow.a);
    return vec4(painted, 1);
}
