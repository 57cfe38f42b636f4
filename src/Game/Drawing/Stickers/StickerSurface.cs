namespace Pelmora.Drawing.Stickers;

/// <summary>
/// The stickers on a drawing canvas. The one in hand is moved by its middle, turned and sized by the ring around it or with
/// two fingers.
/// </summary>
public sealed class StickerSurface : BaseSurface, ISurfaceInputHandler
{
    private const float SmallestByHandle = 80;
    private const float LargestByHandle = 800;

    /// <summary>Where a tapped sticker may go, from the best place on, in heights of the screen. The drawer covers what is below.</summary>
    private static readonly Vector2[] _placesToTry =
    [
        new(0, 0), new(0.24f, 0), new(-0.24f, 0), new(0, -0.24f), new(0.24f, -0.24f), new(-0.24f, -0.24f),
        new(0.48f, 0), new(-0.48f, 0), new(0.48f, -0.24f), new(-0.48f, -0.24f),
    ];

    private readonly List<Sticker> _stickers = [];

    /// <summary>Stickers of a drawing that the game does not have now; they are saved again as they were.</summary>
    private readonly List<StickerInstance> _missingStickers = [];
    private StickerItem? _selectedSticker;
    private Sticker? _currentSticker;
    private Sticker? _toDraw;
    private KivTween.Set? _handleAnim;
    private bool _active;
    private StickerGrip _grip;

    /// <summary>What a touch is doing to the sticker in hand.</summary>
    public enum State
    {
        Rest,
        Active,
        Moving,
        Scaling,
        Pinching,
    }

    /// <summary>A finger may take any sticker in hand, and not only turn to the newest.</summary>
    public bool KeepStickersSelectable { get; set; } = true;
    public required Template StickerTemplate { get; set; }

    /// <summary>Holds the stickers; a touch beside it lets go of the one in hand.</summary>
    public Node StickersContainer { get => field ?? Node; set; }

    /// <summary>The width of a new sticker.</summary>
    public float StickerStartSize { get; set; } = 300;

    /// <summary>Shows a picture behind the stickers.</summary>
    public Image? PageImage { get; set; }

    public State SurfaceState { get; private set; }
    public bool HasStickers => _stickers.Count > 0;

    public override void Initialize(SurfaceManager manager)
    {
        base.Initialize(manager);
        Listen(SignalType.SelectSticker, HandleSelectSticker);
        Listen(SignalType.RemoveActiveSticker, HandleRemoveSticker);
    }

    public override void SurfaceSetup()
    {
        base.SurfaceSetup();
        SurfaceInputHandler = this;
    }

    public override void Terminate()
    {
        base.Terminate();
        Deactivate();
    }

    public override void Activate()
    {
        if (!_active)
            Log.Message("Activating Sticker Surface. ");
        _active = true;
    }

    public override void Deactivate()
    {
        if (!_active)
            return;
        Log.Message("Deactivating Sticker Surface.");
        DeselectSticker();
        _active = false;
    }

    /// <summary>Places a sticker that was tapped in the drawer, or dropped from it at a place of the screen.</summary>
    public void HandleSelectSticker(StickerItem item, Vector2 screen)
    {
        Log.Message($"STICKER SURFACE: --- Sticker {(item.DragOut ? "Drop" : "Auto Place")}: {item.Name}");
        _selectedSticker = item;
        DeselectSticker();
        if (item.DragOut)
            AddSticker(screen, new(item.DragOffset.X, item.DragOffset.Y));
        else
            AddSticker(FindRoom(), default);
    }

    /// <param name="offset">where the finger holds the sticker, in shares of its size</param>
    public Sticker? AddSticker(Vector2 screen, Vector2 offset)
    {
        if (_selectedSticker == null)
        {
            Log.Message("No sticker is currently selected.");
            return null;
        }

        var place = PointOn(StickersContainer, screen) - offset * StickerStartSize;
        var sticker = MakeSticker(_selectedSticker, GenerateStickerGuid(), StickerStartSize);
        sticker.Node.Box!.Place = place;
        Log.Message($"Placed Sticker At: {place}");
        TakeInHand(sticker);
        Signal.Send(SignalType.PlacedSticker, sticker);
        return sticker;
    }

    /// <summary>Puts a sticker back as it was.</summary>
    /// <param name="own">for one that the child has made itself, and that is in no drawer</param>
    public void CreateStickerInPlace(StickerInstance placed, StickerItem? own = null)
    {
        var kind = Managers.LocationManager.CurrentLocationName == "CreateAPage" ? InvType.LineArt : InvType.Sticker;
        if ((Managers.Inventory.GetItem<StickerItem>(kind, placed.StickerItemId) ?? own) is not { } item)
        {
            _missingStickers.Add(placed);
            return;
        }

        var sticker = MakeSticker(item, placed.StickerGuid, placed.Scale.X);
        sticker.StickerControls.IsSwitchedOn = false;
        SetStickerTransform(sticker, placed.Pos, placed.EulerAngles, placed.Scale);
        SetStickerOrderIndex(sticker, placed.OrderIndex);
    }

    public StickerInstance Describe(Sticker sticker)
    {
        var (place, angles, size) = GetStickerTransform(sticker);
        return new()
        {
            StickerItemId = sticker.StickerItem.Id,
            StickerGuid = sticker.StickerGuid,
            Pos = place,
            EulerAngles = angles,
            Scale = size,
            OrderIndex = GetStickerOrderIndex(sticker),
        };
    }

    public (Vector2 Place, Vector3 Angles, Vector2 Size) GetStickerTransform(Sticker sticker) =>
        (sticker.Node.Box!.Place, sticker.StickerRot.LocalAngles, sticker.Node.Box.Size);

    public void SetStickerTransform(Sticker sticker, Vector2 place, Vector3 angles, Vector2 size)
    {
        sticker.Node.Box!.Place = place;
        sticker.StickerRot.LocalAngles = angles;
        sticker.SetScale(size.Y);
    }

    /// <summary>The higher one lies on top.</summary>
    public int GetStickerOrderIndex(Sticker sticker) => sticker.Node.SiblingIndex;
    public void SetStickerOrderIndex(Sticker sticker, int index) => sticker.Node.SiblingIndex = index;

    public static string GenerateStickerGuid() => Guid.NewGuid().ToString();
    public Sticker? FindStickerByGuid(string guid) => _stickers.Find(sticker => sticker.StickerGuid == guid);

    /// <summary>A point of the screen in the space of a node that lies on the page.</summary>
    public Vector2 PointOn(Node node, Vector2 screen) => Manager.PointOn(node, screen);

    public void SelectSticker(Sticker sticker)
    {
        Log.Message($"Selecting Sticker: {sticker.Node.Name}");
        TakeInHand(sticker);
    }

    /// <summary>Lets go of the sticker in hand; it waits to be taken again or to become part of the picture.</summary>
    public void DeselectSticker()
    {
        if (_currentSticker == null)
            return;
        _currentSticker.StickerControls.IsSwitchedOn = false;
        (_toDraw, _currentSticker, SurfaceState) = (_currentSticker, null, State.Rest);
    }

    public void DeselectSticker(Sticker sticker)
    {
        if (sticker == _currentSticker)
            DeselectSticker();
    }

    public void HandleReselectSticker()
    {
        if (_toDraw is { } sticker)
            SelectSticker(sticker);
        else
            Log.Message("There was no previously selected sticker.");
        _toDraw = null;
    }

    /// <summary>Makes the sticker that was let go a part of the picture.</summary>
    public void DrawSticker()
    {
        if (_toDraw is not { } sticker)
            return;
        Log.Warning($"Drawing Sticker: {sticker.Node.Name}", isRoutine: true);
        Signal.Send(SignalType.DrawSticker, sticker);
        _toDraw = null;
    }

    public void HandleRemoveSticker()
    {
        if (_currentSticker is not { } sticker)
            return;
        Signal.Send(SignalType.RemovedSticker, sticker);
        RemoveSticker(sticker);
    }

    public void RemoveSticker(Sticker sticker)
    {
        _stickers.Remove(sticker);
        sticker.Node.Destroy();
        if (sticker == _currentSticker)
            (_currentSticker, SurfaceState) = (null, State.Rest);
        if (sticker == _toDraw)
            _toDraw = null;
    }

    public void BringStickerToFront(Sticker? sticker) => sticker?.Node.SiblingIndex = int.MaxValue;

    public void SetPageImage(Texture picture)
    {
        PageImage?.Picture = Picture.Of(picture);
        PageImage?.Node.IsSwitchedOn = true;
    }

    public void RefreshColoringPage()
    {
        DeselectSticker();
        foreach (var sticker in _stickers.ToArray())
            RemoveSticker(sticker);
        _missingStickers.Clear();
    }

    public IEnumerator<Step> Serialize(ColoringSaveData artwork)
    {
        artwork.Stickers = [.. _stickers.Select(Describe), .. _missingStickers];
        yield return Step.NextFrame;
    }

    public IEnumerator<Step> Deserialize(ColoringSaveData artwork)
    {
        artwork.Stickers.ForEach(placed => CreateStickerInPlace(placed));
        yield return Step.NextFrame;
    }

    public void OnDown(Vector2 position)
    {
        if (!_active)
            return;
        if (SurfaceState == State.Active && _currentSticker is { } current)
        {
            if (!StickersContainer.UseBox().Rect.Contains(PointOn(StickersContainer, position)))
            {
                DeselectSticker();
                return;
            }

            if (Grab(current, position))
                return;
            if (PointOn(current.Node, position) is var point && current.IsPointInHandle(point))
            {
                StartTransform(point, State.Scaling);
                current.Node.FindInChildren<StickerController>()?.ShowHideButtons(false);
                return;
            }
        }

        if (!KeepStickersSelectable)
            return;
        var byHeight = StickersContainer.Children;
        for (var i = byHeight.Count - 1; i >= 0; i--)
        {
            if (byHeight[i].Find<Sticker>() is { } sticker && Grab(sticker, position))
                return;
        }

        DeselectSticker();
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
            sticker.SetScale(StickerGrip.Limit(_grip.SizeAt(point), SmallestByHandle, LargestByHandle).Y);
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
        {
            SnapHandles(sticker);
            sticker.Node.FindInChildren<StickerController>()?.ShowHideButtons(true, delay: 0.1f);
        }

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
        Log.Warning($"PinchStart on Stickers - PinchAngle: {new StickerGrip(Vector2.UnitY, default, 0).TurnTo(second - first)}", isRoutine: true);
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
        SnapHandles(sticker);
    }

    public void OnUpdate(Vector2 position) { }
    public void OnDragStart(Vector2 position) { }
    public void OnDragEnd(Vector2 position) { }

    /// <summary>The first place of the screen that no sticker covers, or else the one with the most room.</summary>
    private Vector2 FindRoom()
    {
        var screen = App.Current.Get<Screen>().Size;
        return _placesToTry.Select(step => screen * new Vector2(0.5f, 0.75f) + step * screen.Y).MaxBy(RoomAt);
    }

    /// <summary>How far the nearest sticker is, up to what a new one needs.</summary>
    private float RoomAt(Vector2 screen)
    {
        var place = PointOn(StickersContainer, screen);
        if (!StickersContainer.UseBox().Rect.Contains(place))
            return float.MinValue;
        var room = StickerStartSize / 2;
        foreach (var box in _stickers.Select(sticker => sticker.Node.Box!))
            room = MathF.Min(room, Vector2.Distance(box.Place, place) - MathF.Max(box.Size.X, box.Size.Y) / 2);
        return room;
    }

    private Sticker MakeSticker(StickerItem item, string guid, float width)
    {
        var sticker = StickerTemplate.Spawn<Sticker>(StickersContainer);
        sticker.Node.Name = item.Name;
        sticker.InitSticker(item, guid, width);
        _stickers.Add(sticker);
        return sticker;
    }

    private void TakeInHand(Sticker sticker)
    {
        sticker.StickerControls.IsSwitchedOn = true;
        (_currentSticker, SurfaceState) = (sticker, State.Active);
    }

    private bool Grab(Sticker sticker, Vector2 screen)
    {
        var point = PointOn(sticker.Node, screen);
        if (!sticker.IsPointInCore(point))
            return false;
        DeselectSticker();
        SelectSticker(sticker);
        StartTransform(point, State.Moving);
        return true;
    }

    private void StartTransform(Vector2 point, State state)
    {
        Signal.Send(SignalType.TransformStickerStart, _currentSticker!);
        _grip = new(point, _currentSticker!.Node.Box!.Size, _currentSticker.StickerRot.LocalAngles.Z);
        SurfaceState = state;
    }

    private void Turn(Sticker sticker, float degrees)
    {
        sticker.StickerRot.LocalAngles = new(0, 0, _grip.Degrees + degrees);
        sticker.HandleContainer.LocalAngles = new(0, 0, degrees - 45);
    }

    /// <summary>The ring goes the short way back to where it stands upright, and looks as before.</summary>
    private void SnapHandles(Sticker sticker)
    {
        _handleAnim?.Kill();
        var ring = sticker.HandleContainer;
        var beyond = (ring.WorldAngles.Z + 45) % 90;
        var step = beyond < 45 ? -beyond : 90 - beyond;
        _handleAnim = Tween.RotateTo(
            ring, ring.LocalAngles + new Vector3(0, 0, step), 0.12f, EaseType.EaseOutCubic, () => ring.WorldAngles = new(0, 0, -45), tag: "Anim");
    }
}
