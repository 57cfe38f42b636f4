#pragma surface solid lit

// Vinyl that a child paints and draws on. "_Color" is the paint.

// Towards white above 0, towards a deep shade below, for bellies and stripes that follow the paint.
uniform float _Tone;

// New paint runs down over this colour; at 200 it has covered all.
uniform vec4 _PreviousColor;
uniform float _TransitionRadius = 200.0;

// So much of the light is taken from this part while another one is drawn on.
uniform float _Dimmed;

// The drawing, 4 wide and 3 high. It appears from the left between -150 and 50.
uniform sampler2D _BaseColor;
uniform float _WipeXPositionMin = -150.0;

// Richer rather than greyer.
vec3 deeper(vec3 paint, float share) { return mix(paint, pow(paint, vec3(2.2)) * 0.92, share); }

vec4 paint()
{
    float drips = 0.10 * abs(sin(uv.x * 17.0)) + 0.05 * sin(uv.x * 9.0 + 1.0);
    float covered = smoothstep(-0.01, 0.01, _TransitionRadius / 200.0 * 1.3 - 0.18 + drips - (1.0 - surface.w));
    vec3 painted = mix(_PreviousColor.rgb, _Color.rgb, covered);
    // A toy in the dark looks burnt, so what steps back turns pale instead.
    painted = mix(painted / (1.0 - _Dimmed), vec3(0.93, 0.91, 0.98), 0.75 * _Dimmed);
    // The tone of dark paint stays dark.
    float light = min(2.0 * max(painted.r, max(painted.g, painted.b)), 1.0);
    painted = _Tone > 0.0 ? mix(painted, vec3(1.0, 0.98, 0.94) * light, _Tone) : deeper(painted, -_Tone);
    // Our black is plum.
    painted += vec3(0.22, 0.13, 0.28) * (1.0 - light);

#ifdef HAS_BaseColor
    vec2 place = (uv - 0.5) * vec2(1.0, 4.0 / 3.0) + 0.5;
    vec4 drawn = texture(_BaseColor, place);
    vec2 inside = smoothstep(0.0, 0.02, min(place, 1.0 - place));
    float front = (_WipeXPositionMin + 150.0) / 200.0 * 1.2 - 0.1;
    // A saved drawing has the paint as its paper, which must not hide the toy's own stripes.
    float isStroke = smoothstep(0.04, 0.14, distance(drawn.rgb, _Color.rgb * drawn.a));
    drawn *= inside.x * inside.y * isStroke * smoothstep(-0.05, 0.05, front - place.x);
    painted = painted * (1.0 - drawn.a) + drawn.rgb;
#endif

    painted = deeper(painted, 0.35 * (1.0 - smoothstep(0.02, 0.98, surface.w)));
    painted = blushing(painted, surface.z);
    gloss = 0.14;
    return vec4(painted, 1);
}
