// A picture as if seen through haze: scenery steps back, so that what can be touched has the strongest colour.

// Its alpha is how thick the haze is.
uniform vec4 _HazeColor = vec4(0.93, 0.98, 1.0, 0.3);

vec4 paint()
{
    vec4 picture = texture(_MainTex, uv) * color;
    return vec4(mix(picture.rgb, _HazeColor.rgb * picture.a, _HazeColor.a), picture.a);
}
