#pragma surface solid

// Boxes whose corners are shared by three faces, so their normals cannot light them. "uv" goes over the front; at its edges the box
// is bevelled, and each side, on which "uv" stays at that edge, takes the light of its bevel.
vec4 paint()
{
    // The sides of an outline have the colour beside it. Where there is none, they are pale: from there, it would be a dark sliver.
    vec2 fromMiddle = abs(uv - 0.5);
    vec3 ink = max(fromMiddle.x, fromMiddle.y) > 0.4999 ? vec3(0.80, 0.69, 0.96) : vec3(0.27, 0.16, 0.35);
    vec3 own = max(color.r, max(color.g, color.b)) < 0.01 ? ink : color.rgb;
    // From afar, so many bevels would be a dark net.
    vec2 depth = 1.0 - 0.75 * smoothstep(0.08, 0.15, fwidth(uv));
    vec2 low = depth * (1.0 - smoothstep(0.04, 0.2, uv));
    vec2 high = depth * smoothstep(0.8, 0.96, uv);
    own = mix(own, vec3(1), high.y * 0.22 + low.x * 0.06) * (1.0 - high.x * 0.16 - low.y * 0.2);
    vec3 light = min((sceneSunColor.rgb + sceneSkyColor.rgb) * 0.74, 1.0);
    return vec4(own * sqrt(light), 1);
}
