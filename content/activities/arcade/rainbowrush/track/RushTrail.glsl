// The colour is read as hue, purity, and how much has not dissolved: so the hue can go round by itself.
uniform float _DissolveOffset = 1.0;

// Mixed of the red, green and blue of toys, as all paint here is.
vec3 paintOf(float hue, float purity)
{
    vec3 pure = clamp(abs(fract(hue + vec3(1.0, 2.0 / 3.0, 1.0 / 3.0)) * 6.0 - 3.0) - 1.0, 0.0, 1.0);
    return min(mat3(0.9, 0.15, 0.12, 0.1, 0.73, 0.12, 0.05, 0.2, 0.85) * mix(vec3(1), pure, purity), 1.0);
}

vec4 paint()
{
    vec3 told = color.rgb / max(color.a, 0.001);
    vec3 wet = paintOf(told.r, told.g);
    // It begins round, under the feet.
    float aside = length(vec2(uv.y * 2.0 - 1.0, max(1.0 - (1.0 - uv.x) * 11.0, 0.0)));
    float edge = 0.62 + 0.3 * min(told.b, _DissolveOffset) + 0.09 * sin(world.x * 2.3) * sin(world.x * 0.9 + uv.y * 3.0);
    float cover = smoothstep(0.0, 0.06, edge - aside);
    float shine = smoothstep(0.12, 0.0, abs(uv.y - 0.7)) * 0.35;
    // Deeper towards its edge, so that it is seen on a slide of its own colour, too.
    wet *= mix(wet * 0.95, vec3(1), smoothstep(0.06, 0.2, edge - aside));
    return vec4(mix(wet, vec3(1), shine), 1) * cover * color.a;
}
