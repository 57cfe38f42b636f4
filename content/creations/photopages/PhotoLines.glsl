#pragma surface replace infront

// Draws a photo in ink: a line lies wherever the picture is darker than what is around it. It gets the photo blurred a little, and
// blurred more.
uniform sampler2D _BlurredTex;

// How fast weak edges fade away.
uniform float _EdgePow = 1.5;

// How much an edge in bright places has to be stronger.
uniform float _OriginalStrength = 0.45;
uniform float _Contrast = 4.0;
uniform float _Pow = 0.55;

const vec3 Brightness = vec3(0.3, 0.55, 0.15);
const vec3 Ink = vec3(0.231, 0.137, 0.314);

vec4 paint()
{
    vec3 near = texture(_MainTex, uv).rgb;
    vec3 around = texture(_BlurredTex, uv).rgb;
    float light = dot(near, Brightness);
    // Seen against the light around it, a face has the same lines by day and in the evening.
    vec3 drop = (around - near) / (dot(around, Brightness) + 0.06);
    float edge = max(dot(drop, Brightness), 0.6 * max(drop.r, max(drop.g, drop.b)));
    // The grain of a camera stays below this. It comes out sooner where many lines are wanted.
    edge -= 0.044 - 0.028 * _OriginalStrength;
    if (edge <= 0.0)
        return vec4(1);
    edge *= 8.0 * (1.0 - 0.5 * _OriginalStrength * light);
    float ink = pow(clamp(pow(edge, _EdgePow) * _Contrast, 0.0, 1.0), _Pow);
    return vec4(mix(vec3(1), Ink, smoothstep(0.35, 0.65, ink)), 1);
}
