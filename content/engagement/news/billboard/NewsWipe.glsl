// A sign that goes from one picture to another in one of twelve ways. The sheet only gives its shape.
uniform sampler2D _TextureA;
uniform sampler2D _TextureB;

// How much of the first picture shows.
uniform float _Transition = 1.0;
uniform float _Frame = 0.0;

float pebble(vec2 place)
{
    vec2 cell = max(abs(fract(place) * 2.0 - 1.0), 0.001);
    return pow(pow(cell.x, 3.1) + pow(cell.y, 3.1), 1.0 / 3.1) / 1.26;
}

// When the second picture comes to a place, from 0 to 1.
float turn(vec2 place)
{
    vec2 off = place - 0.5;
    vec2 wide = off * vec2(1.6, 1.0);
    float around = atan(wide.x, wide.y) / 6.2832 + 0.5;
    int way = int(_Frame + 0.5);
    if (way == 0) return place.x;
    if (way == 1) return 1.0 - place.y;
    if (way == 2) return 0.5 * (place.x + place.y);
    if (way == 3) return length(wide) / 0.944;
    if (way == 4) return 1.0 - length(wide) / 0.944;
    if (way == 5) return around;
    if (way == 6) return fract(place.x * 6.0);
    if (way == 7) return 0.6 * place.y + 0.4 * fract(place.y * 5.0);
    if (way == 8) return pebble(place * vec2(8.0, 5.0));
    if (way == 9) return 0.5 * place.x + 0.5 * pebble(place * vec2(8.0, 5.0));
    if (way == 10) return 1.0 - 2.0 * abs(off.x);
    return clamp(0.1 + 0.8 * place.x + 0.1 * sin(place.y * 18.0), 0.0, 1.0);
}

vec4 paint()
{
    float soft = 0.03;
    float second = smoothstep(-soft, soft, (1.0 - _Transition) * (1.0 + 2.0 * soft) - soft - turn(uv));
    return mix(texture(_TextureA, uv), texture(_TextureB, uv), second) * color * texture(_MainTex, uv).a;
}
