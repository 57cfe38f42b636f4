// What the child has drawn, on the shell or as the skin of the pet. The colour of the sprite is that of the egg.

// Its picture gives the drawing light, shade and an edge.
uniform sampler2D _Shell;
uniform float _IsSkin = 0.0;

// How much of the canvas the picture of the egg takes up, in its middle.
const vec2 SHARE = vec2(520.0 / 1040.0, 520.0 / 780.0);
const float LEAN = radians(10.0);
const vec3 BRIGHTNESS = vec3(0.3, 0.6, 0.1);

// Paint near the colour of the egg comes out paler, or deeper on a pale egg: no stroke is ever invisible.
vec4 paintAt(vec2 place)
{
    vec4 drawn = texture(_MainTex, (place - 0.5) * SHARE + 0.5);
    vec3 ink = drawn.rgb / max(drawn.a, 0.001);
    vec3 apart = dot(color.rgb, BRIGHTNESS) > 0.68 ? ink * vec3(0.80, 0.66, 0.84) : mix(ink, vec3(1), 0.6);
    float difference = distance(ink, color.rgb) + 1.5 * abs(dot(ink - color.rgb, BRIGHTNESS));
    ink = mix(apart, ink, smoothstep(0.45, 0.55, difference));
    vec2 inside = step(vec2(0), place) * step(place, vec2(1));
    return vec4(ink, 1) * drawn.a * texture(_Shell, place).a * inside.x * inside.y;
}

// The drawing around a place of the skin, upright as the child saw it on the leaning egg.
vec4 printAt(vec2 middle, vec2 size)
{
    return paintAt(mat2(cos(LEAN), -sin(LEAN), sin(LEAN), cos(LEAN)) * ((uv - middle) / size) + 0.5);
}

// Dark eyes and a dark mouth would be lost on a very dark pet, so that one gets a paler face.
vec3 fur()
{
    float mask = 1.0 - smoothstep(0.75, 1.1, length((uv - vec2(0.5, 0.65)) / vec2(0.31, 0.165)));
    return mix(color.rgb, vec3(0.72, 0.64, 0.86), mask * step(max(color.r, max(color.g, color.b)), 0.3));
}

// The belly wears the whole drawing. The head wears it again, larger and like a hood, so that the face stays clear.
vec4 skin()
{
    const float neck = 0.485;
    vec4 belly = printAt(vec2(0.5, 0.265), vec2(0.56, 0.44));
    vec4 hood = printAt(vec2(0.5, 0.80), vec2(1.15, 0.62));
    vec2 fromFace = abs(uv - vec2(0.5, 0.60)) / vec2(0.29, 0.205);
    hood *= smoothstep(0.92, 1.08, pow(fromFace.x, 3.0) + pow(fromFace.y, 3.0));
    vec4 drawn = uv.y < neck ? belly : hood;
    return vec4(fur() * (1.0 - drawn.a) + drawn.rgb, 1);
}

vec4 paint()
{
    if (_IsSkin > 0.5)
        return skin();
    vec2 place = (uv - 0.5) / SHARE + 0.5;
    vec4 shell = texture(_Shell, place);
    return paintAt(place) * vec4(shell.rgb / max(shell.a, 0.001), 1);
}
