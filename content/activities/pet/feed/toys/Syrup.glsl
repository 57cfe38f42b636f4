#pragma surface solid lit

// What is in the tank of the flavour machine.
uniform vec4 _EmisColor = vec4(1);

vec4 paint()
{
    gloss = 0.7;
    return vec4(_EmisColor.rgb, 1) * color;
}

#pragma vertex

vec4 dye(vec4 color, vec4 surface) { return meshColor; }
