// Light of which a part is added to what lies behind it: on a cloud all of it would be white, and in a cave none of it would shine.
uniform float _Covering = 0.85;

vec4 paint()
{
    vec4 light = texture(_MainTex, uv) * color;
    return vec4(light.rgb, light.a * _Covering);
}
