namespace Pelmora.WorldProps.Crystals;

/// <summary>
/// The piece that a shattered cluster throws out. It lies below the object that is carried, and dyes what it is put into.
/// </summary>
public sealed class ColorCrystalShard : Component, IColorCrystalShard
{
    private const float SinkSeconds = 1;
    private const float SinkSpeed = 3;

    public required Drawable CrystalRenderer { get; set; }
    [OneForEach(typeof(ColorCrystal), nameof(ColorCrystal.ColorCount))]
    public required IReadOnlyList<Material> CrystalMaterials { get; set; }
    [OneForEach(nameof(CrystalMaterials))] public required IReadOnlyList<Color> SparkleColors { get; set; }
    public IReadOnlyList<Particles> Sparkles { get; set; } = [];

    /// <summary>The puff that it leaves in water, with a <see cref="CrystalDissolve"/>.</summary>
    public required Template EffectPrefab { get; set; }

    /// <summary>What sinks in a pool.</summary>
    public required Node ShardTransform { get; set; }

    /// <summary>Red, orange, yellow, green, teal, blue or purple: the order of all palettes that crystals choose from.</summary>
    public int ColorIndex { get; private set; }

    public void SetCrystalColor(int color)
    {
        ColorIndex = color;
        CrystalRenderer.Materials = [CrystalMaterials[color]];
        Sparkles.StartIn(SparkleColors[color]);
    }

    public IEnumerator<Step> AnimateSplash()
    {
        Managers.SoundManager.PlaySound("Cave_PoolColorChange");
        for (var elapsed = 0f; elapsed < SinkSeconds && this.Exists() && ShardTransform.Exists(); elapsed += Clock.DeltaSeconds)
        {
            ShardTransform.Position -= Vector3.UnitY * (SinkSpeed * Clock.DeltaSeconds);
            yield return Step.NextFrame;
        }
    }

    public void OnPlacedInObject(Node placed, Vector3 point)
    {
        if (placed == Node.FindInParents<EnvObject>()?.Node && WorldEnvironment.S_World_Environment?.Node is { } world)
            EffectPrefab.Spawn<CrystalDissolve>(world, world.ToLocal(point)).SetColor(ColorIndex);
    }

    protected override void OnCreated() => Listen(SignalType.ObjectPlacedInWater, OnPlacedInObject);
}
