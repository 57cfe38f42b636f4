#pragma surface solid twosided

// A leaf of paper that turns about its left edge, with twelve stickers: six on the front, which is seen while it lies on the right,
// and six on the back.
uniform sampler2D _MainTexture;
uniform sampler2D _MainTextureReverse;
uniform sampler2D _Sticker_00;
uniform sampler2D _Sticker_01;
uniform sampler2D _Sticker_02;
uniform sampler2D _Sticker_03;
uniform sampler2D _Sticker_04;
uniform sampler2D _Sticker_05;
uniform sampler2D _Sticker_06;
uniform sampler2D _Sticker_07;
uniform sampler2D _Sticker_08;
uniform sampler2D _Sticker_09;
uniform sampler2D _Sticker_10;
uniform sampler2D _Sticker_11;

// The side of a sticker, in widths and heights of the page.
const vec2 side = vec2(0.415, 0.315);

void stick(inout vec4 page, sampler2D sticker, vec2 place, vec2 dx, vec2 dy)
{
    if (place == clamp(place, 0.0, 1.0))
    {
        vec4 own = textureGrad(sticker, place, dx, dy);
        page = page * (1.0 - own.a) + own;
    }
}

vec4 paint()
{
    bool isFront = dot(facing, sceneEye.xyz - world) > 0.0;
    vec2 place = isFront ? uv : vec2(1.0 - uv.x, uv.y);
    vec4 page = isFront ? texture(_MainTexture, place) : texture(_MainTextureReverse, place);

    // Two in a row, three rows, from the upper left.
    vec2 cell = vec2(place.x < 0.5 ? 0.0 : 1.0, place.y > 0.655 ? 0.0 : place.y > 0.345 ? 1.0 : 2.0);
    vec2 own = (place - vec2(0.27 + cell.x * 0.46, 0.81 - cell.y * 0.31)) / side + 0.5;
    vec2 dx = dFdx(uv) / side;
    vec2 dy = dFdy(uv) / side;
    int slot = int(cell.x + cell.y * 2.0) + (isFront ? 0 : 6);
    if (slot == 0) stick(page, _Sticker_00, own, dx, dy);
    else if (slot == 1) stick(page, _Sticker_01, own, dx, dy);
    else if (slot == 2) stick(page, _Sticker_02, own, dx, dy);
    else if (slot == 3) stick(page, _Sticker_03, own, dx, dy);
    else if (slot == 4) stick(page, _Sticker_04, own, dx, dy);
    else if (slot == 5) stick(page, _Sticker_05, own, dx, dy);
    else if (slot == 6) stick(page, _Sticker_06, own, dx, dy);
    else if (slot == 7) stick(page, _Sticker_07, own, dx, dy);
    else if (slot == 8) stick(page, _Sticker_08, own, dx, dy);
    else if (slot == 9) stick(page, _Sticker_09, own, dx, dy);
    else if (slot == 10) stick(page, _Sticker_10, own, dx, dy);
    else stick(page, _Sticker_11, own, dx, dy);

    // The light comes from the upper left, and the fold lies in the shade.
    vec3 normal = normalize(isFront ? facing : -facing);
    float light = 0.80 + 0.20 * clamp(dot(normal, normalize(vec3(-0.3, 1, 0.1))) * 1.05, 0.0, 1.0);
    float fold = exp(-uv.x * 16.0);
    page.rgb *= mix(vec3(0.74, 0.62, 0.78), vec3(1), light * (1.0 - 0.45 * fold) * 2.0 - 1.0);
    return vec4(page.rgb, 1);
}

#pragma vertex

// From 0, on the right, to 1, on the left; the width and height of the paper.
uniform float _Turn;
uniform vec4 _Size;

vec3 move(vec3 place)
{
    // The outer edge goes ahead at first and stays behind at last, as paper does.
    float turned = _Turn * 3.14159265;
    float bend = sin(turned * 2.0) * 1.1 + 0.0002;
    float start = turned - bend * 0.5;
    float way = cornerPlace.x / _Size.x;
    float here = start + bend * way;
    vec2 bent = vec2(sin(here) - sin(start), cos(start) - cos(here)) / bend * _Size.x;
    // It rises out of the fold.
    bent.y += 0.1 * (1.0 - exp(-way * 14.0)) * abs(cos(turned));
    vec4 own = vec4(bent, cornerPlace.z, 1);
    vec4 up = vec4(-sin(here), cos(here), 0, 0);
    facing = vec3(dot(meshPlaces[0], up), dot(meshPlaces[1], up), dot(meshPlaces[2], up));
    return vec3(dot(meshPlaces[0], own), dot(meshPlaces[1], own), dot(meshPlaces[2], own));
}
