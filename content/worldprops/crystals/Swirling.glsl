#pragma surface solid

// Glowing water in which two colours wind round each other. "extra" is the place on a round model of radius 1.
uniform vec4 _BaseColorA;
uniform vec4 _BaseColorB;
uniform vec4 _ColorEmissive;
uniform float _EmissiveAmount = 0.5;
uniform vec4 _BaseColorABlend;
uniform vec4 _BaseColorBBlend;
uniform vec4 _ColorEmissiveBlend;
uniform float _EmissiveAmountBlend = 0.5;

// 0 for a pool into which nothing flows.
uniform float _Inflow = 1.0;

vec4 paint()
{
    float away = length(extra.xz);
    float ring = 0.5 + 0.5 * sin(away * 13.0 - sceneEye.w * 2.0);
    float heart = max(1.0 - away, 0.0);
    vec3 own = mix(mix(_BaseColorA.rgb, _BaseColorB.rgb, ring), _ColorEmissive.rgb, heart * _EmissiveAmount);
    vec3 other = mix(mix(_BaseColorABlend.rgb, _BaseColorBBlend.rgb, ring), _ColorEmissiveBlend.rgb, heart * _EmissiveAmountBlend);
    float arm = sin(atan(extra.z, extra.x + 0.0001) * 2.0 + away * 5.0 - sceneEye.w);
    return vec4(mix(own, other, smoothstep(-0.5, 0.1, arm) * _Inflow), 1);
}

#pragma vertex

vec4 dye(vec4 color, vec4 surface)
{
    extra = vec4(cornerPlace, 0);
    return color;
}
