#pragma surface solid

// One cell of a sheet, counted in rows from the upper left, on the front of a block of 2 by 2.
uniform float _ImageCountHorizontal = 1.0;
uniform float _ImageCountVertical = 1.0;
uniform float _Frame;

vec4 paint()
{
    vec2 cell = vec2(mod(_Frame, _ImageCountHorizontal), _ImageCountVertical - 1.0 - floor(_Frame / _ImageCountHorizontal));
    // Its neighbours must not show along its edges.
    return texture(_MainTex, (cell + clamp(uv, 0.01, 0.99)) / vec2(_ImageCountHorizontal, _ImageCountVertical));
}

#pragma vertex

vec4 dye(vec4 color, vec4 surface)
{
    uv = cornerPlace.xy * 0.5 + 0.5;
    return color;
}
