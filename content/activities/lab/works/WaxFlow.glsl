// Wax that runs down a pipe, in waves of its own colour and a deeper one.
uniform vec4 _FlowColor = vec4(1);

vec4 paint()
{
    float wave = sin(uv.y * 60.0 + sin(uv.x * 40.0) * 1.5 - sceneEye.w * 9.0) * 0.5 + 0.5;
    return vec4(mix(_FlowColor.rgb, color.aaa, 0.16 * wave) * color.a, color.a) * texture(_MainTex, uv).a;
}
