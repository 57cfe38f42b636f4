// What rushes past the window of the elevator: bands of all colours, and streaks of light. The picture only gives its shape.

uniform float _MasterOffsetV = 0.0;

// Its alpha is how much of it shows.
uniform vec4 _ColorMain = vec4(1, 1, 1, 1);

// How many streaks there are from left to right; none when it is 0.
uniform float _Lanes = 0.0;

vec4 paint()
{
    float way = uv.y * 0.6 + _MasterOffsetV;
    vec3 bands = 0.8 + 0.2 * cos(6.2832 * (way + vec3(0, 0.33, 0.67)));
    float lane = uv.x * _Lanes;
    float along = fract(uv.y + _MasterOffsetV * 2.0 + floor(lane) * 0.618);
    vec2 off = vec2((fract(lane) - 0.5) / max(_Lanes, 1.0), max(abs(along - 0.5) - 0.1, 0.0));
    float streak = _Lanes > 0.0 ? 1.0 - smoothstep(0.009, 0.012, length(off)) : 0.0;
    return vec4(mix(bands * _ColorMain.rgb, vec3(1), streak), 1) * texture(_MainTex, uv).a * color.a * _ColorMain.a;
}
