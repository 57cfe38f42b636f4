// What flat and solid corners have in common, once they have been taken in.
void main()
{
    takeCorner();
#ifdef DYES
    color = dye(color, surface);
#endif
#if defined(LIT) && defined(LIGHTPERVERTEX)
    lightCorner(world, facing, surface);
#ifdef DYES
    color.rgb *= cornerLight;
#endif
#endif
    gl_Position = sceneView * vec4(world, 1);
}
