uniform float _FadeAmount;
uniform vec4 _AlphaTexPlace = vec4(1, 1, 0, 0);

// How far a place is from the middle of its pebble: 1 on the edge.
float pebble(vec2 place)
{
    vec2 cell = abs(fract(place) * 2.0 - 1.0);
    return pow(pow(cell.x, 3.1) + pow(cell.y, 3.1), 1.0 / 3.1);
}

// Pebbles grow from the lower left to the upper right until they hide everything.
vec4 paint()
{
    // As wide as high in every window.
    vec2 grid = vec2(6.0 * scenePixel.y / scenePixel.x, 6.0);
    vec2 place = (uv + _AlphaTexPlace.zw) * grid;
    place.x += 0.5 * mod(floor(place.y), 2.0);
    vec2 middle = (floor(place) + 0.5) / grid;
    float wave = clamp(0.5 * (middle.x + middle.y), 0.0, 1.0);
    float grown = clamp((_FadeAmount - 0.55 * wave) / 0.45, -0.1, 1.3) * 1.3;
    float distance = pebble(place);
    float alpha = 1.0 - smoothstep(grown - 0.03, grown + 0.03, distance);

    float light = 0.12 * (1.0 - smoothstep(0.52, 0.56, distance)) * step(0.5, fract(dot(floor(place), vec2(0.5, 0.25))));
    return vec4(mix(color.rgb, vec3(1), light), 1) * alpha * color.a;
}
