namespace Pelmora.World.Overworld;

/// <summary>The sky, the light from all around and the haze at one height of the camera.</summary>
public sealed class AirLayer
{
    public float Height { get; set; }
    public Color HighSky { get; set; }
    public Color LowSky { get; set; }
    public Color Glow { get; set; }
    public Color SkyLight { get; set; }
    public Color GroundLight { get; set; }

    /// <summary>Of the sky's light and of the ground's.</summary>
    public Vector2 Strengths { get; set; }
    public Color Haze { get; set; }

    /// <summary>Where the haze begins, and where it is thickest.</summary>
    public Vector2 HazeReach { get; set; } = new(34, 80);

    /// <inheritdoc cref="Surroundings.ShadowFloor"/>
    public float ShadowFloor { get; set; } = Surroundings.NoShadowFloor;
}

/// <summary>Blends the air of the districts by the camera's height, so that the sky stays whole while they come and go.</summary>
public sealed class WorldAir : Component
{
    private float _height = float.NaN;

    public required Node Eye { get; set; }
    public required Backdrop Sky { get; set; }
    public required Surroundings Surroundings { get; set; }

    /// <summary>From the lowest to the highest, at least two.</summary>
    public required IReadOnlyList<AirLayer> Layers { get; set; }

    protected override void OnCreated() => Sky.Material = Sky.Material?.Copy();

    protected override void LateUpdate()
    {
        if (Eye.Position.Y == _height)
            return;
        _height = Eye.Position.Y;
        var upper = 1;
        while (upper < Layers.Count - 1 && Layers[upper].Height < _height)
            upper++;
        var (below, above) = (Layers[upper - 1], Layers[upper]);
        Show(below, above, Math.Clamp((_height - below.Height) / (above.Height - below.Height), 0, 1));
    }

    private void Show(AirLayer below, AirLayer above, float share)
    {
        Sky.Material?.Set("_HighColor", Color.Lerp(below.HighSky, above.HighSky, share));
        Sky.Material?.Set("_LowColor", Color.Lerp(below.LowSky, above.LowSky, share));
        Sky.Material?.Set("_GlowColor", Color.Lerp(below.Glow, above.Glow, share));
        Surroundings.SkyColor = Color.Lerp(below.SkyLight, above.SkyLight, share);
        Surroundings.GroundColor = Color.Lerp(below.GroundLight, above.GroundLight, share);
        Surroundings.HazeColor = Color.Lerp(below.Haze, above.Haze, share);
        var (strengths, reach) =
            (Vector2.Lerp(below.Strengths, above.Strengths, share), Vector2.Lerp(below.HazeReach, above.HazeReach, share));
        (Surroundings.SkyStrength, Surroundings.GroundStrength) = (strengths.X, strengths.Y);
        Surroundings.ShadowFloor = below.ShadowFloor;
        (Surroundings.HazeStart, Surroundings.HazeEnd) = (reach.X, reach.Y);
    }
}
