// The paint that has reached the wall: a cloud without an edge.
// How far it reaches from the middle, in shares of the paint surface.
uniform vec2 _Reach = vec2(0.5, 0.5);

vec4 paint()
{
    vec2 away = abs(uv - 0.5) / _Reach;
    away *= away * away;
    return texture(_MainTex, uv) * (1.0 - smoothstep(0.3, 1.0, away.x + away.y)) * color.a * color.a;
}
