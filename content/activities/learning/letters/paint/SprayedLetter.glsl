// The paint on a letter, in the light and shade of its balloon.
uniform sampler2D _AlphaTex;

// The paint surface, in letters.
const vec2 SURFACE = vec2(1.6, 1.2);

// How bright the balloon is where it neither shines nor lies in shade.
const float UNLIT = 0.9;

vec4 paint()
{
    vec4 balloon = texture(_AlphaTex, (uv - 0.5) * SURFACE + 0.5);
    vec4 sprayed = texture(_MainTex, uv);

    // A single pass along the guide is enough to colour it from edge to edge.
    float bare = pow(max(1.0 - sprayed.a, 0.0), 6.0);
    vec3 pure = mix(sprayed.rgb / max(sprayed.a, 0.004), vec3(1), bare);
    vec3 light = balloon.rgb / max(balloon.a, 0.004) / UNLIT;
    vec3 shade = min(light, 1.0);
    vec3 shaded = pow(clamp(pure, 0.001, 1.0), vec3(1.0 + 2.0 * (1.0 - shade.g))) * mix(shade, vec3(1), 0.35 * (1.0 - bare));
    return vec4(mix(shaded, vec3(1), 6.0 * max(light.g - 1.0, 0.0)), 1) * balloon.a * color.a;
}
