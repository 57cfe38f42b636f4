// The shell below: its picture gives the drawing light, shade and an edge.
uniform sampler2D _Shell;

vec4 paint()
{
    vec4 drawn = texture(_MainTex, uv);
    vec4 shell = texture(_Shell, uv);
    return vec4(drawn.rgb * shell.rgb, drawn.a * shell.a) * color.a;
}
