#pragma surface solid soft lit

// How far the upper lid has come down, and how far a laughing cheek pushes up the lower one. What lids cover is clear, so
// that the skin below is seen, whatever a child has painted on it.
uniform float _Blink;
uniform float _Joy;

// The iris moves with the offset of "_MainTex", and turns by this, in degrees.
uniform float _TexRotation;
uniform vec4 _LashColor = vec4(0.20, 0.10, 0.19, 1);

float disc(vec2 place, vec2 middle, float radius, float softness)
{
    return 1.0 - smoothstep(radius - softness, radius + softness, length(place - middle));
}

// A dark glossy button with a coloured glow below and two lights.
vec4 paint()
{
    // On the eye, from -1 to 1, and on the iris.
    vec2 eye = (uv - _MainTexPlace.zw) / _MainTexPlace.xy;
    float angle = radians(_TexRotation);
    vec2 iris = mat2(cos(angle), sin(angle), -sin(angle), cos(angle)) * (eye - _MainTexPlace.zw);
    float fine = fwidth(eye.x) + fwidth(eye.y) + 0.01;

    vec3 painted = mix(vec3(0.10, 0.07, 0.15), _Color.rgb * 1.07,
        disc(iris, vec2(0, -0.30), 0.52, 0.30) * 0.85 * disc(iris, vec2(0), 0.84, 0.06));
    painted = mix(painted, vec3(0.05, 0.03, 0.08), disc(iris, vec2(0, 0.10), 0.40, 0.10));
    gloss = 0.5;
    float lights = max(disc(iris, vec2(-0.28, 0.40), 0.25, fine), disc(iris, vec2(0.34, -0.36), 0.115, fine) * 0.9);

    // Half shut, an eye is round above and level: lids that slant inwards would look cross. Where others blush, its corners tell
    // how much higher a spot seems to lie than it does on the eye, for who looks down at the slope of a cheek.
    float height = eye.y + (surface.z * 2.0 - 1.0) * smoothstep(0.0, 0.3, _Blink);
    float side = eye.x * eye.x;
    float cheek = mix(-1.5, 0.32 - 0.55 * side, _Joy);
    float bow = mix(-3.0 * _Blink * (1.0 - _Blink), 0.34, smoothstep(0.75, 1.0, _Blink));
    float lid = mix(mix(1.5, -0.42, _Blink) + bow * side, cheek, smoothstep(0.5, 1.0, _Joy));
    float below = mix(cheek, lid + 2.0 * fine, smoothstep(0.7, 1.0, _Blink));
    float open = smoothstep(-fine, fine, lid - height) * smoothstep(-fine, fine, height - below);
    float thickness = 0.10 * sqrt(max(1.0 - pow(abs(eye.x) / 0.92, 6.0), 0.0));
    float lash = (1.0 - smoothstep(-fine, fine, abs(height - lid) - thickness)) * step(0.001, thickness);

    // What is clear must not hide what is drawn later.
    if (max(open, lash) < 0.01)
        discard;

    // Eyes shine a little by themselves, so that they never look dull.
    glow = vec4(vec3(lights + 0.25 * painted * (1.0 - lights)), lights) * open * (1.0 - lash);
    painted = mix(painted, _LashColor.rgb, lash);
    gloss = mix(gloss, 0.02, lash);
    return vec4(painted, 1) * max(open, lash);
}
