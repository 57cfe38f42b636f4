#pragma surface erase infront

// Takes away what has got beyond the region that the stroke belongs to.
uniform sampler2D _Regions;
uniform vec4 _Region;

vec4 paint()
{
    vec3 difference = abs(texture(_Regions, uv).rgb - _Region.rgb);
    return vec4(step(0.04, max(difference.r, max(difference.g, difference.b))));
}
