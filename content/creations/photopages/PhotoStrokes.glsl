#pragma surface replace infront

// Makes lines as even as those of a pen: only the middle of one is darker than what is around it. Red tells where lines are, and
// has half of its most at their edges. Green tells where they also go on faintly. Blue tells how black they are, up to 0.4, or
// that it is night for the camera.
uniform sampler2D _PhotoTex;
uniform sampler2D _BlurredTex;
uniform sampler2D _WaysTex;

const float LeastContrast = 0.11;

// How much fainter a line may go on.
const float Faintness = 0.03;

float inkAt(vec2 place)
{
    return 5.0 * texture(_MainTex, place).r - 3.3 * texture(_BlurredTex, place).r - LeastContrast;
}

// As in PhotoLines.
vec2 wayAt(vec2 place)
{
    vec2 twice = texture(_WaysTex, place).rg - 0.5;
    return normalize(vec2(-twice.y, length(twice) + twice.x) + 1e-5);
}

float darknessAt(vec2 place)
{
    return mix(texture(_BlurredTex, place).r, texture(_MainTex, place).r, 0.1);
}

// How far away the edge is of a line that goes along the darkest places, in pixels. Shadows are wider than a pen, and only such a
// line is drawn of them.
float insidePen(vec2 pixel)
{
    vec2 x = vec2(4.0 * pixel.x, 0), y = vec2(0, 4.0 * pixel.y);
    float here = darknessAt(uv), left = darknessAt(uv - x), right = darknessAt(uv + x), below = darknessAt(uv - y),
        above = darknessAt(uv + y);
    float twist = 0.25 * (darknessAt(uv + x + y) + darknessAt(uv - x - y) - darknessAt(uv + x - y) - darknessAt(uv - x + y));
    vec2 bend = vec2(left + right, below + above) - 2.0 * here;

    // It bends most across the line, and hardly along it.
    float mean = 0.5 * (bend.x + bend.y), turn = length(vec2(0.5 * (bend.x - bend.y), twist));
    float most = min(mean - turn, -0.002), least = mean + turn;
    vec2 across = normalize((bend.x < bend.y ? vec2(most - bend.y, twist) : vec2(twist, most - bend.x)) + 1e-6);
    float away = 2.0 * abs(dot(vec2(right - left, above - below), across) / most);

    // Dots such as eyes are no lines.
    return 3.3 + 3.3 * smoothstep(0.75, 0.9, least / most) - away;
}

// A hand or a lid lies over the lens when none of five places has any light.
float night()
{
    vec3 light = vec3(0);
    for (int i = 0; i < 9; i += 2)
        light = max(light, texture(_PhotoTex, vec2(i % 3 + 1, i / 3 + 1) / 4.0).rgb);
    return max(light.r, max(light.g, light.b)) < 0.08 ? 1.0 : 0.0;
}

vec4 paint()
{
    vec3 found = texture(_MainTex, uv).rgb;
    float ink = inkAt(uv), dark = night();
    if (dark > 0.0 || ink < -0.04 - Faintness)
        return vec4(0, 0, dark, 1);

    vec2 whole = vec2(3.6 * found.r, 6), least = 4.0 * vec2(found.g, 1);
    vec2 sum = 2.0 * vec2(ink, 1);
    vec2 step = 3.3 / vec2(textureSize(_MainTex, 0));
    vec2 start = wayAt(uv);
    for (float end = -1.0; end <= 1.0; end += 2.0)
    {
        vec2 place = uv, way = start * end;
        for (float i = 1.0; i <= 8.0; i++)
        {
            place += way * step;
            if (place != clamp(place, 0.0, 1.0))
                break;
            vec2 there = texture(_BlurredTex, place).rg;
            whole += vec2(there.r, 1);
            least += vec2(there.g, 1);
            if (i < 4.0)
                sum += exp(-0.3 * i * i) * vec2(inkAt(place), 1);
            vec2 next = wayAt(place);
            way = dot(next, way) < 0.0 ? -next : next;
        }
    }

    ink = sum.x / sum.y;
    // A line is kept for being long, and a small thing such as an eye for being black.
    float share = max(whole.x / whole.y, 0.33 * found.r);
    float enough = least.x / least.y;
    float faint = min(ink + Faintness, 20.0 * (share - 0.7 * enough));
    ink = min(ink, 20.0 * (share - enough));

    // How far away the edge of the line is, in pixels, so that it does not show where those are.
    vec2 pixel = 1.0 / vec2(textureSize(_MainTex, 0));
    vec2 slope = vec2(inkAt(uv + vec2(pixel.x, 0)) - inkAt(uv - vec2(pixel.x, 0)),
        inkAt(uv + vec2(0, pixel.y)) - inkAt(uv - vec2(0, pixel.y)));
    float edge = min(2.0 * ink / max(length(slope), 0.06), insidePen(pixel));
    // What has no edge is left out, and what is blacker is drawn bolder.
    edge += mix(-0.2, 0.6, smoothstep(0.1, 0.28, found.r)) - 4.0 * (1.0 - found.b);
    return vec4(clamp(0.195 + 0.185 * edge, 0.0, 0.37), faint, 0.4 * found.r, 1);
}
