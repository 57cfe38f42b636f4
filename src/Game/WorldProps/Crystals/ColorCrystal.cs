using Pelmora.Engine.Animation;

namespace Pelmora.WorldProps.Crystals;

/// <summary>
/// Five crystals that crack at each touch, shatter, throw out a shard of their colour, and grow again in another.
/// </summary>
public sealed class ColorCrystal : Touchable
{
    /// <summary>
    /// Red, orange, yellow, green, teal, blue and purple. What a crystal gives its colour to lists its own colours in this order.
    /// </summary>
    public const int ColorCount = 7;

    private const int LastStage = 2;
    private const float BareSeconds = 1.5f;
    private const float NearestThrow = 3;
    private const int FurtherTries = 100;
    private const string Spawner = "Crystals";

    /// <summary>When more of them lie about, the oldest goes.</summary>
    private const int MostShards = 12;

    private readonly int[] _crystalsIndex = new int[5];
    private bool _canTap = true;
    private FrameTask? _regrowing;

    /// <summary>In seconds; the new crystals appear after one and a half.</summary>
    public float RegrowTime { get; set; } = 3.25f;
    public int TapsMinimum { get; set; }

    /// <summary>One more than the highest number of taps.</summary>
    public int TapsMaximum { get; set; } = 4;

    // The palettes, each with an entry for every colour.
    [OneForEach(nameof(ColorCount))] public required IReadOnlyList<Material> CrystalMaterials { get; set; }
    [OneForEach(nameof(CrystalMaterials))] public required IReadOnlyList<Color> SparkleColors { get; set; }
    [OneForEach(nameof(CrystalMaterials))] public required IReadOnlyList<Color> RayColors { get; set; }

    // Each crystal whole, cracked and nearly broken.
    public required IReadOnlyList<Drawable> Crystals1 { get; set; }
    public required IReadOnlyList<Drawable> Crystals2 { get; set; }
    public required IReadOnlyList<Drawable> Crystals3 { get; set; }
    public required IReadOnlyList<Drawable> Crystals4 { get; set; }
    public required IReadOnlyList<Drawable> Crystals5 { get; set; }

    /// <summary>The chips of each crystal.</summary>
    public required IReadOnlyList<Particles> Shards { get; set; }
    public required Particles ShatterShards { get; set; }
    public required Particles ParticleFractureSparkle { get; set; }

    /// <summary>Those that take the colour.</summary>
    public IReadOnlyList<Particles> Sparkles { get; set; } = [];

    /// <summary>Those that play while the cluster stands.</summary>
    public IReadOnlyList<Particles> GeneralSparkles { get; set; } = [];

    /// <summary>First the light from the cracks of each crystal, then that which the cluster always has.</summary>
    public required IReadOnlyList<Particles> Rays { get; set; }
    public int NormalRaysStartIndex { get; set; } = 5;
    public int RayCountMultiplier { get; set; } = 3;

    public required Template CrystalPrefab { get; set; }
    public Curve CrystalMotionCurve { get; set; } = Curve.Linear;
    public Curve CrystalVerticalMotionCurve { get; set; } = Curve.Constant(0);

    /// <summary>Where shards land; without any, on the floor near by.</summary>
    public IReadOnlyList<Node> ManualSpawnPoints { get; set; } = [];

    public int ColorIndex { get; private set; }
    public int TapsBeforeBreak { get; private set; }

    private IReadOnlyList<Drawable>[] Crystals => field ??= [Crystals1, Crystals2, Crystals3, Crystals4, Crystals5];

    public override void Touch(Vector2 position, Vector3 hitPoint)
    {
        if (!_canTap)
            return;
        base.Touch(position, hitPoint);
        Crack();
        if (TapsBeforeBreak > 0)
        {
            PlayAnimation("Crack");
            TapsBeforeBreak--;
        }
        else
        {
            Shatter();
        }
    }

    public void Crack()
    {
        ParticleFractureSparkle.Play();
        for (var i = 0; i < _crystalsIndex.Length; i++)
        {
            if (_crystalsIndex[i] == LastStage)
                continue;
            _crystalsIndex[i]++;

            // Its neighbour may be spared, so that they do not all crack alike.
            i += Chance.Range(0, 2);
        }

        ShowStages();
        for (var i = 0; i < _crystalsIndex.Length; i++)
        {
            if (_crystalsIndex[i] == 0)
                continue;
            if (!Rays[i].IsEmitting)
                Rays[i].Play();
            Rays[i].PerSecond = RayCountMultiplier * _crystalsIndex[i];
            Shards[i].Play();
        }
    }

    public void SetCrystalColor()
    {
        TapsBeforeBreak = Chance.Range(TapsMinimum, TapsMaximum);
        ColorIndex = Chance.Range(0, CrystalMaterials.Count);
        foreach (var drawable in Crystals.SelectMany(stages => stages).Concat(Shards).Append(ShatterShards))
            drawable.Materials = [CrystalMaterials[ColorIndex]];
        Sparkles.StartIn(SparkleColors[ColorIndex]);
        Rays.StartIn(RayColors[ColorIndex]);
    }

    /// <summary>A place on the floor by chance; none when the try has missed it.</summary>
    public Vector3? GetCrystalSpawnPoint(float distance) =>
        FloorMap.Current.Nearest(Node.Position + Chance.InsideBall() * distance, 1);

    public void StartRegrow()
    {
        _regrowing?.Stop();
        _regrowing = Run(Regrow());
    }

    public void PlayAnimation(string trigger) => Node.Get<Animator>().SetTrigger(trigger);

    protected override void OnStart()
    {
        base.OnStart();
        SetCrystalColor();
    }

    private void Shatter()
    {
        _canTap = false;
        Rays.Stop();
        Rays.Take(NormalRaysStartIndex).Extinguish();
        GeneralSparkles.Extinguish();
        ShatterShards.Play();
        foreach (var stage in Crystals.SelectMany(stages => stages))
            stage.Enabled = false;

        var world = WorldEnvironment.S_World_Environment;
        var thrown = CrystalPrefab.Spawn(world?.Node, world?.Node.ToLocal(Node.Position) ?? Node.Position);
        thrown.FindInChildren<ColorCrystalShard>(evenInactive: true)!.SetCrystalColor(ColorIndex);
        var flight = thrown.Get<ShardFlight>();
        if (world != null)
        {
            flight.Shard.Initialize(world);
            world.AddSpawnedObject(Spawner, flight.Shard);
            if (world.GetSpawnCount(Spawner) > MostShards)
                world.RemoveOldestSpawnObject(Spawner, destroy: true);
        }

        var target = FindLandingPlace() is { } place
            ? world?.VerifyDestination(flight.Shard, place, drop: true) ?? place
            : Node.Position;
        flight.Fly(target, CrystalMotionCurve, CrystalVerticalMotionCurve);
        StartRegrow();
    }

    private Vector3? FindLandingPlace()
    {
        if (ManualSpawnPoints.Count > 0)
            return Chance.Pick(ManualSpawnPoints).Position;
        var place = GetCrystalSpawnPoint(NearestThrow);
        for (var i = 0; i < FurtherTries && place == null; i++)
            place = GetCrystalSpawnPoint(NearestThrow + i * 0.1f);
        return place;
    }

    private IEnumerator<Step> Regrow()
    {
        yield return Step.Seconds(BareSeconds);
        SetCrystalColor();
        PlayAnimation("Regrow");
        Array.Clear(_crystalsIndex);
        ShowStages();
        Rays.Skip(NormalRaysStartIndex).Play();
        yield return Step.Seconds(RegrowTime - BareSeconds);
        GeneralSparkles.Play();
        _canTap = true;
    }

    private void ShowStages()
    {
        for (var i = 0; i < Crystals.Length; i++)
        {
            for (var stage = 0; stage <= LastStage; stage++)
                Crystals[i][stage].Enabled = stage == _crystalsIndex[i];
        }
    }
}
