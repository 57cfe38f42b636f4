#pragma surface replace infront

// Felt-tip ink: even, with a darker rim where it has run to the edge. On other ink it shines through a little.
uniform sampler2D _Before;
uniform sampler2D _SurfaceMask;
uniform vec4 _SurfaceSizeParams;
uniform float _Opacity = 1.0;

float inkAt(vec2 offset)
{
    return texture(_MainTex, uv + offset * _SurfaceSizeParams.zw).a;
}

vec4 paint()
{
    vec4 before = texture(_Before, uv);
    float ink = smoothstep(0.25, 0.6, inkAt(vec2(0)));
    if (ink <= 0.0)
        return before;

    float around = (inkAt(vec2(4, 0)) + inkAt(vec2(-4, 0)) + inkAt(vec2(0, 4)) + inkAt(vec2(0, -4))) / 4.0;
    float rim = smoothstep(0.97, 0.55, around);
    float soaked = textureLod(_SurfaceMask, world.xy / 900.0, 0.0).g - 0.5;
    vec3 tone = color.rgb * (1.0 - rim * 0.13 - soaked * 0.05);
    float cover = ink * _Opacity;
    vec3 paper = before.rgb + 1.0 - before.a;
    vec3 through = mix(tone, tone * paper, 0.3 * before.a);
    return vec4(through, 1) * cover + before * (1.0 - cover);
}
