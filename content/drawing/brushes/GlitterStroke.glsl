#pragma surface replace infront

// Glue full of glitter: flakes lie side by side, each another way, so some shine and some do not.
uniform sampler2D _Before;
uniform float _Opacity = 1.0;
uniform float _FlakeSize = 6.5;

vec4 chance(ivec2 cell)
{
    uvec2 at = uvec2(cell + 4096);
    uint bits = at.x * 1597334673u ^ at.y * 3812015801u;
    bits = (bits ^ bits >> 15) * 2246822519u;
    bits = (bits ^ bits >> 13) * 3266489917u;
    return vec4(bits & 255u, bits >> 8 & 255u, bits >> 16 & 255u, bits >> 24) / 255.0;
}

vec4 paint()
{
    vec4 before = texture(_Before, uv);
    float glue = texture(_MainTex, uv).a;
    if (glue < 0.02)
        return before;

    vec2 place = world.xy / _FlakeSize;
    ivec2 cell = ivec2(floor(place));
    vec4 flake = vec4(0);
    float nearest = 9.0;
    float second = 9.0;
    for (int i = 0; i < 9; i++)
    {
        ivec2 neighbour = cell + ivec2(i % 3 - 1, i / 3 - 1);
        vec4 found = chance(neighbour);
        float distance = length(vec2(neighbour) + found.xy - place);
        second = min(second, max(distance, nearest));
        flake = distance < nearest ? found : flake;
        nearest = min(nearest, distance);
    }

    // Towards the rim the flakes lie farther apart.
    float isThere = step(flake.w * 0.85, smoothstep(0.02, 0.6, glue));
    float gap = smoothstep(0.02, 0.2, second - nearest);
    float shine = fract(flake.z * 7.0 + flake.w * 3.0);
    vec3 tone = color.rgb * mix(0.7, 1.12, shine);
    tone = mix(tone, vec3(1), smoothstep(0.78, 1.0, shine) * 0.9);
    tone *= mix(0.82, 1.0, gap);
    float cover = max(isThere, smoothstep(0.55, 0.95, glue) * 0.9) * _Opacity;
    return vec4(clamp(tone, 0.0, 1.0), 1) * cover + before * (1.0 - cover);
}
