#pragma surface replace infront

// Draws the lines that PhotoStrokes has found in a smaller picture, with a clear edge.
// How much bolder the pen is than usual.
uniform float _Bold = 0.0;

const vec3 Ink = vec3(0.231, 0.137, 0.314);
const vec3 Night = vec3(0.3, 0.22, 0.55);
const vec3 Moon = vec3(1, 0.89, 0.6);

// A crescent is all there is to see.
vec3 night()
{
    vec2 place = (uv - 0.5) * vec2(4, 3);
    float moon = smoothstep(0.5, 0.49, length(place)) * smoothstep(0.42, 0.43, length(place - vec2(0.22, 0.12)));
    return mix(mix(Night, Moon, 0.5 * exp(-1.5 * dot(place, place))), Moon, moon);
}

vec4 paint()
{
    vec2 near = 0.6 / vec2(textureSize(_MainTex, 0));
    vec3 found = 0.25 * (texture(_MainTex, uv + near).rgb + texture(_MainTex, uv - near).rgb
        + texture(_MainTex, uv + near * vec2(1, -1)).rgb + texture(_MainTex, uv - near * vec2(1, -1)).rgb);
    return vec4(mix(mix(vec3(1), night(), step(0.5, found.b)), Ink, smoothstep(0.165, 0.205, found.r + _Bold)), 1);
}
