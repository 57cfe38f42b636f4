/*
 * Grows a fruit at each drop point, counts taps and lets the fruit fall once there have been
 * enough. Select counts and shakes; when the shake ends, its set calls CheckDrop, which hands over
 * to Drop. Drop clears _dropReady, and from then on Update counts the time until Refill grows new
 * fruit and, 0.55 seconds later, lets taps count again. _readyToDrop holds the fruit that still
 * hangs. The map does the spawning, so without an EnvironmentMap nothing grows or falls.
 */
namespace Pelmora.WorldProps.Habitats.Toys;

/// <summary>A tree whose fruit falls after a few taps, and grows again.</summary>
public sealed class HabitatTapToDrop : Touchable
{
    private readonly List<EnvObject> _readyToDrop = [];
    private int _taps;
    private bool _dropReady = true;
    private float _refillTicker;
    private KivTween.Set? _shakeAnim;

    public SkeletonUtil? Figure { get; set; }
    public string TapAnim { get; set; } = "";
    public string ContainerIdle { get; set; } = "";
    public float IdleSpeed { get; set; } = 1;

    /// <summary>What may grow. What moves of each lies below its root.</summary>
    public required IReadOnlyList<Template> Droppables { get; set; }
    public required IReadOnlyList<Node> DropPoints { get; set; }
    public int TapsToDrop { get; set; } = 3;

    /// <summary>In seconds after a drop.</summary>
    public float RefillTime { get; set; } = 5;

    /// <summary>How many may lie about for each point.</summary>
    public int MaxAtOnce { get; set; } = 2;
    public SoundId TapSound { get; set; }
    public SoundId FallSound { get; set; }
    public required string Spawner { get; set; }

    private EnvironmentMap? Habitat => Map as EnvironmentMap;

    public void Select()
    {
        // Taps on a tree that is bare or growing again still shake it, but do not count towards
        // the next drop.
        if (_dropReady)
            _taps++;
        ShakeFruit();
    }

    public void CheckDrop()
    {
        if (_dropReady && _taps >= TapsToDrop && Habitat is { } habitat)
            Drop(habitat);
    }

    protected override void OnStart()
    {
        base.OnStart();
        Refill();
    }

    protected override void Update()
    {
        if (!_dropReady && (_refillTicker += Clock.DeltaSeconds) >= RefillTime)
            Refill();
    }

    private static void Grow(EnvObject fruit)
    {
        var moving = fruit.MoveTarget;
        fruit.ShadowManager?.FadeShadow(fadeIn: false, 0.01f);
        (fruit.Container.LocalPosition, moving.LocalPosition) = (Vector3.Zero, Vector3.UnitY * 0.5f);

        var growing = fruit.Tween.CreateSet("refill");
        growing.AddTrack(0).AddScaleTo(moving, fruit.RestScale * 1.25f, 0.25f, EaseType.EaseOutQuad);
        growing.AddTrack(0).AddSquash(fruit, 1, 0.15f);
        // The steps sum to -0.7 + 0.3 - 0.1 = -0.5, which takes back the 0.5 by which the fruit
        // was raised above, so it comes to rest at its point.
        foreach (var (way, seconds) in ((float, float)[])[(-0.7f, 0.2f), (0.3f, 0.15f), (-0.1f, 0.1f)])
            growing.AddTrack(1).AddMoveBy(moving, new(0, way, 0), seconds, EaseType.EaseOutQuad);
        growing.Play();
    }

    private void Refill()
    {
        // Update goes on counting until _dropReady is set. Without this reset the ticker would
        // stay past RefillTime and fruit would be spawned again at every frame until then.
        _refillTicker = 0;
        foreach (var point in DropPoints)
        {
            // When a spawn fails after a drop, _dropReady stays false, so Update tries again once
            // the ticker has reached RefillTime anew.
            if (Habitat?.SpawnObject(Spawner, Chance.Pick(Droppables), Vector3.Zero, point) is not { } fruit)
                return;
            _readyToDrop.Add(fruit);
            Grow(fruit);
        }

        // The wait outlasts the growing, whose longest track takes 0.2 + 0.15 + 0.1 = 0.45
        // seconds, so taps begin to count when the fruit is at rest.
        Tween.Wait(0.55f, () => _dropReady = true);
    }

    private void ShakeFruit()
    {
        Managers.SoundManager.PlaySound(TapSound);
        Figure?.PlayAnimation(TapAnim, loop: false, () => Figure.PlayAnimation(ContainerIdle, loop: true, timeScale: IdleSpeed));
        _shakeAnim?.Kill();
        if (_readyToDrop.Count == 0)
            return;

        _shakeAnim = Tween.CreateSet("", CheckDrop);
        foreach (var (i, fruit) in _readyToDrop.Index())
        {
            var wobble = _shakeAnim.AddTrack(i);
            wobble.AddLocalMoveTo(fruit.MoveTarget, new(0, -0.15f, 0), 0.2f, EaseType.EaseOutQuad);
            foreach (var (height, seconds) in ((float, float)[])[(0.15f, 0.15f), (-0.1f, 0.1f), (0.1f, 0.05f)])
                wobble.AddLocalMoveTo(fruit.MoveTarget, new(0, height, 0), seconds, EaseType.EaseInOutQuad);
        }

        _shakeAnim.Play();
    }

    private void Drop(EnvironmentMap habitat)
    {
        (_dropReady, _taps) = (false, 0);
        foreach (var fruit in _readyToDrop)
            LetFall(fruit, habitat);
        _readyToDrop.Clear();

        // With 3 points and a MaxAtOnce of 2 the limit is 6. If nothing else removes fruit, the
        // third drop makes 9, and the 3 oldest go, one for each point.
        if (habitat.GetSpawnCount(Spawner) <= DropPoints.Count * MaxAtOnce)
            return;
        for (var i = 0; i < DropPoints.Count; i++)
            habitat.RemoveOldestSpawnObject(Spawner, destroy: true);
    }

    private void LetFall(EnvObject fruit, EnvironmentMap habitat)
    {
        var moving = fruit.MoveTarget;
        fruit.Container.SetParent(Node.Parent);
        (fruit.Movable, fruit.SpriteOrderManager) = (true, true);
        (moving.LocalAngles, fruit.Container.LocalAngles) = (new(0, 180, 0), Vector3.Zero);
        fruit.ShadowManager?.FadeShadow(fadeIn: true, 0.2f);

        // The fruit lands on the floor within 25 units below it, or at height 0 where the ray
        // finds none.
        var below = PhysicsWorld.Current.Ray(moving.Position, -Vector3.UnitY, 25, MapLayers.Floor)?.Point
            ?? moving.Position with { Y = 0 };
        var fall = fruit.DropAnimation = fruit.Tween.CreateSet("dropAnim");
        fall.AddTrack(0).AddMoveTo(moving, habitat.VerifyDestination(fruit, below, drop: true), 0.2f, EaseType.EaseInQuad);
        // The first stretch lasts as long as the fall, 0.2 seconds; the flattening to 0.75
        // therefore comes at the landing, and the last step returns to the resting scale.
        foreach (var (height, seconds) in ((float, float)[])[(1.25f, 0.2f), (0.75f, 0.15f), (1.1f, 0.1f), (1, 0.5f)])
            fall.AddTrack(1).AddScaleTo(moving, fruit.RestScale * new Vector3(1, height, 1), seconds, EaseType.EaseInQuad);
        fall.AddTrack(2).AddWait(0.1f);
        fall.AddTrack(2).AddStepFunction(_ => fruit.Settle(), 0.1f, EaseType.Linear);
        fall.Play();
        Managers.SoundManager.PlaySound(FallSound);
    }
}
