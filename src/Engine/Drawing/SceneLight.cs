/*
 * Collects the lamps and the surroundings of the scenes and turns them into the light values of a
 * drawing. Clear empties the collection, Add fills it, and Fill reads it once for each drawing.
 * The order of adding counts: the first surroundings win until the next Clear, and Find takes the
 * first lamp of a kind. Where nothing was added, default surroundings and a fixed sun direction
 * stand in.
 */
using System.Numerics;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Drawing;

/// <summary>All lamps and surroundings of the scenes together, as the shaders want them.</summary>
internal sealed class SceneLight
{
    private readonly List<Light> _lights = [];
    private readonly Surroundings _usual = new();
    private Surroundings? _surroundings;

    public Surroundings Surroundings => _surroundings ?? _usual;

    /// <summary>The upper left in front, until a lamp says otherwise.</summary>
    public Vector3 TowardsSun =>
        Find(LightKind.Sun) is { } sun ? -sun.Node.Forward : Vector3.Normalize(new(-0.52f, 0.95f, -0.72f));

    public void Clear()
    {
        _lights.Clear();
        _surroundings = null;
    }

    public void Add(Light light) => _lights.Add(light);
    public void Add(Surroundings surroundings) => _surroundings ??= surroundings;

    public void Fill(ref SceneValues scene)
    {
        var around = Surroundings;
        // W stays 0 here. Renderer.Draw sets it after Fill when it paints shadows, so a later Fill
        // would wipe it.
        scene.Sun = new(TowardsSun, 0);
        var sun = Find(LightKind.Sun);
        scene.SunColor = sun == null ? Linear(Surroundings.SunColor, 1.02f) : Linear(sun.Shown, sun.Strength);
        // Without such a lamp both fields keep what the caller had in them.
        if (Find(LightKind.Fill) is { } fill)
            (scene.Fill, scene.FillColor) = (new(-fill.Node.Forward, 0), Linear(fill.Shown, fill.Strength));
        scene.SkyColor = Linear(around.SkyColor, around.SkyStrength);
        scene.GroundColor = Linear(around.GroundColor, around.GroundStrength);
        scene.Haze = Linear(around.HazeColor, 1) with { W = around.HazeColor.A };
        scene.HazeReach = new(around.HazeStart, around.HazeEnd, around.ShadowFloor, 0);

        var spots = 0;
        // Spots beyond the fourth are dropped, in the order of adding.
        for (var i = 0; i < _lights.Count && spots < SceneValues.SpotValues.Count; i++)
        {
            if (_lights[i] is not { Kind: LightKind.Spot } light)
                continue;
            scene.Spots[spots * 3] = new(light.Node.Position, light.Reach);
            // Angle is the whole opening in degrees, so dividing by 360 gives half of it in
            // radians: 60 becomes the cosine of 30 degrees, about 0.866.
            scene.Spots[spots * 3 + 1] = new(light.Node.Forward, MathF.Cos(light.Angle * MathF.PI / 360));
            scene.Spots[spots * 3 + 2] = Linear(light.Shown, light.Strength);
            spots++;
        }
    }

    private Light? Find(LightKind kind)
    {
        for (var i = 0; i < _lights.Count; i++)
        {
            if (_lights[i].Kind == kind)
                return _lights[i];
        }

        return null;
    }

    /// <summary>
    /// Strength multiplies after the power: 0.5 at strength 2 gives about 0.435.
    /// </summary>
    private static Vector4 Linear(Color color, float strength) =>
        new(MathF.Pow(color.R, 2.2f) * strength, MathF.Pow(color.G, 2.2f) * strength, MathF.Pow(color.B, 2.2f) * strength, 1);
}
