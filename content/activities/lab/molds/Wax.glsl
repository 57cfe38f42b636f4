// Wax in the colour that was mixed: clear and full, as if light shone through it. What is mixed is paled by the white that is always
// in the tank, and a little dimmed; as plain paint, yellow would look like mud.

// How bright the brightest colour comes.
uniform float _Brightest = 0.9;

vec4 paint()
{
    vec4 picture = texture(_MainTex, uv);
    vec3 mixed = color.rgb / max(color.a, 0.001);
    float brightest = max(max(mixed.r, mixed.g), max(mixed.b, 0.001));
    vec3 wax = pow(max(mixed / brightest, 0.001), vec3(1.6)) * min(brightest / _Brightest, 1.0);
    return vec4(wax * picture.rgb, picture.a) * color.a;
}
