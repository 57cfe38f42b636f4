// A lamp breathes inside and sends out rays in the hue of the wax. Greys have none, so white glows golden and black violet.
vec4 paint()
{
    vec2 place = uv - vec2(0.5, 0.44);
    float breath = sin(sceneEye.w * 1.8);
    float rays = smoothstep(-0.4, 0.4, sin(atan(place.y, place.x + 0.0001) * 9.0 + sceneEye.w * 0.7));
    float shape = texture(_MainTex, uv).a;
    float light = smoothstep(0.44 + 0.05 * breath + 0.16 * rays, 0.04, length(place)) * shape;
    vec3 wax = color.rgb / max(color.a, 0.001);
    float brightest = max(wax.r, max(wax.g, wax.b));
    float grey = smoothstep(0.25, 0.05, brightest - min(wax.r, min(wax.g, wax.b)));
    vec3 hue = mix(wax / max(brightest, 0.001), mix(vec3(0.75, 0.45, 1), vec3(1, 0.82, 0.3), smoothstep(0.3, 0.6, brightest)), grey);
    vec3 dusk = wax * mix(hue * hue * 0.3 + 0.6, vec3(0.9, 0.72, 0.98), grey);
    vec3 lamp = mix(sqrt(hue) * 0.4 + hue * 0.6, vec3(1, 1, 0.9), smoothstep(0.35, 0.95, light));
    return vec4(mix(dusk, lamp, min(light * 1.8, 1.0)), 1) * smoothstep(0.0, 0.4, shape) * color.a;
}
