/*
 * Drops scoops and toppings from above the camera and adds pieces of backdrop as the tower climbs.
 * StartGame runs PlayLoop, which counts down two separate timers and calls SpawnScoop and
 * SpawnTopping; these take an object from a pool, place it with Release and hand it that pool in
 * Setup. The waits and the gravity of the scoops come from the values that IncreaseDifficulty
 * sets. SpawnBackground runs twice at the start and later from ClimbTo.
 */
namespace Pelmora.Activities.Arcade.IceCream;

// What falls from the sky, and the sky itself.
public sealed partial class IceCreamLocation
{
    private const int ScoopsNearTheCone = 5;

    private readonly SpawnPool _scoopPool = new();
    private readonly SpawnPool _toppingPool = new();
    private readonly List<Node> _segments = [];
    /// <summary>
    /// Counts the scoops dropped in this round, caught or not, but no toppings. It widens the aim
    /// of the first scoops and sets the drawing order, so StartGame puts it back to 0.
    /// </summary>
    private int _spawnCount;
    private int _lastFlavor = -1;
    private int _lastTopping = -1;
    private int _nextSegment;
    private float _nextSegmentY;

    public float StartSpawnDelay { get; set; } = 1;

    /// <summary>Things appear this far above the camera, and go twice as far below it.</summary>
    public float SpawnScoopYPos { get; set; } = 14;
    public float SpawnScoopXPadding { get; set; } = 1;
    public required Template ScoopPrefab { get; set; }
    public required List<Picture> Flavors { get; set; }

    /// <summary>In the order of the <see cref="Flavors"/>.</summary>
    [OneForEach(nameof(Flavors))] public required List<Color> FlavorColors { get; set; }
    public required List<Template> Toppings { get; set; }

    /// <summary>From the street upwards; the last repeats for ever.</summary>
    public required List<Template> Backgrounds { get; set; }
    public float BGSegmentHeight { get; set; } = 16.5f;
    public float BGStartYPos { get; set; } = -8;

    public bool EditorPauseSpawning { get; set; }
    public bool EditorStartBG { get; set; }
    public int EditorStartBGIndex { get; set; }
    public bool EditorUseTestTopping { get; set; }
    public Template? EditorTestTopping { get; set; }

    /// <summary>
    /// With the camera at height 10 and SpawnScoopYPos 14, this holds for anything lower than -18.
    /// </summary>
    public bool IsFarBelow(Node node) => node.Position.Y < CameraPosition.Y - 2 * SpawnScoopYPos;

    /// <param name="sortOrder">below 0 the effect keeps its own</param>
    public SimpleEffect? SpawnEffect(Template? template, Vector3 position, Quaternion rotation, int sortOrder)
    {
        if (SpawnEffect(template, position) is not { } effect)
            return null;
        effect.Node.Rotation = rotation;
        if (sortOrder >= 0)
            effect.SetSpriteOrder(sortOrder);
        return effect;
    }

    public void DespawnScoop(IceCreamScoop scoop)
    {
        // A caught scoop hangs under the cone, so it goes back under GameGrp first and no longer
        // moves with the cone.
        scoop.Node.SetParent(GameGrp);
        scoop.Despawn();
    }

    /// <summary>Any index but the last one, when there is another.</summary>
    private static int DrawAnother(int count, int last) =>
        last < 0 ? Chance.Range(0, count) : (last + Chance.Range(1, count)) % count;

    private IEnumerator<Step> PlayLoop()
    {
        // Nothing falls and nothing is said behind the loading screen.
        yield return Step.Until(() => IsActive);
        Hints.Start(IceCreamOnboardingStep.Drag, delaySeconds: 1, ShowOnboardingStep);
        yield return Step.Seconds(StartSpawnDelay);
        // The scoop timer starts at 0, so the first scoop falls in the next frame, while the first
        // topping has a full wait before it.
        var (untilTopping, untilScoop) = (Chance.Range(ToppingsSpawnRate.X, ToppingsSpawnRate.Y), 0f);
        while (IsPlaying)
        {
            yield return Step.NextFrame;
            // Skipping here also halts both timers, so nothing has piled up when the pause ends.
            if (IsDevelopment && EditorPauseSpawning)
                continue;
            if ((untilTopping -= Clock.DeltaSeconds) <= 0)
            {
                // Drawn anew from the current range, so a change in difficulty takes effect with
                // the next wait, not in the one under way.
                untilTopping = Chance.Range(ToppingsSpawnRate.X, ToppingsSpawnRate.Y);
                SpawnTopping();
            }

            if ((untilScoop -= Clock.DeltaSeconds) <= 0)
            {
                untilScoop = Chance.Range(ScoopSpawnRate.X, ScoopSpawnRate.Y);
                SpawnScoop();
            }
        }
    }

    private Vector3 GetRandomSpawnPos(bool nearCone, bool awayFromInput)
    {
        var (start, end) = (ScreenLeftEdge.Position.X + SpawnScoopXPadding, ScreenRightEdge.Position.X - SpawnScoopXPadding);
        // A topping falls in the half of the screen that the cone was not last dragged to: with
        // the last drag at X = 3, it lands between the left edge and the middle. The first scoops
        // fall near the cone, with a spread that grows with the count: none for the first, at most
        // 4 units for the fifth, and within the padded edges.
        var x = awayFromInput ? Chance.Range(0, _lastDragPosition.X > 0 ? start : end)
            : nearCone ? Math.Max(start, Math.Min(end, Cone.Node.Position.X + Chance.Range(-_spawnCount, _spawnCount)))
            : Chance.Range(start, end);
        return new(x, CameraPosition.Y + SpawnScoopYPos, 0);
    }

    private void SpawnScoop()
    {
        if (_scoopPool.Spawn(ScoopPrefab)?.Find<IceCreamScoop>() is not { } scoop)
            return;
        Release(scoop.Node, GetRandomSpawnPos(nearCone: _spawnCount < ScoopsNearTheCone, awayFromInput: false));
        // One index picks both picture and colour, so the two lists must match. The order grows by
        // 3 a scoop (10, 13, 16), which draws later ones in front and leaves room for the landing
        // effect, at one less than its scoop.
        _lastFlavor = DrawAnother(Flavors.Count, _lastFlavor);
        (scoop.Scoop.Picture, scoop.FlavorColor, scoop.Scoop.Order) =
            (Flavors[_lastFlavor], FlavorColors[_lastFlavor], _spawnCount * 3 + 10);
        scoop.Setup(this, _scoopPool);
        scoop.Body.GravityScale = ScoopGravityFallScale;
        _spawnCount++;
    }

    private void SpawnTopping()
    {
        _lastTopping = DrawAnother(Toppings.Count, _lastTopping);
        var template = IsDevelopment && EditorUseTestTopping ? EditorTestTopping : Toppings[_lastTopping];
        if (template == null || _toppingPool.Spawn(template)?.Find<IceCreamTopping>() is not { } topping)
            return;
        Release(topping.Node, GetRandomSpawnPos(nearCone: false, awayFromInput: true));
        // Stays in front of the scoops dropped so far: after five of them the newest has order 22
        // and a topping gets 30.
        topping.SetSortOrder(_spawnCount * 4 + 10);
        topping.Setup(this, _toppingPool);
    }

    private void Release(Node thing, Vector3 from)
    {
        // The parent comes first, because the local scale set next is relative to it.
        thing.SetParent(GameGrp);
        (thing.LocalScale, thing.Rotation, thing.Position) = (Vector3.One, Quaternion.Identity, from);
    }

    private void DestroyScoopsAndToppings()
    {
        // The stack lets go of its scoops before the pools destroy them.
        Stack.Clear();
        _toppingPool.DestroyAll();
        _scoopPool.DestroyAll();
    }

    private void StartBackgrounds()
    {
        // GroundCamera must have run before this. With _cameraTarget still high from the last
        // round, SpawnBackground would destroy the new lowest pieces at once.
        DestroyBackgrounds();
        (_nextSegment, _nextSegmentY) = (IsDevelopment && EditorStartBG ? EditorStartBGIndex : 0, BGStartYPos);
        SpawnBackground();
        SpawnBackground();
    }

    private void SpawnBackground()
    {
        var segment = Backgrounds[Math.Min(_nextSegment++, Backgrounds.Count - 1)].Spawn();
        segment.SetParent(GameGrp);
        // With the usual numbers the first two pieces lie at -8 and 8.5, and the next is due at
        // 25, which ClimbTo asks for once the camera target passes 8.5.
        segment.Position = new(0, _nextSegmentY, 0);
        _segments.Add(segment);
        _nextSegmentY += BGSegmentHeight;
        // Measured from where the camera is going, not where it is. The piece at -8 goes when one
        // is added with the target above 58.
        while (_segments is [var lowest, ..] && lowest.Position.Y < _cameraTarget.Y - 4 * BGSegmentHeight)
        {
            lowest.Destroy();
            _segments.RemoveAt(0);
        }
    }

    private void DestroyBackgrounds()
    {
        _segments.ForEach(segment => segment.Destroy());
        _segments.Clear();
    }
}
