namespace Pelmora.Drawing.Stickers;

// What fingers do to the sticker in hand.
public sealed partial class StickerSurface
{
    private const float SmallestByHandle = 80;

    private KivTween.Set? _handleAnim;
    private StickerGrip _grip;

    /// <summary>A finger may take any sticker in hand, and not only turn to the newest.</summary>
    public bool KeepStickersSelectable { get; set; } = true;

    /// <summary>Whether a finger that comes down there takes a sticker, or lets go of the one in hand.</summary>
    public bool Answers(Vector2 position) => _currentSticker != null || FindAt(position) != null;

    public void OnDown(Vector2 position)
    {
        if (!_active)
            return;
        var touched = KeepStickersSelectable ? FindAt(position) : null;
        if (SurfaceState == State.Active && _currentSticker is { } current)
        {
            var point = PointOn(current.Node, position);
            // What hangs over the edge of the page can be pulled back by that.
            var isOnPage = IsOn(StickersContainer, position) || (touched != null && IsOn(touched.StickerImage.Node, position));
            // The ring reaches far beyond what is seen of it, and other stickers may lie there.
            if (IsOnHandle(current, position) || (isOnPage && touched == null && current.IsPointInHandle(point)))
            {
                StartTransform(point, State.Scaling);
                return;
            }

            if (!isOnPage)
            {
                LetGo();
                return;
            }

            if (current.IsPointInCore(point))
                touched = current;
        }

        if (touched != null)
            Grab(touched, position);
        else if (KeepStickersSelectable)
            LetGo();
    }

    public void OnDragUpdate(Vector2 position, Vector2 delta)
    {
        if (!_active || _currentSticker is not { } sticker)
            return;
        if (SurfaceState == State.Moving)
        {
            sticker.Node.Box!.Place = PointOn(StickersContainer, position) - _grip.Point;
        }
        else if (SurfaceState == State.Scaling)
        {
            var point = PointOn(sticker.Node, position);
            sticker.SetScale(StickerGrip.Limit(_grip.SizeAt(point), SmallestByHandle, sticker.LargestSide).Y);
            Turn(sticker, _grip.TurnTo(point));
        }
    }

    public void OnUp(Vector2 position)
    {
        if (!_active)
            return;
        if (_currentSticker is not { } sticker)
        {
            SurfaceState = State.Rest;
            return;
        }

        if (SurfaceState == State.Scaling)
            SnapHandles(sticker);

        var wasChanged = SurfaceState is State.Moving or State.Scaling;
        SurfaceState = State.Active;
        if (wasChanged)
            Signal.Send(SignalType.TransformStickerEnd, sticker);
    }

    public void OnPinchStart(Vector2 first, Vector2 second)
    {
        if (_currentSticker == null)
            return;
        StartTransform(second - first, State.Pinching);
        Log.Message($"Sticker Start Angle is: {_grip.Degrees}");
        Log.Warning($"PinchStart on Stickers - PinchAngle: {new StickerGrip(Vector2.UnitY, default, 0).TurnTo(second - first)}",
            isRoutine: true);
    }

    public void OnPinchUpdate(Vector2 first, Vector2 second)
    {
        if (SurfaceState != State.Pinching || _currentSticker is not { } sticker)
            return;
        var pinch = second - first;
        sticker.SetScale(StickerGrip.Limit(_grip.SizeBetween(pinch)).Y);
        Turn(sticker, _grip.TurnTo(pinch));
    }

    public void OnPinchEnd(Vector2 first, Vector2 second)
    {
        if (SurfaceState != State.Pinching || _currentSticker is not { } sticker)
            return;
        Log.Warning("PinchEnd on Stickers", isRoutine: true);
        SurfaceState = State.Active;
        Manager.RecordStickerChange(sticker);
        SnapHandles(sticker);
    }

    public void OnUpdate(Vector2 position) { }
    public void OnDragStart(Vector2 position) { }
    public void OnDragEnd(Vector2 position) { }

    /// <summary>The highest sticker there.</summary>
    private Sticker? FindAt(Vector2 screen) => StickersContainer.Children.Select(child => child.Find<Sticker>())
        .LastOrDefault(sticker => sticker != null && sticker.IsPointInCore(PointOn(sticker.Node, screen)));

    private bool IsOn(Node node, Vector2 screen) => node.UseBox().Rect.Contains(PointOn(node, screen));
    private bool IsOnHandle(Sticker sticker, Vector2 screen) => sticker.Handles.Exists(handle => IsOn(handle, screen));

    private void Grab(Sticker sticker, Vector2 screen)
    {
        if (sticker != _currentSticker)
            LetGo();
        DeselectSticker();
        SelectSticker(sticker);
        StartTransform(PointOn(sticker.Node, screen), State.Moving);
    }

    /// <summary>What happens to the sticker from now on can be undone by itself.</summary>
    private void LetGo()
    {
        DeselectSticker();
        DrawSticker();
    }

    private void StartTransform(Vector2 point, State state)
    {
        Signal.Send(SignalType.TransformStickerStart, _currentSticker!);
        _grip = new(point, _currentSticker!.Node.Box!.Size, _currentSticker.StickerRot.LocalAngles.Z);
        SurfaceState = state;
        Managers.InputManager.Hold(untilPinch: true);
    }

    private void Turn(Sticker sticker, float degrees)
    {
        sticker.StickerRot.LocalAngles = new(0, 0, _grip.Degrees + degrees);
        // A frame stays upright, and so do the handles at its corners.
        sticker.HandleContainer.LocalAngles = new(0, 0, (sticker.Ring.Enabled ? degrees : 0) - 45);
    }

    /// <summary>The ring goes the short way back to where it stands upright, and looks as before.</summary>
    private void SnapHandles(Sticker sticker)
    {
        _handleAnim?.Kill();
        var ring = sticker.HandleContainer;
        var beyond = (ring.WorldAngles.Z + 45) % 90;
        var step = beyond < 45 ? -beyond : 90 - beyond;
        _handleAnim = Tween.RotateTo(
            ring, ring.LocalAngles + new Vector3(0, 0, step), 0.12f, EaseType.EaseOutCubic,
            () => ring.WorldAngles = new(0, 0, -45), tag: "Anim");
    }
}
