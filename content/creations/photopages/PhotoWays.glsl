#pragma surface replace infront

// Tells which way the edges of a photo run. To be blurred, the way across them is kept at twice its angle, where both sides of an
// edge agree. Blue tells how much there is to see, and alpha, how steep an edge is.
uniform sampler2D _BlurredTex;

vec3 slope(vec2 pixel, vec2 way)
{
    vec2 side = vec2(-way.y, way.x);
    return (2.0 * (texture(_MainTex, uv + way * pixel).rgb - texture(_MainTex, uv - way * pixel).rgb)
        + texture(_MainTex, uv + (way + side) * pixel).rgb - texture(_MainTex, uv - (way + side) * pixel).rgb
        + texture(_MainTex, uv + (way - side) * pixel).rgb - texture(_MainTex, uv - (way - side) * pixel).rgb) / 8.0;
}

vec4 paint()
{
    vec2 pixel = 1.0 / vec2(textureSize(_MainTex, 0));
    vec3 x = slope(pixel, vec2(1, 0)), y = slope(pixel, vec2(0, 1));
    vec2 way = vec2(dot(x, x) - dot(y, y), 2.0 * dot(x, y));
    // Steep edges lead the faint ones beside them, but do not drown them.
    way *= pow(dot(way, way) + 1e-9, -0.375);
    vec3 around = texture(_BlurredTex, uv).rgb;
    float toSee = length(texture(_MainTex, uv).rgb - around) / (dot(around, vec3(0.3, 0.6, 0.1)) + 0.25);
    return vec4(0.5 + 0.5 * way, 6.4 * toSee, 4.0 * length(vec2(length(x), length(y))));
}
