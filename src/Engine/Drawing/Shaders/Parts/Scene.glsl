// What every shader knows of the picture it helps to draw.
layout(std140) uniform Scene
{
    mat4 sceneView;
    vec4 sceneEye;
    float sceneSeconds;
};

#ifdef VERTEX
#define PASSED out
#else
#define PASSED in
#endif

// The place on "_MainTex", the colour of corner and material, four free numbers, and the place in the world.
PASSED vec2 uv;
PASSED vec4 color;
PASSED vec4 extra;
PASSED vec3 world;

uniform vec4 _Color;
uniform vec4 _MainTexPlace;
uniform sampler2D _MainTex;
