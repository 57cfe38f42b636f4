// The lake: its mix, and around the foot of one waterfall that dye alone. What is black in the picture is the shore.
uniform vec4 _BaseColorA = vec4(0.33, 0.76, 0.96, 1);
uniform vec4 _BaseColorB = vec4(0.45, 0.83, 0.98, 1);
uniform vec4 _ColorEmissive = vec4(0.82, 0.96, 1, 1);
uniform vec4 _BaseColorABlend = vec4(0.33, 0.76, 0.96, 1);
uniform vec4 _BaseColorBBlend = vec4(0.45, 0.83, 0.98, 1);
uniform vec4 _ColorEmissiveBlend = vec4(0.82, 0.96, 1, 1);
uniform float _EmissiveAmount = 0.93;
uniform float _LerpAmount = 0.0;
uniform float _Opacity = 0.63;

// The x and z of that foot.
uniform vec2 _Inflow;

vec4 paint()
{
    const vec3 shore = vec3(1, 0.94, 0.85);
    vec4 shape = texture(_MainTex, uv);
    float wave = sin(world.z * 2.1 + sin(world.x * 0.9 + sceneEye.w * 0.8) * 1.3 + sceneEye.w);
    float pure = 1.0 - smoothstep(2.2, 3.0, length((world.xz - _Inflow) * vec2(1, 0.55)) + wave * 0.22);
    float light = smoothstep(-0.3, 0.3, wave + _LerpAmount * 4.0);
    vec3 water = mix(mix(_BaseColorA.rgb, _BaseColorB.rgb, light), mix(_BaseColorABlend.rgb, _BaseColorBBlend.rgb, light), pure);
    water = mix(water, mix(_ColorEmissive.rgb, _ColorEmissiveBlend.rgb, pure), smoothstep(0.9, 1.0, wave) * _EmissiveAmount * 0.2);
    water = mix(vec3(0.8, 0.95, 1), water, min(_Opacity + 0.2, 1.0));
    return vec4(water * shape.r + shore * (shape.a - shape.r), shape.a);
}
