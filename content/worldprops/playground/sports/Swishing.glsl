#pragma surface solid lit

// Something that hangs from its origin, and swings the more the lower it is.
vec4 paint()
{
    return color;
}

#pragma vertex

uniform float _Swish;

vec3 move(vec3 place)
{
    return place + vec3(_Swish, -abs(_Swish) * 0.5, 0) * cornerPlace.y * cornerPlace.y;
}
