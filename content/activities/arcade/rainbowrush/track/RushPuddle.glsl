#pragma surface solid soft lit

// A picture that lies on the slide in the colour of its thing.
vec4 paint()
{
    vec4 shape = texture(_MainTex, uv);
    // What is clear must not hide what is drawn later.
    if (shape.a < 0.02)
        discard;
    gloss = 0.5;
    return vec4(color.rgb * shape.rgb / shape.a, 1) * shape.a;
}
