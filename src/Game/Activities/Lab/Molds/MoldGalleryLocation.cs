/*
 * Shows the rack of casts, lets a finger pull it up and down, and scrolls it to a cast that has
 * just been made. InitializeAsync waits for LoadMolds, which sets the casts, the rack's start and
 * the drag edges that the other methods build on. A drag runs from OnDragStart through
 * OnDragUpdate to OnDragEnd, which lets the rack glide out. Grabbing, gliding and scrolling share
 * one tween set and kill the earlier movement first, so that two don't pull at the rack together.
 */
namespace Pelmora.Activities.Lab.Molds;

/// <summary>
/// All that the child has cast, three on each shelf, the oldest at the bottom. The newest drops onto its place.
/// </summary>
public sealed partial class MoldGalleryLocation : ActivityLocation, IDragListener
{
    private const float Reach = 150;

    /// <summary>
    /// Height of the finger above the rack's origin when it was grabbed. Grabbed at 2 with the rack
    /// at -1 it is 3, so a finger at 4 asks for 1 and the rack doesn't jump.
    /// </summary>
    private float _grabOffset;
    private float _lastDelta;
    private ElasticEdges _dragEdges;
    private Vector3 _rackStart;
    private KivTween.Set? _animateRack;

    public float DragShelfEdgeElastic { get; set; } = 6;
    public float ShelfAnimateTime { get; set; } = 1;
    public EaseType ShelfAnimateEase { get; set; } = EaseType.EaseInOutQuad;

    /// <summary>How far the rack runs on, for each pixel of the finger's last movement.</summary>
    public float ShelfStopDragEase { get; set; } = 0.35f;
    public float NewMoldAnimateDistance { get; set; } = 5;
    public float NewMoldAnimateTime { get; set; } = 0.5f;
    public EaseType NewMoldAnimateEase { get; set; } = EaseType.EaseOutBack;
    public float NewMoldAnimateDelayTime { get; set; } = 1;

    public required Camera EnvCamera { get; set; }

    /// <summary>Moves the rack with all that is on it.</summary>
    public required BoxCollider ShelfCollider { get; set; }
    public required Template NewMoldFX { get; set; }
    public bool IsDragging { get; private set; }

    public override IReadOnlyList<string> SoundBundles => ["audio/lab"];

    private Node Rack => ShelfCollider.Node;

    public void OnDragStart(Vector2 position)
    {
        // Touching nothing gives null, which differs from the collider too. IsDragging then stays
        // false, and the other two drag methods ignore the movement.
        if (EnvCamera.CheckTouch(position, Layers.All, Reach)?.Collider != ShelfCollider)
            return;
        _animateRack?.Kill();
        (IsDragging, _lastDelta, _grabOffset) = (true, 0, WorldY(position) - Rack.Position.Y);
    }

    public void OnDragUpdate(Vector2 position, Vector2 delta)
    {
        if (!IsDragging)
            return;
        Rack.YPositionSet(_dragEdges.Hold(WorldY(position) - _grabOffset));
        _lastDelta = delta.Y;
    }

    public void OnDragEnd(Vector2 position)
    {
        if (!IsDragging)
            return;
        IsDragging = false;
        // From -5, a last movement of 10 pixels aims at -5 + 10 * 0.35 = -1.5. The clamp also
        // brings back a rack that was pulled past its edge.
        MoveRack(Math.Clamp(Rack.LocalPosition.Y + _lastDelta * ShelfStopDragEase, _dragEdges.Lower, _dragEdges.Upper));
    }

    public override void Terminate()
    {
        DestroyMolds();
        Managers.Inventory.UnloadType(InvType.Mold);
        Managers.Inventory.UnloadType(InvType.MoldModifier);
        base.Terminate();
    }

    protected override IEnumerator<Step> InitializeAsync()
    {
        Listen(Managers.InputManager.Drags, this);
        Listen(Managers.InputManager.Taps, OnTap);
        yield return Step.Through(LoadMolds());
        yield return Step.Through(LoadContent());
    }

    protected override void Enter()
    {
        CheckForNewMold();
        Entered();
        if (_molds.Count == 0)
            this.PlayOwnSound("MoldGallery_Empty");
    }

    /// <summary>The cast under the finger hops. A free place tells what could be there.</summary>
    private void OnTap(Vector2 position)
    {
        var place = EnvCamera.ScreenToWorld(new(position, Rack.Position.Z - EnvCamera.Node.Position.Z));
        // Find takes the first match, so where bounds overlap the older cast hops. A cast goes
        // before a free place.
        if (_molds.Find(cast => cast.Shape.IsVisible && cast.Shape.Bounds.Contains(place)) is { } touched)
            touched.Node.FindOrAdd<Hop>().Play();
        else if (IsOnFreePlace(place))
            this.PlayOwnSound("MoldGallery_Empty");
    }

    private void MoveRack(float height)
    {
        _animateRack?.Kill();
        _animateRack = Tween.LocalMoveTo(Rack, Rack.LocalPosition with { Y = height }, ShelfAnimateTime, ShelfAnimateEase);
    }

    private void AnimateToShelf(int index, bool animate)
    {
        _animateRack?.Kill();
        // One shelf less than asked for keeps the shelf below in sight; shelves 0 and 1 both leave
        // the rack at its start.
        var height = _rackStart.Y - ShelfYSpacing * Math.Max(index - 1, 0);
        if (animate)
            MoveRack(height);
        else
            Rack.YPositionLocalSet(height);
    }

    private void CheckForNewMold()
    {
        // MoldMakerLocation leaves the number here on its way out. It counts from 1, so 0 means
        // that there is nothing new.
        var wish = GetDestinationDataField(DestinationKey.CreatedCastIndex);
        var index = wish.Integer;
        if (index < 1)
            return;
        // It is new only once.
        wish.Integer = 0;
        Log.Message($"Created cast Index: {index}");
        // Cast 13 stands on shelf 12 / 3 = 4. The rack jumps to the height for shelf 3, 7.4 below
        // its start, and then glides to 11.1 below it.
        var shelf = (index - 1) / MoldsPerShelf;
        AnimateToShelf(Math.Max(shelf - 1, 0), animate: false);
        AnimateToShelf(shelf, animate: true);
        // The newest is taken from the end of the list and not by its number, so the trophies must
        // come in the order of saving.
        if (_molds is [.., var newest])
            DropOntoShelf(newest);
    }

    private void DropOntoShelf(MoldMakerMoldCast cast)
    {
        // Kept before the cast is lifted, for this is where the fall must end.
        var place = cast.Node.LocalPosition;
        cast.Offset.IsSwitchedOn = false;
        cast.ToggleShadow(false);
        cast.Node.LocalPosition = place + new Vector3(0, NewMoldAnimateDistance, 0);
        var arrival = Tween.CreateSet("AnimateNewMold");
        var fall = arrival.AddTrack(0);
        fall.AddWait(NewMoldAnimateDelayTime, () => cast.Offset.IsSwitchedOn = true);
        fall.AddLocalMoveTo(cast.Node, place, NewMoldAnimateTime, NewMoldAnimateEase,
            () => cast.ToggleShadow(cast.Shape.Picture != null));
        // This track runs beside the fall and waits just as long, so effect and sound come as the
        // cast appears after 1 second, not as it lands at 1.5.
        arrival.AddTrack(1).AddWait(NewMoldAnimateDelayTime, () =>
        {
            NewMoldFX.Spawn(cast.Node).Find<SimpleEffect>()?.Setup();
            Managers.SoundManager.PlaySound("MoldGallery_DropOnShelf");
        });
        arrival.Play();
    }

    /// <summary>
    /// The depth handed over is the distance from camera to rack along Z, so the result lies in the
    /// rack's plane and can be compared with its position.
    /// </summary>
    private float WorldY(Vector2 position) =>
        EnvCamera.ScreenToWorld(new(position, Rack.Position.Z - EnvCamera.Node.Position.Z)).Y;
}
