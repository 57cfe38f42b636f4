// A page of squares as a figure of paper, on which its colours are only a breath.
vec4 paint()
{
    const vec3 ink = vec3(0.45, 0.31, 0.52);
    const vec3 paper = vec3(1.0, 0.99, 0.97);
    vec4 square = texture(_MainTex, uv);
    bool isOutline = max(square.r, max(square.g, square.b)) < 0.01;
    return vec4(isOutline ? ink * square.a : mix(paper * square.a, square.rgb, 0.2), square.a) * color;
}
