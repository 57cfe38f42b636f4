float stripe(float turn, float middle, float width)
{
    float away = abs(fract(turn - middle + 0.5) - 0.5);
    return smoothstep(width + 0.012, width - 0.012, away);
}

// A lollipop that turns: cream and a sweet colour wind through the wax. That is raspberry, or mint where the wax is red itself.
vec4 paint()
{
    vec2 place = uv - vec2(0.5, 0.42);
    float turn = atan(place.y, place.x + 0.0001) / 6.28318 * 3.0 + sqrt(length(place)) * 5.0 - sceneEye.w * 0.25;
    vec3 sweet = color.r - color.g > 0.25 * color.a ? vec3(0.35, 0.87, 0.78) : vec3(1, 0.42, 0.62);
    vec4 painted = mix(vec4(1, 0.97, 0.9, 1) * stripe(turn, 0.0, 0.23), vec4(sweet, 1), stripe(turn, 0.0, 0.085));
    return painted * smoothstep(0.1, 0.6, texture(_MainTex, uv).a) * color.a;
}
