// Wax that runs down the winding pipe, in waves of its own colour and a paler one. The sprite's opacity says how far it has come.
uniform vec4 _FlowColor = vec4(1);

// The pipe as WaxPipe.svg draws it, in units of the scene from the upper left: four levels, and round bends before and after each.
const vec2 Size = vec2(14.0, 13.0);
const vec4 Starts = vec4(5.9, 3.3, 10.7, 4.2);
const vec4 Ends = vec4(3.3, 10.7, 4.2, 5.9);
const float Top = 1.5;
const float Radius = 1.1;
const float Bend = 1.5708 * Radius;
const float Length = 36.8;

// How far down the pipe a place lies, and how far from its middle line.
vec2 inPipe(vec2 place)
{
    if (place.y < Top)
        return vec2(place.y, place.x - 7.0);
    float way = Top;
    for (int level = 0; level < 4; level++)
    {
        float run = abs(Ends[level] - Starts[level]);
        float along = (place.x - Starts[level]) * sign(Ends[level] - Starts[level]);
        vec2 fromBefore = vec2(-along, place.y - Top - 2.0 * Radius * float(level));
        vec2 fromAfter = vec2(along - run, 2.0 * Radius - fromBefore.y);
        if (fromAfter.y > 0.0)
        {
            if (along < 0.0)
                return vec2(way + Radius * atan(fromBefore.y, fromBefore.x), length(fromBefore) - Radius);
            if (along > run)
                return vec2(way + Bend + run + Radius * atan(fromAfter.x, fromAfter.y), length(fromAfter) - Radius);
            return vec2(way + Bend + along, fromBefore.y - Radius);
        }

        way += 2.0 * Bend + run;
    }

    return vec2(way + place.y - Top - 8.0 * Radius, place.x - 7.0);
}

vec4 paint()
{
    vec2 spot = inPipe(vec2(uv.x, 1.0 - uv.y) * Size);
    // It comes with a round nose.
    float covered = texture(_MainTex, uv).a * smoothstep(0.0, 0.12, color.a * Length - spot.x - 1.4 * spot.y * spot.y);
    float wave = sin(spot.x * 3.0 + sin(spot.y * 6.0) * 0.7 - sceneEye.w * 9.0) * 0.5 + 0.5;
    // As clear and full as in the tank and in the figure.
    float brightest = max(max(_FlowColor.r, _FlowColor.g), max(_FlowColor.b, 0.001));
    vec3 wax = pow(max(_FlowColor.rgb / brightest, 0.001), vec3(1.6)) * min(brightest / 0.9, 1.0);
    return vec4(mix(wax, vec3(1), 0.16 * wave), 1) * covered;
}
