// Wings of a butterfly. Its colours come in from the body outwards: at -1 there are none, at 1 they are everywhere.
uniform sampler2D _MainTexture;
uniform vec4 _ColorPrimary = vec4(1, 0.56, 0.69, 1);
uniform vec4 _ColorSecondary = vec4(1, 0.9, 0.48, 1);
uniform vec4 _ColorTertiary = vec4(1, 0.99, 0.96, 1);
uniform float _PercentFill = -1.0;

vec4 paint()
{
    vec4 mark = texture(_MainTexture, uv);
    vec3 dyed = mark.r * _ColorPrimary.rgb + mark.g * _ColorSecondary.rgb + mark.b * _ColorTertiary.rgb;
    vec3 plain = vec3(1.0, 0.98, 0.93) * mark.r + vec3(0.93, 0.88, 0.97) * mark.g + vec3(0.86, 0.80, 0.93) * mark.b;
    // What is black in the picture is the rim.
    vec3 rim = vec3(0.36, 0.23, 0.44) * max(mark.a - mark.r - mark.g - mark.b, 0.0);
    float reach = _PercentFill * 0.75 + 0.5;
    return vec4(mix(plain, dyed, smoothstep(reach + 0.25, reach - 0.25, length(uv - vec2(0.0, 0.45)))) + rim, mark.a) * color;
}
