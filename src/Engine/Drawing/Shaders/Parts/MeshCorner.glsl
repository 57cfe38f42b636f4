layout(location = 0) in vec3 cornerPlace;
layout(location = 1) in vec3 cornerNormal;
layout(location = 2) in vec2 cornerUv;
layout(location = 3) in vec4 cornerColor;
layout(location = 4) in float cornerEdge;
layout(location = 5) in vec4 cornerSurface;
layout(location = 6) in vec4 cornerBones;
layout(location = 7) in vec4 cornerWeights;

// Three rows of a matrix for each place: the mesh itself, or its bones.
uniform vec4 meshPlaces[192];
uniform vec4 meshColor;

void takeCorner()
{
#ifdef SKINNED
    ivec4 bones = ivec4(cornerBones) * 3;
    // Rounded shares do not add up to one, which tears a toy apart that stands far from the middle of the world.
    vec4 weights = cornerWeights / dot(cornerWeights, vec4(1));
    vec4 x = vec4(0);
    vec4 y = vec4(0);
    vec4 z = vec4(0);
    for (int i = 0; i < 4; i++)
    {
        x += meshPlaces[bones[i]] * weights[i];
        y += meshPlaces[bones[i] + 1] * weights[i];
        z += meshPlaces[bones[i] + 2] * weights[i];
    }
#else
    vec4 x = meshPlaces[0];
    vec4 y = meshPlaces[1];
    vec4 z = meshPlaces[2];
#endif
    vec4 place = vec4(cornerPlace, 1);
    world = vec3(dot(x, place), dot(y, place), dot(z, place));
    facing = normalize(vec3(dot(x.xyz, cornerNormal), dot(y.xyz, cornerNormal), dot(z.xyz, cornerNormal)));
#ifdef MOVES
    world = move(world);
#endif
    uv = cornerUv * _MainTexPlace.xy + _MainTexPlace.zw;
    color = cornerColor * _Color * meshColor;
    color.rgb *= color.a;
    extra = vec4(0);
    edge = cornerEdge;
    surface = cornerSurface;
}
