// The bubble over the station, drawn by its places in the world: a long dome with ribs, which ripples.
// The middle of its foot, half the length of its flat top, and its height; then where the generator feeds it.
uniform vec4 _Dome;
uniform vec2 _Source;

// Each colour is on its way from A to B.
uniform float _ColorChangeMin;
uniform vec4 _ColorTintA;
uniform vec4 _ColorTintB;
uniform vec4 _FresnelColorTintA;
uniform vec4 _FresnelColorTintB;
uniform vec4 _BottomSkirtColorA;
uniform vec4 _BottomSkirtColorB;
uniform vec4 _RippleColorA;
uniform vec4 _RippleColorB;
uniform vec4 _GeneratorColorA;
uniform vec4 _GeneratorColorB;

// The last five impacts, and how strong each still is.
uniform vec4 _Position0;
uniform vec4 _Position1;
uniform vec4 _Position2;
uniform vec4 _Position3;
uniform vec4 _Position4;
uniform float _OffsetIntensity0;
uniform float _OffsetIntensity1;
uniform float _OffsetIntensity2;
uniform float _OffsetIntensity3;
uniform float _OffsetIntensity4;

float ripple(vec4 impact, float strength)
{
    if (strength <= 0.0)
        return 0.0;
    float far = distance(world.xy, impact.xy);
    return strength * max(1.0 - far / 7.0, 0.0) * sin(far * 4.0 - sceneEye.w * 12.0);
}

float stroke(float off, float width) { return clamp((width - abs(off)) * 30.0, 0.0, 1.0); }

vec4 over(vec4 below, vec4 a, vec4 b, float share) { return mix(below, vec4(mix(a.rgb, b.rgb, _ColorChangeMin), 1), share); }

vec4 paint()
{
    float waves = ripple(_Position0, _OffsetIntensity0) + ripple(_Position1, _OffsetIntensity1) + ripple(_Position2, _OffsetIntensity2)
        + ripple(_Position3, _OffsetIntensity3) + ripple(_Position4, _OffsetIntensity4);
    vec2 place = world.xy - _Dome.xy;
    float depth = _Dome.w - length(vec2(max(abs(place.x) - _Dome.z, 0.0), place.y)) + waves * 0.3;
    float inside = step(0.0, depth);
    float along = abs(mod(place.x, 10.5) - 5.25) + 5.25;
    float ribs = stroke(length(vec2(along, place.y * 1.1)) - 10.5, 0.08) + stroke(length(vec2(10.5 - along, place.y * 1.1)) - 10.5, 0.08);
    float glow = max(1.0 - distance(world.xy, _Source) / 6.5, 0.0);

    vec4 skin = over(vec4(0), _ColorTintA, _ColorTintB, inside * (0.1 + 0.25 * max(1.0 - depth / 3.5, 0.0) + 0.2 * ribs));
    skin = over(skin, _BottomSkirtColorA, _BottomSkirtColorB, inside * 0.4 * max(1.0 - place.y / 2.5, 0.0));
    skin = over(skin, _GeneratorColorA, _GeneratorColorB, inside * glow);
    skin = over(skin, _RippleColorA, _RippleColorB, inside * clamp(waves, 0.0, 1.0) * 0.5);
    return over(skin, _FresnelColorTintA, _FresnelColorTintB, 0.7 * stroke(depth, 0.1) + 0.2 * stroke(depth, 0.28));
}
