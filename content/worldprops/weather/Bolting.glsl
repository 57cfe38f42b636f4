// A line in "_Color" with a bright core.
uniform vec4 _ColorCore = vec4(1, 1, 1, 1);

vec4 paint()
{
    float aside = abs(uv.y - 0.5) * 2.0;
    return mix(_ColorCore * color.a, color, smoothstep(0.25, 0.45, aside)) * (1.0 - smoothstep(0.85, 1.0, aside));
}
