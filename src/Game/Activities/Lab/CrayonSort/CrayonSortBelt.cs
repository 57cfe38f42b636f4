namespace Pelmora.Activities.Lab.CrayonSort;

/// <summary>Carries crayons past the child, and brings new ones.</summary>
public sealed class CrayonSortBelt : Component, ICrayonBelt
{
    /// <summary>A lying crayon is nearer to the viewer, and its middle is lower.</summary>
    private const float LyingDepthShare = 0.65f;
    private const float LyingDrop = 0.4f;

    /// <summary>A belt that is to go more slowly than this stops.</summary>
    private const float LeastSpeed = 0.001f;

    private readonly List<CrayonSortCrayon> _crayons = [];
    private CrayonSortLocation? _location;
    private FrameTask? _beltRunning;
    private Material? _material;
    private Vector2 _beltOffset;
    private float _speedMultiplier;
    private float _targetSpeedMultiplier;

    /// <summary>In textures per second.</summary>
    public float BeltSpeed { get; set; } = 0.0025f;

    /// <summary>In units of the belt per second.</summary>
    public float CrayonSpeed { get; set; } = 0.035f;

    /// <summary>What a start leads up to; faster rounds raise it.</summary>
    public float SpeedMultiplier { get; set; } = 1;
    public float SpeedRampEase { get; set; } = 3;
    public bool Reversed { get; set; }

    /// <summary>Seconds between two crayons.</summary>
    public Vector2 SpawnRate { get; set; } = new(0.75f, 1.5f);
    public float SpawnRateMultiplier { get; set; } = 1;
    public Vector2 SpawnZ { get; set; } = new(0, 1.8f);
    public Vector2 SpawnSideRotation { get; set; } = new(70, 120);
    public float CrayonScale { get; set; } = 1;

    /// <summary>That of the nearest crayons; farther ones have less, down to the range below it.</summary>
    public int CrayonSpriteOrder { get; set; } = 30;
    public int CrayonSpriteOrderZRange { get; set; } = 5;
    public int CrayonColorFromBoxChance { get; set; } = 30;
    public string BeltShaderTexName { get; set; } = "_MainTex";

    /// <summary>Crayons come from here, and fall off at the other end; a reversed belt swaps the two.</summary>
    public required Node CrayonsSpawnPos { get; set; }
    public required Node CrayonsDespawnPos { get; set; }

    /// <summary>Holds all crayons on the belt, and moves them by moving.</summary>
    public required Node Crayons { get; set; }
    public required Drawable Belt { get; set; }

    public new bool IsRunning { get; private set; }
    public bool IsPaused { get; private set; }

    public void Setup(CrayonSortLocation location) => _location = location;

    public void StartBelt()
    {
        DespawnAllCrayons();
        if (_beltRunning is not { Running: true } && Node.IsActive)
            _beltRunning = Run(RunBelt());
    }

    /// <summary>It glides to a halt.</summary>
    public void StopBelt()
    {
        if (!IsRunning)
            return;
        (IsRunning, _targetSpeedMultiplier) = (false, 0);
        _beltRunning?.Stop();
    }

    public void PauseBelt() => (IsPaused, _speedMultiplier) = (true, 0);
    public void UnpauseBelt() => IsPaused = false;

    public Vector3 GetSpawnPos() => (Reversed ? CrayonsDespawnPos : CrayonsSpawnPos).Position;
    public Vector3 GetDespawnPos() => (Reversed ? CrayonsSpawnPos : CrayonsDespawnPos).Position;

    bool ICrayonBelt.IsPastEnd(float x) => Reversed ? x >= GetDespawnPos().X : x <= GetDespawnPos().X;

    public void OnRemoveCrayonFromBelt(CrayonSortCrayon crayon)
    {
        if (crayon.Exists())
            crayon.Node.SetParent(null);
        _crayons.Remove(crayon);
    }

    public void DespawnAllCrayons()
    {
        foreach (var crayon in _crayons)
        {
            if (!crayon.Exists())
                continue;
            crayon.Node.SetParent(null);
            _location?.DespawnCrayon(crayon);
        }

        _crayons.Clear();
    }

    public void SpawnCrayon()
    {
        if (!IsRunning || _location?.SpawnCrayon() is not { } crayon)
            return;
        _crayons.Add(crayon);
        Lay(crayon);
        if (_location.CurrentRound == 0 && _crayons.Count == 1 || MathUtils.RandomChance(CrayonColorFromBoxChance))
        {
            if (_location.GetActiveBoxes() is { Count: > 0 } boxes)
                crayon.SetColor(Chance.Pick(boxes).CurrentColor);
        }

        crayon.SetScale(CrayonScale);
        crayon.OnAddToBelt(this);
    }

    protected override void OnStart() => _material = Belt.OwnMaterials()[0];

    protected override void Update()
    {
        if (IsPaused)
            return;
        var way = Clock.DeltaSeconds * _speedMultiplier * (Reversed ? -1 : 1);
        _beltOffset.X = (_beltOffset.X + BeltSpeed * way) % 1;
        _material?.SetOffset(BeltShaderTexName, _beltOffset);
        if (way != 0)
            Crayons.LocalPosition -= Vector3.UnitX * CrayonSpeed * way;
        _speedMultiplier += (_targetSpeedMultiplier - _speedMultiplier) * Math.Clamp(Clock.DeltaSeconds * SpeedRampEase, 0, 1);
        if (_targetSpeedMultiplier <= LeastSpeed)
            _targetSpeedMultiplier = 0;
    }

    /// <summary>Upright or on one of its sides, somewhere across the belt's beginning.</summary>
    private void Lay(CrayonSortCrayon crayon)
    {
        var lies = Chance.Range(0, 3) - 1;
        var z = Chance.Range(SpawnZ.X, SpawnZ.Y) * (lies == 0 ? 1 : LyingDepthShare);
        var node = crayon.Node;
        node.SetParent(Crayons, keepWorldPlace: false);
        node.LocalScale = Vector3.One;
        // Undoes the slope of the belt.
        node.LocalAngles = new(-Crayons.LocalAngles.X, 0, lies * Chance.Range(SpawnSideRotation.X, SpawnSideRotation.Y));
        var start = Crayons.ToLocal(GetSpawnPos());
        node.LocalPosition = new(start.X, lies == 0 ? start.Y : start.Y - LyingDrop, z);
        var depth = SpawnZ.Y > SpawnZ.X ? (z - SpawnZ.X) / (SpawnZ.Y - SpawnZ.X) : 0;
        crayon.SetSpriteOrder(CrayonSpriteOrder - (int)MathF.Round(depth * CrayonSpriteOrderZRange));
    }

    private IEnumerator<Step> RunBelt()
    {
        Crayons.LocalPosition = Vector3.Zero;
        (IsRunning, _speedMultiplier, _targetSpeedMultiplier) = (true, 0, SpeedMultiplier);
        yield return Step.Seconds(1);
        while (IsRunning)
        {
            SpawnCrayon();
            yield return Step.Seconds(Chance.Range(SpawnRate.X, SpawnRate.Y) * SpawnRateMultiplier);
            while (IsRunning && IsPaused)
                yield return Step.NextFrame;
        }
    }
}
