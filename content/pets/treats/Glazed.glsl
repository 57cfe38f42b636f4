#pragma surface solid lit

// A treat under a glaze of "_Color" that runs down its sides, with the topping "_FlavorTex" strewn over it.
uniform sampler2D _FlavorTex;

// The treat's own colours, at its top and at its foot.
uniform vec4 _OwnColor = vec4(1);
uniform vec4 _LowColor;

in vec3 restPlace;
in vec3 restNormal;

// Pieces lie in rows like bricks, each turned in its own way.
vec4 strewn(vec2 place)
{
    vec2 right = dFdx(place), up = dFdy(place);
    place.x += 0.5 * floor(place.y);
    float angle = sin(dot(floor(place), vec2(2.3, 4.1))) * 1.1;
    vec2 onPiece = mat2(cos(angle), sin(angle), -sin(angle), cos(angle)) * (fract(place) - 0.5) * 1.3;
    return textureGrad(_FlavorTex, onPiece + 0.5, right, up) * step(length(onPiece), 0.55);
}

// Each side gets its toppings from where it looks, so that none is drawn out.
vec4 toppings()
{
    vec3 place = restPlace * 4.2 + 0.5;
    vec3 side = abs(restNormal) * vec3(0.5, 0.6, 1.0);
    vec3 shares = smoothstep(-0.02, 0.02, side - max(side.yzx, side.zxy));
    return (strewn(place.zy) * shares.x + strewn(place.xz) * shares.y + strewn(place.xy) * shares.z) / dot(shares, vec3(1));
}

// How far above the lower edge of the glaze this spot lies: round drips, some long and some short.
float aboveEdge()
{
    float along = (restPlace.x + restPlace.z * 0.6) * 4.6 + 0.25;
    float wave = cos(along * 6.2832);
    float drip = sign(wave) * pow(abs(wave), 0.6) * (0.055 + 0.025 * sin(along * 2.4));
    // Some gathers underneath, or a treat that has rolled over would seem to have none.
    float puddle = 0.24 + 0.025 * sin(atan(restPlace.z, restPlace.x) * 7.0) - length(restPlace.xz) - 2.0 * max(restNormal.y + 0.97, 0.0);
    return max(restPlace.y + 0.09 + drip, puddle);
}

vec4 paint()
{
    float height = smoothstep(0.02, 0.98, surface.w);
    vec3 own = mix(_LowColor.a > 0.0 ? _LowColor.rgb : _OwnColor.rgb, _OwnColor.rgb, height);
    float above = aboveEdge();
    float covered = clamp(above / max(fwidth(above), 0.0001) + 0.5, 0.0, 1.0);
    // Dark eyes and green leaves stick out, so that a fish stays a fish and a carrot a carrot.
    float others = max(_OwnColor.r, _OwnColor.b);
    covered *= step(0.35, others) * step(_OwnColor.g - others, 0.25);

    vec3 glaze = mix(pow(_Color.rgb, vec3(1.6)), _Color.rgb, 0.55 * smoothstep(0.0, 0.05, above) + 0.45 * height);
    // What is white below makes it paler, as the swirl of a lollipop does.
    glaze = mix(glaze, vec3(1), 0.12 * smoothstep(0.85, 0.95, _OwnColor.b * _OwnColor.g));
    vec4 topping = toppings() * smoothstep(0.01, 0.04, above);
    glaze = glaze * (1.0 - topping.a) + topping.rgb;
    own *= 1.0 - 0.22 * smoothstep(-0.04, 0.0, above) * step(above, 0.005);

    gloss = mix(0.1, 0.6, covered);
    return vec4(mix(own, glaze, covered), 1) * color;
}

#pragma vertex

out vec3 restPlace;
out vec3 restNormal;

vec4 dye(vec4 color, vec4 surface)
{
    restPlace = cornerPlace;
    restNormal = cornerNormal;
    return meshColor;
}
