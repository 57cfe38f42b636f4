// The lines of a page as tubes of light.
uniform vec4 _Shimmer = vec4(0.45, 0.6, 1.0, 1.0);

vec4 paint()
{
    vec4 line = texture(_MainTex, uv);
    // The smaller copies of the picture are blurred ones.
    float around = texture(_MainTex, uv, 4.0).a;
    vec4 halo = vec4(_Shimmer.rgb, 0.35) * around * 0.6;
    return line + halo * (1.0 - line.a);
}
