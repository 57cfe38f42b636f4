#pragma surface replace infront

// Finds the lines of a photo. It gets the photo blurred a little, and blurred more: on the light side of an edge the first is
// lighter than the second, on the dark side it is darker, and between them runs the line. Blue is more than half in a line, and red
// tells how much ink it has. Green tells how strong the edge is, whatever is enough for a line, and is highest in the middle.
uniform sampler2D _BlurredTex;

// Together they say how strong an edge has to be.
uniform float _EdgePow = 1.5;
uniform float _Contrast = 4.0;
uniform float _Pow = 0.55;

// How much stronger it has to be in bright places.
uniform float _OriginalStrength = 0.45;

const vec3 Brightness = vec3(0.3, 0.55, 0.15);

// Of an edge that is neither strong nor faint.
const float UsualStrength = 0.0265;

// In pixels.
const float HalfLine = 1.7;
const float WidestStroke = 10.0;

// The way across the line on which this place lies: along the slopes of the four squares around. In the middle of a stroke these
// cancel out, but their squares do not.
vec2 across(vec2 pixel)
{
    vec3 looks[9];
    for (int i = 0; i < 9; i++)
        looks[i] = texture(_MainTex, uv + vec2(i % 3 - 1, i / 3 - 1) * pixel).rgb;
    vec3 slopes = vec3(0);
    for (int i = 0; i < 5; i += i == 1 ? 2 : 1)
    {
        vec3 falling = looks[i + 4] - looks[i], rising = looks[i + 1] - looks[i + 3];
        vec3 x = falling + rising, y = falling - rising;
        slopes += vec3(dot(x, x), dot(y, y), dot(x, y));
    }

    float angle = 0.5 * atan(2.0 * slopes.z, slopes.x - slopes.y + 1e-9);
    return vec2(cos(angle), sin(angle));
}

// Along a line, the grain of the camera evens out and gaps close.
vec3 evenedOut(vec2 place, vec2 along)
{
    vec3 sum = vec3(0);
    for (float i = -2.0; i <= 2.0; i++)
        sum += texture(_MainTex, place + along * i).rgb / 5.0;
    return sum;
}

// How light a place is, compared with what lies on both sides of it. In the stroke of a pen and in a pupil it is low.
float lightBetween(vec2 place, vec2 pixel)
{
    float around = 0.0;
    for (int i = 0; i < 4; i++)
    {
        vec2 side = pixel * WidestStroke * vec2(cos(0.785398 * float(i)), sin(0.785398 * float(i)));
        around = max(around, min(dot(texture(_MainTex, place + side).rgb, Brightness),
            dot(texture(_MainTex, place - side).rgb, Brightness)));
    }

    // Thin strokes have paled by the blur.
    vec3 here = 2.0 * texture(_MainTex, place).rgb - texture(_BlurredTex, place).rgb;
    return (dot(here, Brightness) + 0.05) / (around + 0.02);
}

vec4 paint()
{
    vec2 pixel = 1.0 / vec2(textureSize(_MainTex, 0));
    vec2 way = across(pixel * 1.5);
    vec2 along = vec2(-way.y, way.x) * pixel * 2.0;
    vec2 toLight = way * pixel * 1.5;
    vec3 here = evenedOut(uv - toLight, along), there = evenedOut(uv + toLight, along);
    vec3 rise = there - here;
    if (dot(rise, Brightness) < 0.0)
    {
        rise = -rise;
        toLight = -toLight;
    }

    vec3 darker = texture(_BlurredTex, uv - toLight).rgb, lighter = texture(_BlurredTex, uv + toLight).rgb;
    vec3 difference = 0.5 * (here + there - darker - lighter);
    vec3 hue = rise / (length(rise) + 1e-6);
    float slope = max(dot(rise - lighter + darker, hue) / 3.0, 1e-5);
    float toEdge = dot(difference, hue) / slope;
    float light = max(dot(texture(_BlurredTex, uv).rgb, Brightness) + 0.03, 0.14);

    float strength = slope / light;
    float enough = 0.0295 + 0.017 * pow(pow(0.5, 1.0 / _Pow) / _Contrast, 1.0 / _EdgePow);
    enough *= 0.9 + 0.3 * _OriginalStrength * light;
    float share = strength / (strength + enough);
    float between = lightBetween(uv, pixel);
    // Its edge belongs to a stroke, too.
    if (min(between, lightBetween(uv - toLight * 2.0, pixel)) < 0.55)
        return vec4(1, 1.5 - 1.5 * between, 0.5 + 1.8 * (0.72 - between), 1);
    float edge = strength / (strength + UsualStrength) * clamp(1.05 - 0.1 * abs(toEdge), 0.5, 1.0);
    return vec4(min(4.0 * share - 1.5, 0.95), edge, 0.5 + 0.25 * (HalfLine - abs(toEdge)), 1);
}
