#pragma surface replace infront

// Thick wet paint: ridges that catch the light, and a rim where it has been pushed aside.
uniform sampler2D _Before;
uniform sampler2D _PatternTex;
uniform vec4 _PatternTexPlace;
uniform vec4 _SurfaceSizeParams;
uniform float _Opacity = 1.0;
// How dark the far side of a ridge is. Thin paint runs together.
uniform float _Ridge = 1.0;

float paintAt(vec2 offset)
{
    return texture(_MainTex, uv + offset * _SurfaceSizeParams.zw).a;
}

vec4 paint()
{
    vec4 before = texture(_Before, uv);
    float height = paintAt(vec2(0));
    // A large brush piles its paint up more slowly, which must not look out of focus.
    float width = clamp(extra.z / 56.0, 1.0, 6.0);
    float cover = smoothstep(0.27 - 0.15 / width, 0.27 + 0.15 / width, height) * _Opacity;
    if (cover <= 0.0)
        return before;

    float near = 1.8 * sqrt(width);
    vec2 slope = vec2(paintAt(vec2(-near, 0)) - paintAt(vec2(near, 0)), paintAt(vec2(0, -near)) - paintAt(vec2(0, near)));
    // The light comes from the upper left.
    float light = dot(slope, vec2(-0.6, 0.8));
    vec3 tone = color.rgb;
#ifdef HAS_PatternTex
    tone = texture(_PatternTex, world.xy / 200.0 * _PatternTexPlace.xy).rgb;
#endif
    tone *= 1.0 + clamp(light * 1.5, -0.28 * _Ridge, 0.12) - 0.1 * _Ridge * smoothstep(0.75, 0.4, height);
    tone += smoothstep(0.1, 0.3, light) * 0.22;
    return vec4(clamp(tone, 0.0, 1.0), 1) * cover + before * (1.0 - cover);
}
