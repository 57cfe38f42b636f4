/*
 * Moves a rolling pin sideways after a finger and tells the pizza to spread. A drag may begin on
 * the pin or on the dough; both go through Take, then OnDrag sets a target in the world and Update
 * eases the pin towards it. Spreading comes from the trigger callbacks at the edge of the zone and
 * from counted drag events inside it. Setup connects the events, and SetActive decides whether
 * they have any effect.
 */
using Pelmora.Engine.Interface.Pointers;

namespace Pelmora.Activities.Arcade.Pizza;

/// <summary>The rolling pin: each time it comes onto the dough or leaves it, and now and then between, it flattens it.</summary>
public sealed class CosmicPizzaRollingPin : Component, ITriggerEnter, ITriggerExit
{
    private const string RollingZone = "RollingPinInterestArea";
    /// <summary>
    /// Counted in drag events, not in distance. With 20 events between entering and leaving, the
    /// dough is spread at the 8th and 16th, and once at each crossing.
    /// </summary>
    private const int MovesPerRoll = 8;

    // Up to this far from the middle it follows the finger, then less and less.
    private const float FreeReach = 10;
    private const float ExtraReach = 5;

    private bool _isActive;
    private bool _isDragging;
    private bool _isInZone;
    private int _spreadCount;
    private string _rollSoundId = "";
    /// <summary>
    /// Local to the parent, whereas _lerpToPosition is in the world.
    /// </summary>
    private Vector3 _originalPosition;
    private Vector3 _startDragOffset;
    private Vector3 _lerpToPosition;

    public CosmicPizzaUIItem Data { get; set; } = new();
    public required Camera Camera { get; set; }
    public required PointerEvents EventTrigger { get; set; }

    /// <summary>Many children rub the dough itself: their finger takes the pin along.</summary>
    public required PointerEvents Dough { get; set; }

    /// <summary>Where the dough lies.</summary>
    public required Node InterestArea { get; set; }
    public required CosmicPizza Pizza { get; set; }

    /// <summary>How much farther than the finger it moves.</summary>
    public float DragMultiplier { get; set; } = 2;

    public void Setup()
    {
        // Grabbed by itself, the pin keeps its distance to the finger and does not jump. From the
        // dough the offset is zero, so it heads for the finger's point.
        Listen<Action<PointerEvent>>(EventTrigger.BeginDrag, pointer => Take(UnderFinger(pointer) - Node.Position));
        Listen<Action<PointerEvent>>(Dough.BeginDrag, _ => Take(Vector3.Zero));
        foreach (var events in new[] { EventTrigger, Dough })
        {
            Listen<Action<PointerEvent>>(events.Drag, OnDrag);
            Listen<Action<PointerEvent>>(events.EndDrag, OnEndDrag);
        }

        (_originalPosition, _lerpToPosition) = (Node.LocalPosition, Node.Position);
    }

    public void Reset()
    {
        Node.LocalPosition = _originalPosition;
        // Read after the move above, so that a drag still under way does not pull the pin back to
        // its old target.
        _lerpToPosition = Node.Position;
    }

    public void SetActive(bool isActive)
    {
        _isActive = isActive;
        InterestArea.IsSwitchedOn = isActive;
        if (isActive)
            return;
        // Switching off also ends a drag in progress, without waiting for the finger to lift.
        _isDragging = _isInZone = false;
        StopRollSound();
    }

    public void OnTriggerEnter(Collider other)
    {
        if (_isDragging && IsRollingZone(other))
            Cross(into: true);
    }

    public void OnTriggerExit(Collider other)
    {
        if (_isActive && IsRollingZone(other))
            Cross(into: false);
    }

    protected override void Update()
    {
        if (!_isActive || !_isDragging || Node.Parent is not { } carrier)
            return;
        // Dropping the local Y keeps the pin on one line of its carrier, however far up or down
        // the finger goes.
        var target = carrier.ToLocal(_lerpToPosition) with { Y = 0 };
        Node.LocalPosition = Vector3.Lerp(Node.LocalPosition, target, KitchenView.Approach);
    }

    protected override void OnDisabled() => StopRollSound();

    private static bool IsRollingZone(Collider other) => other.Node is { Tag: KitchenView.InterestArea, Name: RollingZone };

    private void Cross(bool into)
    {
        Pizza.Spread();
        (_spreadCount, _isInZone) = (0, into);
    }

    private void Take(Vector3 offset)
    {
        // A second drag that begins while one is running is ignored, so it cannot change the
        // offset midway.
        if (!_isActive || _isDragging)
            return;
        _isDragging = true;
        StopRollSound();
        _rollSoundId = this.PlayOwnSound("CosmicPizza_Dough_Ball_Roll");
        (_startDragOffset, _lerpToPosition) = (offset, Node.Position);
    }

    private void OnDrag(PointerEvent pointer)
    {
        if (!_isActive || !_isDragging)
            return;
        // The count only goes up inside the zone, and Cross sets it back to 0 at each edge.
        if (_isInZone && ++_spreadCount % MovesPerRoll == 0)
            Pizza.Spread();
        var way = UnderFinger(pointer) - _startDragOffset;
        var distance = MathF.Abs(way.X);
        // Measured from X = 0 in the world. A distance of 20 gives 10 + 5 * 10 / 20 = 12.5, and 50
        // gives 14; it nears 15 but never reaches it.
        if (distance > FreeReach)
            way.X = MathF.Sign(way.X) * (FreeReach + ExtraReach * (distance - FreeReach) / distance);
        _lerpToPosition = way with { Z = Node.Position.Z };
    }

    private void OnEndDrag(PointerEvent pointer)
    {
        if (!_isDragging)
            return;
        StopRollSound();
        _isDragging = false;
    }

    /// <summary>
    /// Only the screen's X is multiplied: at the default of 2, a finger that moves 30 sideways
    /// counts as 60.
    /// </summary>
    private Vector3 UnderFinger(PointerEvent pointer) =>
        Camera.PointAt(pointer.Position * new Vector2(DragMultiplier, 1), Node.Position.Z);

    private void StopRollSound() => Managers.SoundManager.StopSound(_rollSoundId);
}
