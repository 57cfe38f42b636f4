#pragma surface solid lit

uniform vec4 _LowColor = vec4(0.33, 0.66, 0.27, 1);
uniform vec4 _FarColor = vec4(0.42, 0.74, 0.46, 1);

float chance(vec2 cell)
{
    return fract(sin(dot(cell, vec2(127.1, 311.7))) * 43758.5453);
}

float patches(vec2 place)
{
    vec2 cell = floor(place);
    vec2 within = fract(place);
    within = within * within * (3.0 - 2.0 * within);
    return mix(
        mix(chance(cell), chance(cell + vec2(1, 0)), within.x),
        mix(chance(cell + vec2(0, 1)), chance(cell + vec2(1, 1)), within.x), within.y);
}

// Soft patches of two greens, larger and paler in the distance.
vec4 paint()
{
    float far = smoothstep(15.0, 33.0, distance(world, sceneEye.xyz));
    float share = mix(
        patches(world.xz * 0.9) * 0.6 + patches(world.xz * 2.3) * 0.4, patches(world.xz * 0.35), smoothstep(0.0, 0.4, far));
    vec3 green = mix(_LowColor.rgb, _Color.rgb, smoothstep(0.25, 0.75, share));
    return vec4(mix(green, _FarColor.rgb, far * 0.6), 1);
}
