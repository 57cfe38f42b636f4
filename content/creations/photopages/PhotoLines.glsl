#pragma surface replace infront

// Draws a photo in lines: one lies wherever the picture is darker than what is around it. It gets the photo blurred a little, and
// blurred more, and gives greys, of which "PhotoInk" inks what is darker than half.
uniform sampler2D _BlurredTex;

// How fast weak edges fade away.
uniform float _EdgePow = 1.5;

// How much an edge in bright places has to be stronger.
uniform float _OriginalStrength = 0.45;
uniform float _Contrast = 4.0;
uniform float _Pow = 0.55;

const vec3 Brightness = vec3(0.3, 0.55, 0.15);

float lightAt(vec2 place) { return dot(texture(_BlurredTex, place).rgb, Brightness); }

vec3 dropAt(vec2 place) { return texture(_BlurredTex, place).rgb - texture(_MainTex, place).rgb; }

// Colours that are equally bright have an edge, too.
float strength(vec3 drop) { return max(dot(drop, Brightness), 0.6 * max(drop.r, max(drop.g, drop.b))); }

// The way of the line on which this place lies: across the slopes of the four squares around. In the middle of a line these
// cancel out, but their squares do not.
vec2 way(vec2 pixel)
{
    vec3 upper = vec3(lightAt(uv - pixel), lightAt(uv - vec2(0, pixel.y)), lightAt(uv + vec2(pixel.x, -pixel.y)));
    vec3 middle = vec3(lightAt(uv - vec2(pixel.x, 0)), lightAt(uv), lightAt(uv + vec2(pixel.x, 0)));
    vec3 lower = vec3(lightAt(uv + vec2(-pixel.x, pixel.y)), lightAt(uv + vec2(0, pixel.y)), lightAt(uv + pixel));
    vec4 x = vec4(upper.yz, middle.yz) + vec4(middle.yz, lower.yz) - vec4(upper.xy, middle.xy) - vec4(middle.xy, lower.xy);
    vec4 y = vec4(middle.xy, lower.xy) + vec4(middle.yz, lower.yz) - vec4(upper.xy, middle.xy) - vec4(upper.yz, middle.yz);
    float across = 0.5 * atan(2.0 * dot(x, y), dot(x, x) - dot(y, y) + 1e-9);
    return vec2(-sin(across), cos(across));
}

vec4 paint()
{
    vec2 pixel = 1.0 / vec2(textureSize(_MainTex, 0));
    vec2 along = way(pixel * 2.0) * pixel * 1.8;
    // Along a line, the grain of the camera evens out and gaps close. Only where lines cross, a place counts alone.
    vec3 drop = vec3(0);
    for (float i = -4.0; i <= 4.0; i++)
        drop += dropAt(uv + along * i) / 9.0;
    // Seen against the light around it, a face has the same lines by day and in the evening.
    float light = lightAt(uv) + 0.06;
    float edge = max(strength(drop), 0.5 * strength(dropAt(uv))) / light;
    // The grain stays below this.
    edge -= 0.0085 + 0.006 / light;
    edge *= 42.0 * (1.0 - 0.5 * _OriginalStrength * light);
    // From here on, pow(pow(edge, _EdgePow) * _Contrast, _Pow) is more than half.
    float enough = pow(pow(0.5, 1.0 / _Pow) / _Contrast, 1.0 / _EdgePow);
    return vec4(vec3(0.5 - 0.5 * (edge - enough)), 1);
}
