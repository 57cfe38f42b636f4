#pragma surface solid lit

// Left to right, what lies between the viewer and a place, up to the distance where everything is gone.
uniform sampler2D _FogTexture;
uniform float _FogReach = 215.0;

vec4 paint()
{
    // A white slide keeps its shades and patterns in the brightest light.
    vec4 painted = vec4(color.rgb * 0.93, color.a);
#ifdef HAS_MainTex
    // Its patterns are light on the paint: darker ones would look like dirt.
    painted.rgb = mix(painted.rgb, vec3(1.0), texture(_MainTex, uv).a);
#endif
#ifdef HAS_FogTexture
    glow = texture(_FogTexture, vec2(min(distance(world, sceneEye.xyz) / _FogReach, 0.99), 0.5));
#endif
    return painted;
}
