out vec4 pixel;

void main()
{
    vec4 painted = paint();
#ifdef SHAPE
    if (painted.a < 0.5)
        discard;
#endif
    pixel = painted;
}
