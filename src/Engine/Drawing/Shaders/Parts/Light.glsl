// The light of soft vinyl toys: it wraps around them, their shadows keep their colour, their thin parts glow.

const float GAMMA = 2.2;

vec3 toLinear(vec3 picked) { return pow(picked, vec3(GAMMA)); }
vec3 toPicked(vec3 linear) { return pow(linear, vec3(1.0 / GAMMA)); }

// The same within a hundredth, at a fraction of the time.
vec3 toPickedFast(vec3 linear) { return sqrt(linear) * 0.95 + 0.05; }

// A cheek is rosy in every colour: on a deep one, the blush is paler and covers more, or it would look like a bruise.
vec3 blushing(vec3 picked, float blush)
{
    float pale = min(picked.r, picked.g);
    return mix(picked, mix(vec3(1.0, 0.66, 0.71), vec3(1.0, 0.35, 0.35), pale), blush * mix(0.92, 0.55, pale));
}

// The light from sky and ground.
vec3 lightAround(vec3 normal, float openness)
{
    return mix(sceneGroundColor.rgb, sceneSkyColor.rgb, normal.y * 0.5 + 0.5) * (openness * 0.92 + 0.08);
}

// How much of a light reaches a spot that faces it more or less; it does not end where the spot turns away.
float wrapped(float towards)
{
    float share = clamp((towards + 0.45) / 1.45, 0.0, 1.0);
    return mix(share, share * share * (3.0 - 2.0 * share), 0.5);
}

#ifdef LAMPS
// What the second sun and the spots add.
vec3 lightOfLamps(vec3 place, vec3 normal)
{
    vec3 light = sceneFillColor.rgb * wrapped(dot(normal, sceneFill.xyz));
    for (int i = 0; i < 12; i += 3)
    {
        if (sceneSpots[i].w <= 0.0)
            break;
        vec3 away = place - sceneSpots[i].xyz;
        float distance = length(away);
        away /= distance;
        float edge = sceneSpots[i + 1].w;
        float share = smoothstep(edge, mix(edge, 1.0, 0.3), dot(away, sceneSpots[i + 1].xyz));
        light += sceneSpots[i + 2].rgb * share * wrapped(-dot(normal, away)) * max(1.0 - distance / sceneSpots[i].w, 0.0);
    }

    return light;
}
#else
vec3 lightOfLamps(vec3 place, vec3 normal) { return vec3(0); }
#endif

float hazeAt(vec3 place)
{
    return sceneHaze.a * smoothstep(sceneHazeReach.x, sceneHazeReach.y, distance(place, sceneEye.xyz));
}

#if defined(LIT) && defined(LIGHTPERVERTEX)

// Light and shine of a corner. A picked colour times a picked light is the same as in linear light, which saves every
// pixel the conversion.
#ifdef DYES
vec3 cornerLight;
#else
PASSED vec3 cornerLight;
#endif
PASSED vec3 cornerShine;

#ifdef VERTEX
void lightCorner(vec3 place, vec3 normal, vec4 surface)
{
    vec3 toEye = sceneEye.xyz - place;
    float distance = length(toEye);
    toEye /= distance;
    float openness = surface.x;
    vec3 light = sceneSunColor.rgb * wrapped(dot(normal, sceneSun.xyz)) * mix(0.5, 1.0, openness)
        + lightAround(normal, openness) + lightOfLamps(place, normal);

    float rim = 1.0 - max(dot(normal, toEye), 0.0);
    float glance = max(dot(normal, normalize(toEye + sceneSun.xyz)), 0.0);
    glance *= glance;
    glance *= glance;
    glance *= glance;
    vec3 shine = sceneHaze.rgb * (rim * rim * rim * 0.22 * openness * clamp(normal.y + 0.6, 0.0, 1.0))
        + sceneSunColor.rgb * (glance * glance * 0.10);

    float haze = sceneHaze.a * smoothstep(sceneHazeReach.x, sceneHazeReach.y, distance);
    cornerLight = toPickedFast(light) * (1.0 - haze);
    cornerShine = mix(shine, toPickedFast(sceneHaze.rgb), haze);
}
#endif

#elif defined(LIT) && !defined(VERTEX)

uniform sampler2DShadow sceneShadows;

// The share of the sun that nothing keeps away, from several looks around the spot.
float sunlight(vec3 place, vec3 normal)
{
    if (sceneSun.w <= 0.0 || place.y < sceneHazeReach.z)
        return 1.0;
    const int looks = 20;
    vec4 onMap = sceneShadowView * vec4(place + normal * 0.03, 1);
    vec3 spot = onMap.xyz * 0.5 + 0.5;
    // Each pixel turns its looks a little, which hides their number.
    float turn = fract(sin(dot(gl_FragCoord.xy, vec2(12.9898, 78.233))) * 43758.5453) * 0.35;
    float open = 0.0;
    for (int i = 0; i < looks; i++)
    {
        float reach = sqrt((float(i) + 0.5) / float(looks)) * sceneSun.w;
        float angle = float(i) * 2.39996 + turn;
        open += texture(sceneShadows, vec3(spot.xy + vec2(cos(angle), sin(angle)) * reach, spot.z - 0.0012));
    }

    return open / float(looks);
}

float brightness(vec3 linear) { return dot(linear, vec3(0.3, 0.6, 0.1)); }

vec3 vinyl(vec3 albedo, vec3 place, vec3 normal, float openness, float thickness, float gloss)
{
    vec3 toEye = normalize(sceneEye.xyz - place);
    vec3 sun = sceneSun.xyz;
    float towards = dot(normal, sun);
    float open = mix(1.0, sunlight(place, normal), smoothstep(-0.05, 0.25, towards));
    float lit = wrapped(towards) * mix(0.26, 1.0, open) * mix(0.55, 1.0, openness);

    // Shadows stay colourful: the less light, the deeper the colour, at the same brightness.
    vec3 deep = pow(albedo, vec3(1.35));
    deep *= brightness(albedo) / max(brightness(deep), 0.001);
    albedo = mix(deep, albedo, clamp(lit * 1.25, 0.0, 1.0));

    vec3 light = albedo * (sceneSunColor.rgb * lit + lightAround(normal, openness) + lightOfLamps(place, normal));
    // What bounces about in creases takes the colour of the toy.
    light += albedo * albedo * (1.0 - openness) * 0.10;
    light += albedo * sceneSunColor.rgb * vec3(1.0, 0.62, 0.47) * (1.0 - thickness) * 0.22 * (0.7 - 0.3 * dot(toEye, sun));

    float rim = pow(1.0 - clamp(dot(normal, toEye), 0.0, 1.0), 3.5);
    light += (albedo * 0.55 + 0.25) * sceneHaze.rgb * rim * 0.5 * openness * smoothstep(-0.5, 0.6, normal.y);
    float glance = max(dot(normal, normalize(toEye + sun)), 0.0);
    light += sceneSunColor.rgb * open * step(0.0, towards) * (pow(glance, 22.0) * 0.07 + pow(glance, 240.0) * gloss);

    // The brightest spots keep a trace of colour instead of turning white.
    return min(light, light * 0.84 + 0.10 * light / (light + 0.3));
}

#endif
