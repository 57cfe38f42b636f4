#pragma surface solid lit

// A pumpkin's skin. The offsets choose a cell in a table of shapes for each part of the face: columns are kinds, rows sizes and slants.
uniform float _EyesOffsetU;
uniform float _EyesOffsetV;
uniform float _MouthOffsetU;
uniform float _MouthOffsetV;
uniform float _NoseOffsetU;
uniform float _NoseOffsetV;
uniform float _FlickerOffset;
uniform float _FaceDelete = 1.0;

// How far a place lies outside a shape of radius 1: a triangle, a diamond, a disc or an arch.
float outside(vec2 place, float kind)
{
    if (kind < 0.25)
        return max(abs(place.x) * 1.5 + place.y * 0.85, -place.y * 1.4) - 1.0;
    if (kind < 0.5)
        return abs(place.x) + abs(place.y) - 1.15;
    return max(length(place) - 0.95, kind < 0.75 ? -1.0 : -place.y - 0.35);
}

vec4 paint()
{
    if (_FaceDelete > 0.5 || extra.z > 0.0)
        return color;
    float eyeRow = fract(_EyesOffsetV);
    vec2 eye = vec2(abs(extra.x) - 0.19, extra.y - 0.56);
    float eyes = outside(vec2(eye.x, eye.y + eye.x * (eyeRow - 0.3) * 0.5) / (0.085 + 0.03 * eyeRow), fract(_EyesOffsetU));
    float nose = outside(vec2(extra.x, extra.y - 0.43) / (0.035 + 0.02 * fract(_NoseOffsetV)), fract(_NoseOffsetU));

    float mouthRow = fract(_MouthOffsetV);
    float across = extra.x / (0.2 + 0.12 * mouthRow);
    float teeth = step(0.5, cos(across * floor(fract(_MouthOffsetU) * 4.0) * 3.5 + 3.0)) * 0.05;
    float mouth = max(extra.y - (0.32 + 0.06 * across * across - teeth), 0.18 + 0.2 * across * across - extra.y) * 12.0;

    float time = sceneEye.w + _FlickerOffset;
    vec4 candle = vec4(1, 0.93 + 0.05 * sin(time * 7.0) * sin(time * 2.9), 0.5, 1);
    float carved = min(min(eyes, nose), mouth);
    glow = mix(candle, vec4(0.62, 0.22, 0.08, 1), smoothstep(-0.12, 0.0, carved)) * (1.0 - smoothstep(0.1, 0.22, carved));
    return color;
}

#pragma vertex

vec4 dye(vec4 color, vec4 surface)
{
    extra = vec4(cornerPlace, 0);
    return vec4(mix(vec3(0.96, 0.42, 0.1), vec3(1, 0.64, 0.22), surface.w), 1);
}
