// The picture of a hat. It is as far away as the middle of the head, so that it fits from every side, and yet nothing of the head hides it.
uniform sampler2D _Picture;

vec4 paint()
{
    return texture(_Picture, uv) * color * texture(_MainTex, uv).a;
}

#pragma vertex

vec3 move(vec3 place)
{
    return mix(place, sceneEye.xyz, 0.07);
}
