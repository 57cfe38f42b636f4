// Covers what was drawn so far with a colour, and blurs it the more the colour covers.
uniform sampler2D _Behind;

vec4 paint()
{
    vec3 behind = texture(_Behind, gl_FragCoord.xy * scenePixel.xy).rgb;
    vec3 cover = color.rgb / max(color.a, 0.001);
    return vec4(mix(behind, cover, color.a), 1) * smoothstep(0.0, 0.4, color.a);
}
