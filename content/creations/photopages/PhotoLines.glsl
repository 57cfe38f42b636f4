#pragma surface replace infront

// Finds the lines of a photo as a pen would draw them: where the photo, blurred a little, is darker than when it is blurred more.
// That is evened out along the way its edges run, so that the grain of the camera goes, and gaps close. Red tells how dark it is,
// green, how dark a whole line has to be, and blue, whether there is an edge.
uniform sampler2D _BlurredTex;
uniform sampler2D _WaysTex;
uniform sampler2D _EdgesTex;

// Together they say which lines are too faint to be drawn.
uniform float _EdgePow = 1.5;
uniform float _Contrast = 4.0;
uniform float _Pow = 0.55;

// How much darker they have to be where there is much to see, such as in hair and grass. That also keeps bold lines slim.
uniform float _OriginalStrength = 0.45;

// Edges count as dark, so that outlines are whole where a thing lies in its own shade. The steepest, such as those of a pen, are
// dark anyway.
vec3 darkness(vec2 place, float fewer)
{
    // For few lines, the photo is blurred more.
    float steep = (1.0 + 0.6 * sqrt(fewer)) * texture(_EdgesTex, place).a;
    vec3 dark = texture(_BlurredTex, place).rgb - texture(_MainTex, place).rgb, lighter = min(dark, 0.0);
    // What is darker in red and lighter in blue, or the other way round, is often only a coloured light on a face.
    dark.rb -= 80.0 * dot(lighter, lighter);
    return max(dark, 0.2 * max(min(steep - 0.165, 0.6 - steep), 0.0) - 0.01);
}

// From across an edge, at twice the angle, back to along it.
vec2 wayAt(vec2 place)
{
    vec2 twice = texture(_WaysTex, place).rg - 0.5;
    return normalize(vec2(-twice.y, length(twice) + twice.x) + 1e-5);
}

vec4 paint()
{
    vec2 step = 2.7 / vec2(textureSize(_MainTex, 0));
    vec2 start = wayAt(uv);
    float fewer = pow(pow(0.5, 1.0 / _Pow) / _Contrast, 1.0 / _EdgePow);
    vec4 sum = 3.0 * vec4(darkness(uv, fewer), 1);
    for (float end = -1.0; end <= 1.0; end += 2.0)
    {
        vec2 place = uv, way = start * end;
        for (float i = 1.0; i <= 7.0; i++)
        {
            place += way * step;
            if (place != clamp(place, 0.0, 1.0))
                break;
            sum += exp(-0.03 * i * i) * vec4(darkness(place, fewer), 1);
            vec2 next = wayAt(place);
            way = dot(next, way) < 0.0 ? -next : next;
        }
    }

    // One of the colours is enough: a blue thing before a yellow wall may be as bright as that.
    float darkest = max(sum.r, max(sum.g, 0.9 * sum.b)) / sum.a;
    float light = dot(texture(_BlurredTex, uv).rgb, vec3(0.3, 0.6, 0.1)) + 0.35;
    float enough = 0.0095
        + (0.0785 - 0.0055 / _OriginalStrength) * (1.0 + 2.5 * fewer * fewer) * texture(_WaysTex, uv).b;
    float whole = 0.099 + (0.03 + 0.06 * fewer) * fewer;
    // Dark enough is a quarter, so that blacker lines can be told from it. For few lines, faint ones gain most.
    float black = darkest / light / enough / 4.0;
    black *= (1.0 + sqrt(fewer)) / (1.0 + sqrt(fewer) * max(black, 0.0));
    // Folds and shadows on a face have no edge.
    float sharp = smoothstep(0.02, 0.08, texture(_WaysTex, uv).a / light);
    return vec4(black, whole, sharp, 1);
}
