#pragma surface solid lit

// What glows in the two colours of a pool, in broad bands.
uniform vec4 _EmissiveColor = vec4(1, 1, 1, 1);
uniform vec4 _EmissiveColorBlend = vec4(1, 1, 1, 1);
uniform float _Inflow = 1.0;

vec4 paint()
{
    vec4 light = mix(_EmissiveColor, _EmissiveColorBlend, smoothstep(-0.4, 0.4, sin(world.x * 2.0 + world.y * 2.0 + sceneEye.w * 2.0)) * _Inflow);
    glow = light * 0.35;
    return light;
}
