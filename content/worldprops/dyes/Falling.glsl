#pragma surface solid lit

// Bands of two colours and streaks of light, all on their way down.
uniform vec4 _BaseColorA = vec4(0.45, 0.81, 0.97, 1);
uniform vec4 _BaseColorB = vec4(0.66, 0.91, 1, 1);
uniform vec4 _ColorEmissive = vec4(1, 1, 1, 1);

vec4 paint()
{
    float lane = floor(world.x * 5.0);
    float way = world.y * 0.3 + sceneEye.w * 0.9 + fract(lane * 0.618) * 3.0;
    vec2 streak = vec2(fract(world.x * 5.0) - 0.5, max(abs(fract(way) - 0.5) - 0.08, 0.0) * 16.0);
    glow = _ColorEmissive * (1.0 - smoothstep(0.15, 0.3, length(streak))) * 0.7;
    return mix(_BaseColorA, _BaseColorB, 0.5 + 0.5 * sin(world.y * 2.0 + sceneEye.w * 6.0 + sin(world.x * 4.0)));
}
