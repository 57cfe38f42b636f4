/*
 * Turns a tap on a dough ball, or letting it go over the zone named by DropZone, into a call of
 * Location.OnSelectDough. While one ball is dragged it claims Location.DraggedDough, and MayDrag
 * refuses a drag to other balls until the claim is given back. Setup stores the resting position
 * to which Reset later returns the ball.
 */
using Pelmora.Engine.Interface.Pointers;

namespace Pelmora.Activities.Arcade.Pizza;

/// <summary>A ball of dough, taken by a tap or by dropping it on the worktop.</summary>
public sealed class CosmicPizzaDough : CosmicPizzaModule
{
    private const string DropZone = "DoughInterestArea";

    /// <summary>
    /// True while this ball holds the claim, so that ending its drag or resetting it can't clear
    /// the claim of another ball.
    /// </summary>
    private bool _isOnlyOne;

    public required CosmicPizzaLocation Location { get; set; }
    public CosmicPizzaDoughs.Type Type { get; set; }

    protected override bool MayDrag =>
        base.MayDrag && !Location.IsTransitioning && (Location.DraggedDough == null || Location.DraggedDough == this);

    public void Setup() => OriginalPosition = Node.LocalPosition;

    public void Reset()
    {
        (Node.LocalPosition, Node.LocalScale, Node.LocalRotation) = (OriginalPosition, new(OriginalScale), Quaternion.Identity);
        Node.IsSwitchedOn = true;
        Shadow?.IsSwitchedOn = true;
        IsDragging = IsInZone = false;
        LetOthersMove();
    }

    protected override bool IsZone(Node area) => base.IsZone(area) && area.Name == DropZone;

    protected override void OnBeginDrag(PointerEvent pointer)
    {
        // MayDrag still holds after the claim, since it accepts this ball as the holder.
        if (MayDrag)
            (Location.DraggedDough, _isOnlyOne) = (this, true);
        base.OnBeginDrag(pointer);
    }

    protected override void OnEndDrag(PointerEvent pointer)
    {
        base.OnEndDrag(pointer);
        LetOthersMove();
    }

    protected override void OnLetGoInZone()
    {
        IsDragging = false;
        Location.OnSelectDough(this);
        Node.IsSwitchedOn = false;
    }

    protected override void OnClick(PointerEvent pointer) => Location.OnSelectDough(this);

    private void LetOthersMove()
    {
        if (_isOnlyOne)
            Location.DraggedDough = null;
        _isOnlyOne = false;
    }
}
