// What every shader knows of the picture it helps to draw. Colours of light are linear, all other colours as people pick them.
layout(std140) uniform Scene
{
    mat4 sceneView;
    mat4 sceneShadowView;

    // The place of the camera, and the game's seconds.
    vec4 sceneEye;

    // The width and height of a pixel in shares of the target.
    vec4 scenePixel;

    // Towards the sun, and the softness of its shadows; 0 for none.
    vec4 sceneSun;
    vec4 sceneSunColor;

    // A second sun without shadows.
    vec4 sceneFill;
    vec4 sceneFillColor;
    vec4 sceneSkyColor;
    vec4 sceneGroundColor;

    // The colour of the distance with its strength; where it begins and ends.
    vec4 sceneHaze;
    vec4 sceneHazeReach;

    // Cones of light: place and reach; direction and the cosine of the half angle; colour.
    vec4 sceneSpots[12];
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

// Only meshes have these: where they face, how far inside its colour a spot lies, and openness to the sky, thickness,
// blush and height.
PASSED vec3 facing;
PASSED float edge;
PASSED vec4 surface;

uniform vec4 _Color;
uniform vec4 _MainTexPlace;
uniform sampler2D _MainTex;

#ifndef VERTEX
// What paint() may set besides the colour that the light falls on: how sharply the sun is mirrored, and a colour that lies
// on top and shines by itself.
float gloss = 0.0;
vec4 glow = vec4(0);
#endif
