#pragma surface solid lit

// Foam that boils, and shines a little by itself.
uniform vec4 _EmissiveColor = vec4(0.93, 0.98, 1, 1);

vec4 paint()
{
    glow = _EmissiveColor * 0.6;
    return color * _EmissiveColor;
}

#pragma vertex

vec3 move(vec3 place)
{
    return place + vec3(0, 0.06 * sin(place.x * 5.0 + sceneEye.w * 7.0), 0);
}
