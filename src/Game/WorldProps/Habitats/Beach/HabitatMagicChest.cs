/*
 * Shuts a clam on a tap or on a thing put into it, and decides what comes out. Select runs
 * CloseChest, which is Snap and, 1.15 seconds later, OpenChest with a new pearl. EatObject goes
 * the same way for things of the spawn set, but for others it runs Snap alone and then
 * RejectObject. _ready is false while the figure moves; _hasTreasure is set by OpenChest and
 * cleared when the pearl is first picked up or a thing is spat out.
 */
namespace Pelmora.WorldProps.Habitats.Beach;

/// <summary>A clam that makes a pearl each time that it shuts. It eats what toys have made, and spits out all else.</summary>
public sealed class HabitatMagicChest : EnvObject, IHabitatMagicChest
{
    private const float ShutSeconds = 1.15f;

    /// <summary>
    /// In order of making: SwallowPearl looks only at the last, and OnTreasureMoved uses the list
    /// to tell this clam's pearls from others.
    /// </summary>
    private readonly List<HabitatTreasure> _instantiatedTreasures = [];
    private bool _ready = true;
    private bool _hasTreasure;

    /// <summary>Where a pearl appears.</summary>
    public required Node TreasureContainer { get; set; }
    public required SkeletonUtil Figure { get; set; }

    /// <summary>When more pearls lie about, the oldest goes.</summary>
    public int TreasureMax { get; set; } = 6;
    public required string Spawner { get; set; }
    public SoundId Sound { get; set; }

    private DragIntercept? Mouth => MyIntercepts.Count > 0 ? MyIntercepts[0] : null;

    public void Select()
    {
        Log.Warning("Selected!", isRoutine: true);
        if (_ready)
            CloseChest();
    }

    public void EatObject(EnvObject obj)
    {
        if (obj.BelongsToSpawnSet)
        {
            // A finger that slips taps the clam, too.
            if (_ready)
                CloseChest();
            // Removed even when the clam was already busy, but then no further pearl is made for
            // it.
            WhileInside(obj, 0.2f, obj.RemoveFromScene);
            return;
        }

        Snap();
        WhileInside(obj, 0.18f, () => obj.Container.IsSwitchedOn = false);
        WhileInside(obj, ShutSeconds, () => RejectObject(obj));
    }

    public void RejectObject(EnvObject obj)
    {
        if (!Initialized)
            return;

        (_hasTreasure, obj.Container.IsSwitchedOn) = (false, true);
        obj.ShadowManager?.FadeShadow(fadeIn: true, 0.5f);
        // Two draws give four landing places: 1.5 to either side with z -4, or 2.5 with z -2.
        var (isSteep, side) = (Chance.Value > 0.5f, Chance.Value > 0.5f ? 1 : -1);
        var target = Map.VerifyDestination(obj,
            Node.Position + (isSteep ? new Vector3(1.5f * side, 0, -4) : new(2.5f * side, 0, -2)), drop: true);

        var moving = obj.MoveTarget;
        var flight = obj.DropAnimation = obj.Tween.CreateSet("spitOut", () =>
        {
            obj.DropAnimation = null;
            obj.Settle();
            obj.LeaveIntercept();
        });
        flight.AddTrack(0).AddMoveTo(moving, target, 0.4f, EaseType.Linear);
        flight.AddTrack(1).AddArc(moving, 2, 0.4f, EaseType.EaseOutCubic, EaseType.EaseInQuart);
        flight.AddTrack(2).AddScaleTo(moving, obj.RestScale * new Vector3(1, 0.8f, 1), 0.25f, EaseType.EaseOutQuad);
        // The squashes take 0.45 seconds after the 0.25 of the scaling, so the track lasts 0.7 and
        // the thing wobbles on for 0.3 after its landing at 0.4.
        foreach (var (height, seconds) in ((float, float)[])[(1.2f, 0.15f), (0.7f, 0.15f), (1.1f, 0.1f), (1, 0.05f)])
            flight.AddTrack(2).AddSquash(obj, height, seconds);
        flight.AddTrack(3).AddStepFunction(_ => obj.ShadowManager?.UpdateShadow(loose: false), 0.4f, EaseType.Linear);
        flight.Play();
    }

    protected override void OnStart()
    {
        base.OnStart();
        TreasureContainer.IsSwitchedOn = false;
        Listen(SignalType.HabitatTreasureMoved, OnTreasureMoved);
    }

    /// <summary>Nothing happens to what quick hands have taken out again.</summary>
    private void WhileInside(EnvObject obj, float afterSeconds, Action action) => Tween.Wait(afterSeconds, () =>
    {
        // Compared at the end of the wait, not at its start; without an intercept Mouth is null,
        // and nothing runs.
        if (obj.Exists() && obj == Mouth?.Load)
            action();
    });

    private void Snap()
    {
        _ready = false;
        Figure.Reset();
        Figure.PlayAnimation("closed", loop: false, () => Figure.PlayAnimation("change", loop: false, () => _ready = true));
        this.PlayOwnSound(Sound);
        // Also under a thing that is only spat out again, or the next pearl would grow inside this one.
        Tween.Wait(0.15f, SwallowPearl);
    }

    private void CloseChest()
    {
        Snap();
        Tween.Wait(ShutSeconds, OpenChest);
    }

    private void SwallowPearl()
    {
        // A pearl that was picked up once is spared even when it is back in the mouth, since
        // IsInChest never turns true again.
        if (!_hasTreasure || _instantiatedTreasures is not [.., { IsDestroyed: false, IsInChest: true } pearl])
            return;

        _instantiatedTreasures.Remove(pearl);
        pearl.RemoveFromScene();
    }

    private void OpenChest()
    {
        _hasTreasure = true;
        if (Map?.SpawnObject(Spawner, "Pearl_Prefab", TreasureContainer.Position) is not HabitatTreasure pearl)
            return;

        _instantiatedTreasures.RemoveAll(old => old.IsDestroyed);
        _instantiatedTreasures.Add(pearl);
        pearl.Movable = true;
        pearl.Setintercepted(Mouth);

        var moving = pearl.MoveTarget;
        var bounce = pearl.DropAnimation = pearl.Tween.CreateSet("bounce");
        var hop = bounce.AddTrack(0);
        // Up 0.3, down 0.4, up 0.1: the moves cancel out, so the pearl ends at the height where it
        // began.
        hop.AddMoveBy(moving, new(0, 0.3f, 0), 0.08f, EaseType.EaseOutQuart);
        hop.AddMoveBy(moving, new(0, -0.4f, 0), 0.15f, EaseType.EaseInOutQuart);
        hop.AddMoveBy(moving, new(0, 0.1f, 0), 0.1f, EaseType.EaseInOutQuad);
        bounce.AddTrack(1).AddScaleTo(moving, pearl.RestScale * new Vector3(1, 1.3f, 1), 0.1f, EaseType.EaseOutQuad);
        bounce.AddTrack(1).AddSquash(pearl, 1, 0.1f);
        bounce.Play();
    }

    private void OnTreasureMoved(HabitatTreasure pearl)
    {
        Log.Message("TreasureRemoved");
        if (!pearl.IsInChest || !_instantiatedTreasures.Contains(pearl))
            return;

        _hasTreasure = false;
        // With a limit of 6, a first pick-up while 7 exist removes the oldest. Without a map the
        // comparison with null is false.
        if (Map?.GetSpawnCount(Spawner) > TreasureMax)
            Map.RemoveOldestSpawnObject(Spawner, destroy: true);
    }
}
