#pragma surface solid lit

// Water behind glass. It hides what is behind it; the thinner the dye, the more it takes of the pale glass.
vec4 paint()
{
    gloss = 0.3;
    return color;
}

#pragma vertex

uniform vec4 _ColorMain = vec4(0.31, 0.74, 0.96, 1);
uniform vec4 _ColorEdge = vec4(0.66, 0.93, 1, 1);
uniform float _Opacity = 0.5;

vec4 dye(vec4 color, vec4 surface)
{
    vec3 own = mix(_ColorMain.rgb, _ColorEdge.rgb, max(1.0 - abs(facing.z), surface.w * surface.w) * 0.8);
    return vec4(mix(vec3(0.8, 0.95, 1), own, _Opacity + 0.1), 1);
}
