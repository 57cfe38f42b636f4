vec4 paint()
{
    return color * smoothstep(1.0, 0.0, length(uv));
}
