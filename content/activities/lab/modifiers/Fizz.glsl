// Bubbles in the colour of the liquid would not be seen in it, so they are paler, and their edge is deeper.
vec4 paint()
{
    vec4 picture = texture(_MainTex, uv);
    float middle = smoothstep(0.7, 1.0, picture.r);
    return vec4(mix(color.rgb * vec3(0.74, 0.82, 0.96), mix(color.rgb, color.aaa, 0.65), middle), color.a) * picture.a;
}
