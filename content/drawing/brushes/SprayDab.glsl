// A puff from the can: fine mist, and droplets that get fewer and larger towards the rim. No two puffs are alike.
uniform float _AlphaScale = 1.0;

vec4 chance(ivec2 cell, uint puff)
{
    uvec2 at = uvec2(cell + 4096);
    uint bits = at.x * 1597334673u ^ at.y * 3812015801u ^ puff;
    bits = (bits ^ bits >> 15) * 2246822519u;
    bits = (bits ^ bits >> 13) * 3266489917u;
    return vec4(bits & 255u, bits >> 8 & 255u, bits >> 16 & 255u, bits >> 24) / 255.0;
}

vec4 paint()
{
    const float cellSize = 8.0;
    float reach = length(uv * 2.0 - 1.0);
    if (reach >= 1.0)
        return vec4(0);

    vec2 place = uv * extra.y / cellSize;
    ivec2 cell = ivec2(floor(place));
    vec4 drop = chance(cell, uint(extra.x * 16777216.0));
    float radius = mix(0.1, 0.24, drop.z * drop.z) * mix(0.8, 1.3, reach);
    float shape = smoothstep(radius + 0.08, radius - 0.04, length(fract(place) - 0.25 - drop.xy * 0.5));
    float density = max(exp(-reach * reach * 4.2) - 0.03, 0.0);
    float droplet = shape * step(drop.w, density * 0.75 + 0.01 * (1.0 - reach));
    // So thin a mist would end in rings, since paint only knows so many shades; grain hides them.
    float grain = chance(ivec2(gl_FragCoord.xy), uint(extra.x * 16777216.0)).x;
    float mist = floor(density * 0.29 * 255.0 + grain) / 255.0;
    return color * clamp((droplet * 0.9 + mist) * _AlphaScale, 0.0, 1.0);
}
