#pragma surface solid lit

// Left to right, what lies between the viewer and a place, up to the distance where everything is gone.
uniform sampler2D _FogTexture;
uniform float _FogReach = 235.0;

vec4 paint()
{
    // A white slide, which waits for paint, is the blue of fresh snow, so that its shades and patterns show.
    float white = smoothstep(0.97, 1.0, min(_Color.r, min(_Color.g, _Color.b)));
    vec4 painted = vec4(mix(color.rgb * 0.93, vec3(0.66, 0.78, 0.95), white), color.a);
#ifdef HAS_MainTex
    // Its patterns are light on the paint: darker ones would look like dirt.
    painted.rgb = mix(painted.rgb, vec3(1.0), texture(_MainTex, uv).a);
#endif
#ifdef HAS_FogTexture
    glow = texture(_FogTexture, vec2(min(distance(world, sceneEye.xyz) / _FogReach, 0.99), 0.5));
#endif
    return painted;
}
