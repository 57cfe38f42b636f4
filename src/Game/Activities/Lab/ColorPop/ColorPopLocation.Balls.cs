/*
 * Spawns the balls, the signs and the effects of the game, each kind from its own pool. The
 * spawning methods check IsPlaying before they touch a pool, so nothing appears once play has
 * stopped. SpawnBall picks place, colour and drawing order and then lets ColorPopBall fly by
 * itself until it comes back through DespawnBall. The containers steer part of the colours through
 * TakeContainerColor.
 */
namespace Pelmora.Activities.Lab.ColorPop;

// The balls and all that flies about them.
public sealed partial class ColorPopLocation
{
    private const int LayersPerBall = 4;
    /// <summary>
    /// Still allowed itself; only a higher order wraps round.
    /// </summary>
    private const int LastBallLayer = 200;

    /// <summary>How much lower the order of a ball is when it is behind the collector.</summary>
    private const int LayersBehind = 200;

    private readonly SpawnPool _ballsSpawnPool = new();
    private readonly SpawnPool _feedbackSpawnPool = new();
    private readonly SpawnPool _splatFXSpawnPool = new();
    private readonly SpawnPool _suckFXSpawnPool = new();
    private readonly SpawnPool _slashFXSpawnPool = new();
    private int _ballSpawnLayer;
    /// <summary>
    /// The container to be asked next, 0 for the left and 1 for the right.
    /// </summary>
    private int _lastBallColorFromContainer;

    public int BallColorFromContainerChance { get; set; } = 25;
    public int BallSpawnMultipleChance { get; set; } = 25;
    public Vector2 BallSpawnMultipleAmount { get; set; } = new(2, 4);
    public Vector2 BallSpawnMultipleDelayTime { get; set; } = new(0, 0.3f);
    public Vector2 BallSpawnInterval { get; set; } = new(0.8f, 1.2f);

    /// <summary>Its size at the end of a flight.</summary>
    public float BallFarScale { get; set; } = 0.65f;
    public float BallSpawnY { get; set; } = -7;
    /// <summary>
    /// Half of each bound also decides the drift in ColorPopBall: with these values a ball starting
    /// left of -1.75 drifts by 0 to 2, and one right of 1.75 by -2 to 0.
    /// </summary>
    public Vector2 BallSpawnX { get; set; } = new(-3.5f, 3.5f);
    public Vector2 BallSpawnZ { get; set; } = new(-2, 2);
    /// <summary>
    /// Added to the start height where the arc reaches 1: from -7, a height of 9 peaks at 2.
    /// </summary>
    public Vector2 BallMinMaxHeight { get; set; } = new(7, 11);

    /// <summary>How far it drifts to the side.</summary>
    public Vector2 BallMoveX { get; set; } = new(-2, 2);

    /// <summary>How many seconds it flies.</summary>
    public Vector2 BallSpeed { get; set; } = new(3, 4);

    /// <summary>The share of its height at each share of its time; a throw when nothing else is said.</summary>
    public Curve BallAnimateArc { get; set; } = new([new(0, 0, 4, 4), new(1, 0, -4, -4)]);
    public required Template BallPrefab { get; set; }
    public required Template SplatFXPrefab { get; set; }
    public required Template SplatSmallFXPrefab { get; set; }
    public required Template SuckFXPrefab { get; set; }
    public required Template SlashFXPrefab { get; set; }
    public required Template FeedbackPrefab { get; set; }

    /// <summary>
    /// One above the collector's front, so that a rising ball covers it.
    /// </summary>
    private int FirstBallLayer => CollectorRenderFront.Order + 1;

    public void DespawnBall(ColorPopBall ball) => _ballsSpawnPool.Despawn(ball.Node);
    public void DespawnFeedback(ColorPopFeedback feedback) => _feedbackSpawnPool.Despawn(feedback.Node);

    private ColorPopBall? SpawnBall()
    {
        if (!IsPlaying || _ballsSpawnPool.Spawn(BallPrefab)?.Find<ColorPopBall>() is not { } ball)
            return null;
        // Has to be set before Setup, which takes the node's position as the start of the flight.
        ball.Node.Position = new(Chance.Range(BallSpawnX.X, BallSpawnX.Y), BallSpawnY, Chance.Range(BallSpawnZ.X, BallSpawnZ.Y));
        var color = GetRandomColor();
        // This ball takes a container's colour without a draw of chance, provided the container
        // whose turn it is wants paint; otherwise it keeps the random one.
        var isVeryFirst = CurrentRound == 0 && _roundBallCount == 0;
        if (MathUtils.RandomChance(isVeryFirst ? 100 : BallColorFromContainerChance))
            color = TakeContainerColor() ?? color;
        ball.SetColor(color);
        ball.Setup(this, _ballSpawnLayer, _ballSpawnLayer - LayersBehind);
        _ballSpawnLayer += LayersPerBall;
        // With the collector's front at 10, balls get 11, 15 and so on up to 199; 203 would be too
        // high, so the next gets 11 again.
        if (_ballSpawnLayer > LastBallLayer)
            _ballSpawnLayer = FirstBallLayer;
        _roundBallCount++;
        return ball;
    }

    /// <summary>
    /// The colour is replaced only after a full spawn, so the ball still counts for the round and
    /// may use up a container's turn.
    /// </summary>
    private void SpawnBall(Color color) => SpawnBall()?.SetColor(color);

    /// <summary>The containers take turns, also when one has nothing to ask for.</summary>
    private Color? TakeContainerColor()
    {
        var container = _lastBallColorFromContainer == 0 ? _dialog?.LeftContainer : _dialog?.RightContainer;
        _lastBallColorFromContainer = 1 - _lastBallColorFromContainer;
        // A glass that slides, is done or is switched off gives null, and the caller keeps its
        // random colour.
        return container is { IsAnimating: false, IsAway: false, Node.IsActive: true } ? container.CurrentColor : null;
    }

    private void SpawnFeedback(Vector3 position, bool correct)
    {
        if (!IsPlaying || _dialog == null
            || _feedbackSpawnPool.Spawn(FeedbackPrefab)?.Find<ColorPopFeedback>() is not { } feedback)
            return;
        feedback.Node.SetParent(_dialog.Node, keepWorldPlace: false);
        // Both anchors go to the ball's share of the view, so a ball in the middle gives (0.5,
        // 0.5) and the sign sits there at any screen size.
        var place = EnvCamera.WorldToViewport(position).AsVector2();
        var box = feedback.RectRef.UseBox();
        (box.AnchorMin, box.AnchorMax, box.Place) = (place, place, Vector2.Zero);
        feedback.Setup(this, correct);
    }

    private void SpawnSplatFX(Color color, Vector3 position, bool small)
    {
        if (!IsPlaying
            || _splatFXSpawnPool.Spawn(small ? SplatSmallFXPrefab : SplatFXPrefab)?.Find<ColorPopBallSplatFX>() is not { } splat)
            return;
        splat.Node.Position = position;
        splat.SetColor(color);
        splat.Setup(_splatFXSpawnPool);
    }

    private void SpawnSuckFX(Color color, Vector3 from)
    {
        if (!IsPlaying || _suckFXSpawnPool.Spawn(SuckFXPrefab)?.Find<ColorPopSuckFX>() is not { } effect)
            return;
        effect.Node.Position = CollectorSuckFXPos.Position;
        // The effect stays at the collector and only turns towards where the paint comes from.
        effect.Node.LookAt(from);
        effect.SetColor(color);
        effect.Setup(_suckFXSpawnPool);
    }

    private void SpawnSlashFX(Vector3 start, Vector3 end)
    {
        if (!IsPlaying || _slashFXSpawnPool.Spawn(SlashFXPrefab)?.Find<SimpleEffect>() is not { } slash)
            return;
        slash.Node.Position = start with { Z = TrailZ };
        // Adding the difference to the new position keeps the direction of the stroke although its
        // depth was replaced. From (0, 0, 5) to (3, 0, 5) with TrailZ 1, it sits at (0, 0, 1) and
        // looks at (3, 0, 1).
        slash.Node.LookAt(slash.Node.Position + end - start);
        slash.Setup(_slashFXSpawnPool);
    }

    private void DestroyAllBalls()
    {
        _ballsSpawnPool.DestroyAll();
        // In round 0 this makes the next ball count as the very first again.
        _roundBallCount = 0;
    }

    private void DestroyAllFeedback() => _feedbackSpawnPool.DestroyAll();

    private void DestroyAllFX()
    {
        _splatFXSpawnPool.DestroyAll();
        _suckFXSpawnPool.DestroyAll();
        _slashFXSpawnPool.DestroyAll();
    }
}
