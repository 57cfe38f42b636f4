namespace Pelmora.Activities.Arcade.Jigsaw;

public enum PuzzlePieceState
{
    /// <summary>In its tray or on the way there, and free to be picked up.</summary>
    Dropped,
    Dragged,
    Placed,
}

/// <summary>A piece of a jigsaw. It holds the whole picture, of which its mask lets its own part show.</summary>
public sealed class PuzzlePiece : Component
{
    private const int PlacedOrder = 10;

    private PuzzleLocation _location = null!;

    public required Sprite Image { get; set; }

    /// <summary>Its bare form, which is hidden in play.</summary>
    public required Sprite Shape { get; set; }
    public required Sprite Shading { get; set; }
    public required Sprite Shadow { get; set; }
    public required PuzzleSlot Slot { get; set; }

    /// <summary>Off until the piece is laid out: before that it has no tray to go back to.</summary>
    public required FlatPolygon ColliderRef { get; set; }
    public int Index { get; set; }
    public PuzzlePieceState State { get; private set; }

    /// <summary>Its place in a tray, in the world.</summary>
    public Vector3 DroppedPos { get; set; }

    public void Setup(PuzzleLocation location)
    {
        _location = location;
        OnDropped(animate: true, playSFX: false);
    }

    public void OnDragged()
    {
        Become(PuzzlePieceState.Dragged, PlacedOrder + 2);
        Node.LocalScale = new(_location.PuzzlePieceDragScale);
        Managers.SoundManager.PlaySound("General_ObjectPickUp");
    }

    /// <param name="playSFX">leaves room for a sound at the end of the flight, which is silent all the same</param>
    public void OnDropped(bool animate, bool playSFX = true)
    {
        Become(PuzzlePieceState.Dropped, PlacedOrder + 1);
        if (!animate)
        {
            (Node.Position, Node.LocalScale) = (DroppedPos, new(_location.PuzzlePieceDropScale));
            return;
        }

        var (seconds, ease) = (_location.PuzzlePieceDroppedAnimateTime, _location.PuzzlePieceDroppedAnimateEase);
        var flight = Tween.CreateSet("AnimatePiece");
        flight.AddTrack(0).AddMoveTo(Node, DroppedPos, seconds, ease);
        var shrinking = flight.AddTrack(1);
        shrinking.AddScaleTo(Node, _location.PuzzlePieceDropScale, seconds, ease);
        if (playSFX)
            shrinking.AddWait(0);
        flight.Play();
    }

    public void OnPlaced()
    {
        Become(PuzzlePieceState.Placed, PlacedOrder);
        Node.LocalScale = Vector3.One;
        Managers.SoundManager.PlaySound("General_ObjectDrop");
    }

    public void ToggleShadow(bool show) => Shadow.Enabled = show;

    public void StopAnimating() => Tween.KillAll();

    protected override void OnCreated() =>
        (Slot.ColliderRef.Center, Slot.ColliderRef.Points) = (ColliderRef.Center, ColliderRef.Points);

    private void Become(PuzzlePieceState state, int order)
    {
        State = state;
        StopAnimating();
        ColliderRef.Enabled = state == PuzzlePieceState.Dropped;
        ToggleShadow(state != PuzzlePieceState.Placed);
        Node.Get<SortingGroup>().Order = order;
    }
}
