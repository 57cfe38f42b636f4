// Like the bottles that stand on it, the board gets paler where its tint gets darker.

vec4 paint()
{
    vec4 picture = texture(_MainTex, uv);
    return vec4(mix(vec3(0.90, 0.97, 0.96) * picture.a, picture.rgb, color.g), picture.a) * color.a;
}
