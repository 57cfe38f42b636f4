namespace Pelmora.Drawing.Effects;

/// <summary>
/// What the magic wand leaves behind. The page is a grid, and where the wand passes, each cell gets one small show that goes
/// on and on.
/// </summary>
public sealed class EffectSurface : BaseSurface, IStrokeHandler
{
    private readonly StrokeBuilder _strokeBuilder = new();
    private readonly SortedDictionary<int, EffectInstance> _spawnEffectGrid = [];
    private readonly DabPainter _painter;
    private EffectItem? _currentEffect;
    private Node? _followEffect;
    private UndoEffect? _undoEffectItem;
    private int _prevGridDabIndex = -1;

    public EffectSurface() => _painter = SpawnAlong;

    public required ColoringInputHandler ColoringInputHandler { get; set; }

    /// <summary>Goes with the finger.</summary>
    public required Node FollowEffectContainer { get; set; }
    public required Node SpawnEffectsContainer { get; set; }

    /// <summary>The edge of a cell, in units of the page.</summary>
    public float GridCellSize { get; set; } = 100;

    public BrushContext CurrentBrushContext { get; } = new();
    public int GridSizeX { get; private set; }
    public int GridSizeY { get; private set; }
    public bool StrokeStarted => _strokeBuilder.StrokeActive;

    public override void Initialize(SurfaceManager manager)
    {
        base.Initialize(manager);
        Listen(SignalType.SelectEffect, HandleEffectChange);
    }

    public override void SurfaceSetup()
    {
        base.SurfaceSetup();
        (ColoringInputHandler.StrokeHandler, ColoringInputHandler.Surface) = (this, Manager);
        SurfaceInputHandler = ColoringInputHandler;
        ColoringInputHandler.EnableColoringInput(false);
        (GridSizeX, GridSizeY) = ((int)(Manager.Size.X / GridCellSize), (int)(Manager.Size.Y / GridCellSize));
    }

    public override void Activate() => ColoringInputHandler.EnableColoringInput(true);
    public override void Deactivate() => ColoringInputHandler.EnableColoringInput(false);

    public void HandleEffectChange(EffectItem effect)
    {
        _currentEffect = effect;
        if (Managers.Inventory.GetItem<BrushItem>(InvType.Brush, effect.BrushId) is { } brush)
            CurrentBrushContext.SetBrush(brush);
        else
            Log.Warning($"For the selected effect: {effect.Id}, no brush can be found with id: {effect.BrushId}.");
    }

    public void StartStroke(Vector2 point)
    {
        FinishStroke();
        _strokeBuilder.StartStroke(point);
        CurrentBrushContext.StartStroke(point);
        _prevGridDabIndex = -1;
        _undoEffectItem = new(this);
        StartFollowing(point);
    }

    public void AddToStroke(Vector2 point)
    {
        _strokeBuilder.AddToStroke(point);
        MoveFollower(point);
    }

    public void EndingStroke(Vector2 point)
    {
        if (!StrokeStarted)
            return;
        _strokeBuilder.EndingStroke(point);
        CurrentBrushContext.EndStroke(point);
        EndFollowing();
    }

    public void FinalizeStroke()
    {
        _strokeBuilder.FinalizeStroke();
        if (_undoEffectItem is { HasEffectSpawns: true } spawned)
            Manager.UndoManager.AddUndoItem(spawned);
        _undoEffectItem = null;
    }

    /// <summary>What the wand has left already stays on the page.</summary>
    public void CancelStroke()
    {
        _strokeBuilder.FinalizeStroke();
        EndFollowing();
        if (_undoEffectItem is { HasEffectSpawns: true })
            Manager.NoteChange();
        _undoEffectItem = null;
    }

    /// <summary>Ends a wave of the wand that is under way, with all that it has left so far.</summary>
    public void FinishStroke()
    {
        if (!StrokeStarted)
            return;
        EndingStroke(_strokeBuilder.LastPoint);
        SpawnAvailable();
        FinalizeStroke();
    }

    /// <summary>The number of a cell, from the lower left row by row; -1 beside the grid.</summary>
    public int GetGridIndex(Vector2 point)
    {
        var cell = (point + Manager.Size / 2) / GridCellSize;
        var (x, y) = ((int)MathF.Floor(cell.X), (int)MathF.Floor(cell.Y));
        return (uint)x < (uint)GridSizeX && (uint)y < (uint)GridSizeY ? x + GridSizeX * y : -1;
    }

    public bool InsideGrid(Vector2 point) => GetGridIndex(point) >= 0;
    public EffectInstance? FindEffectInstanceOnGrid(Vector2 point) => _spawnEffectGrid.GetValueOrDefault(GetGridIndex(point));

    /// <summary>Lower cells lie in front.</summary>
    public int CalcDrawOrder(Vector2 point) => GridSizeX * GridSizeY - GetGridIndex(point);

    /// <summary>Puts an effect into the cell of a point, or empties the cell.</summary>
    public void AddSpawnEffect(EffectItem? effect, Vector2 point)
    {
        if (!InsideGrid(point))
            return;

        var (cell, replaced) = (GetGridIndex(point), FindEffectInstanceOnGrid(point));
        _spawnEffectGrid.Remove(cell);
        replaced?.Node.Destroy();
        EffectInstance? added = null;
        if (effect?.SpawnEffect?.Spawn(SpawnEffectsContainer, new(point, 0)) is { } node)
        {
            node.Find<BaseSpawnEffect>()?.Init(new(point, 0), CalcDrawOrder(point));
            _spawnEffectGrid[cell] = added = new(effect, node);
        }

        _undoEffectItem?.AddEffectSpawn(added, replaced, point);
    }

    public void AddSpawnEffect(EffectSaveData saved) => AddSpawnEffect(
        Managers.Inventory.GetItem<EffectItem>(InvType.Effect, saved.EffectId), new(saved.Pos.X, saved.Pos.Y));

    /// <summary>An eraser passes. It takes away what it touches.</summary>
    public void RubOut(Vector2 point, float eraserSize)
    {
        if (_spawnEffectGrid.Count == 0)
            return;
        var reach = (eraserSize + GridCellSize) / 2;
        foreach (var effect in _spawnEffectGrid.Values.Where(effect => Vector2.Distance(effect.Place, point) < reach).ToArray())
        {
            _undoEffectItem ??= new(this);
            AddSpawnEffect(null, effect.Place);
        }
    }

    /// <summary>
    /// What the eraser has taken since it came down, to be given back with its stroke; none when it was nothing.
    /// </summary>
    public UndoEffect? TakeRubbedOut()
    {
        // The last wave of the wand may not have ended yet.
        if (StrokeStarted)
            return null;
        var rubbedOut = _undoEffectItem;
        _undoEffectItem = null;
        return rubbedOut;
    }

    public void RefreshColoringPage()
    {
        CancelStroke();
        foreach (var effect in _spawnEffectGrid.Values)
            effect.Node.Destroy();
        _spawnEffectGrid.Clear();
    }

    public IEnumerator<Step> Serialize(ColoringSaveData artwork)
    {
        FinishStroke();
        artwork.Effects = [.. _spawnEffectGrid.Values.Select(effect => effect.Describe())];
        yield return Step.NextFrame;
    }

    public IEnumerator<Step> Deserialize(ColoringSaveData artwork)
    {
        artwork.Effects.ForEach(AddSpawnEffect);
        yield return Step.NextFrame;
    }

    protected override void Update()
    {
        if (!StrokeStarted)
            return;
        if (_strokeBuilder.StrokeNeedsFinalizing)
            FinalizeStroke();
        else
            SpawnAvailable();
    }

    private void SpawnAvailable()
    {
        CurrentBrushContext.StrokeSegmentPoints.Clear();
        _strokeBuilder.GetAvailableStrokePoints(CurrentBrushContext.StrokeSegmentPoints);
        ColoringUtils.CalculateDabs(CurrentBrushContext.StrokeSegmentPoints, CurrentBrushContext, _painter);
    }

    /// <summary>One show for each cell that the wand comes into.</summary>
    private void SpawnAlong(float scale, Vector2 position, float rotation, BrushContext brush)
    {
        if (_currentEffect == null)
            return;
        var cell = GetGridIndex(position);
        if (cell != _prevGridDabIndex)
        {
            AddSpawnEffect(_currentEffect, position);
            if (cell >= 0 && !brush.Brush.SoundId.IsNone)
                Managers.SoundManager.PlaySound(brush.Brush.SoundId);
        }

        _prevGridDabIndex = cell;
    }

    private void StartFollowing(Vector2 point)
    {
        if (_currentEffect?.FollowEffect is not { } follower)
            return;
        FollowEffectContainer.IsSwitchedOn = true;
        MoveFollower(point);
        _followEffect = follower.Spawn(FollowEffectContainer);
    }

    private void MoveFollower(Vector2 point) => FollowEffectContainer.LocalPosition = new(point, 0);

    /// <summary>The follower stays where the finger was lifted, and fades.</summary>
    private void EndFollowing()
    {
        if (_followEffect == null || _currentEffect == null)
            return;
        _followEffect.SetParent(SpawnEffectsContainer);
        _followEffect.FindAll<Particles>().ForEach(particles => particles.IsEmitting = false);
        Run(DestroyLater(_followEffect, _currentEffect.FollowEffectKillDelay));
        _followEffect = null;
    }

    private static IEnumerator<Step> DestroyLater(Node node, float seconds)
    {
        yield return Step.Seconds(seconds);
        node.Destroy();
    }
}
