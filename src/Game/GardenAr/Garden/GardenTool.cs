using Pelmora.Engine.Interface.Pointers;

namespace Pelmora.GardenAr.Garden;

/// <summary>Something that hangs in its place, and follows the finger that pulls it over the plant.</summary>
public abstract class GardenTool : Component, ITriggerEnter, ITriggerExit
{
    private const string InterestArea = "InterestArea";
    private const float FollowSpeed = 10;

    private Vector3 _startDragOffset;
    private Vector3 _lerpToPosition;

    public required Camera Camera { get; set; }

    /// <summary>Hears of the drags.</summary>
    public PointerEvents? EventTrigger { get; set; }

    protected bool IsDragging { get; set; }

    /// <summary>It is over the plant.</summary>
    protected bool IsInZone { get; private set; }

    public virtual void OnTriggerEnter(Collider other) => IsInZone |= other.Node.Tag == InterestArea;
    public virtual void OnTriggerExit(Collider other) => IsInZone &= other.Node.Tag != InterestArea;

    // A tool that is switched off is not told that it has left the plant.
    protected override void OnDisabled() => IsInZone = false;

    protected void Grab(PointerEvent pointer)
    {
        _startDragOffset = PlaceOf(pointer) - Node.Position;
        _lerpToPosition = Node.Position;
    }

    protected void Pull(PointerEvent pointer)
    {
        var place = PlaceOf(pointer) - _startDragOffset;
        _lerpToPosition = new(place.X, place.Y, Node.Position.Z);
    }

    protected void StayHere() => _lerpToPosition = Node.Position;

    /// <summary>Goes after the finger. Below its place it gets slower and slower, so that it never hides the plant.</summary>
    /// <param name="reach">how far down the finger counts</param>
    /// <param name="deepest">how far down it goes for that</param>
    protected void Follow(float reach, float deepest)
    {
        var target = Node.Parent!.ToLocal(_lerpToPosition);
        if (target.Y < 0)
            target.Y = -Easing.Ease(EaseType.EaseOutCubic, 0, deepest, MathF.Min(-target.Y / reach, 1));
        Node.LocalPosition = Vector3.Lerp(Node.LocalPosition, target, Math.Clamp(Clock.DeltaSeconds * FollowSpeed, 0, 1));
    }

    private Vector3 PlaceOf(PointerEvent pointer) =>
        Camera.ScreenToWorld(new(pointer.Position, Camera.WorldToScreen(Node.Position).Z));
}
