#pragma surface replace infront

// The tooth of drawing paper, 512 x 512, without a seam. Each channel holds every value equally often.
float lattice(ivec2 at, int period)
{
    uvec2 cell = uvec2((at % period + period) % period) + uvec2(period * 7, period * 13);
    uint bits = cell.x * 1597334673u ^ cell.y * 3812015801u;
    bits = (bits ^ bits >> 15) * 2246822519u;
    bits = (bits ^ bits >> 13) * 3266489917u;
    return float(bits >> 8) / 16777216.0;
}

float noise(vec2 place, int period)
{
    place *= float(period);
    ivec2 cell = ivec2(floor(place));
    vec2 inside = fract(place);
    inside = inside * inside * (3.0 - 2.0 * inside);
    return mix(
        mix(lattice(cell, period), lattice(cell + ivec2(1, 0), period), inside.x),
        mix(lattice(cell + ivec2(0, 1), period), lattice(cell + ivec2(1, 1), period), inside.x), inside.y) - 0.5;
}

// Sums of noise crowd around their middle; this spreads them again.
float even(float value)
{
    return 1.0 / (1.0 + exp(-1.702 * value));
}

vec4 paint()
{
    float tooth = noise(uv, 64) + noise(uv, 128) + noise(uv, 200) * 0.8;
    float hand = noise(uv, 5) + noise(uv, 11) * 0.7 + noise(uv, 23) * 0.4;
    float fibres = noise(uv * vec2(1, 1), 32) + noise(uv, 61);
    return vec4(even(tooth * 3.6), even(hand * 4.2), even(fibres * 4.5), 1);
}
