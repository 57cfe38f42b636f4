#pragma surface lit

// A picture that lies on the ground: it takes the light from above, and the shadows of what stands on it.
vec4 paint()
{
    return texture(_MainTex, uv) * color;
}

#pragma vertex

vec4 dye(vec4 color, vec4 surface)
{
    facing = vec3(0, 1, 0);
#ifdef LIGHTPERVERTEX
    // The simple light would bleach it.
    color.rgb *= 0.89;
#endif
    // The blue of the sky, all of which it faces, would dull it.
    return vec4(color.rgb * vec3(0.99, 0.96, 0.92), color.a);
}
