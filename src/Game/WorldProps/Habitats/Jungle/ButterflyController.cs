/*
 * Flies from one landing point to the next on orders from a ButterflyDirector, which must call
 * Initialize first, since a tap without a director does nothing. A tap goes to the director, which
 * picks the point and calls GoToLanding. The end of the flight calls Arrive and then the
 * director's callback.
 */
namespace Pelmora.WorldProps.Habitats.Jungle;

/// <summary>A butterfly that flutters to another flower when it is tapped.</summary>
public sealed class ButterflyController : Touchable
{
    private const int LeastOrder = 30;

    private ButterflyDirector? _director;
    private KivTween.Set? _flight;

    public required string Fly { get; set; }
    public required string Idle { get; set; }
    public required SkeletonUtil SpineFly { get; set; }

    /// <summary>It is in the air.</summary>
    public bool IsActive { get; private set; }

    /// <summary>The number of the landing point that is kept for it.</summary>
    public int Location { get; private set; }

    public void Initialize(ButterflyDirector director, int landing, Vector3 position)
    {
        (_director, Location, Node.Position) = (director, landing, position);
        Sort();
        Arrive();
    }

    public override void Activate(Vector2 position, Vector3 hitPoint, ActivateType type) => _director?.TapButterfly(this);

    /// <summary>One that is in the air turns round where it is.</summary>
    public void GoToLanding(int landing, Vector3 target, Action arriveAction)
    {
        // The previous flight ends first, so that two sets do not pull the same node.
        _flight?.ForceEnd();
        (Location, IsActive) = (landing, true);
        SpineFly.PlayAnimation(Fly, loop: true);
        var distance = Vector3.Distance(Node.Position, target);
        // At a distance of 10, time is 2 and loops is 1, so the flight lasts 3.5 seconds with one
        // down-and-up pair in the middle.
        var (time, loops) = (0.2f * distance, (int)(0.15f * distance));
        Log.Message($"Dist: {distance} - time: {time} - loops: {loops}");

        var flight = _flight = Tween.CreateSet("butterfly", () =>
        {
            Arrive();
            arriveAction();
        });
        flight.AddTrack(0).AddMoveTo(Node, target, time + 1.5f, EaseType.EaseInOutCubic);
        // The flutter heights cancel out (1.5 - 1 + 0.5 - 1 = 0, and each middle pair adds 0), so
        // the butterfly ends at the height of its target.
        Flutter(1.5f, 0.4f, EaseType.EaseOutQuad);
        Flutter(-1, 0.5f);
        Flutter(0.5f, 0.6f);
        for (var i = 0; i < 2 * loops; i++)
            Flutter(i % 2 == 0 ? -1 : 1, time * 0.7f / (2 * loops));
        Flutter(-1, time * 0.3f, EaseType.EaseInQuad);
        // Depth changes along the way, so the order is worked out again during the whole flight.
        flight.AddTrack(2).AddStepFunction(_ => Sort(), time + 1.5f, EaseType.Linear);
        flight.Play();

        void Flutter(float height, float seconds, EaseType ease = EaseType.EaseInOutQuad) =>
            flight.AddTrack(1).AddMoveToModifier(Node, new(0, height, 0), seconds, ease);
    }

    private void Arrive()
    {
        IsActive = false;
        SpineFly.PlayAnimation(Idle, loop: true, timeScale: 0.8f);
    }

    private void Sort()
    {
        // Beyond the back wall the last order stays. An order of 12 would be raised to 30.
        if (_director?.Sorter.Env is { } map && Node.Position.Z <= map.SpriteSortBackWall)
            SpineFly.SetDepth(Math.Max(LeastOrder, map.GetSpriteOrder(Node.Position)));
    }
}
