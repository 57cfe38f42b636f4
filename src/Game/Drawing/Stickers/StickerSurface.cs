namespace Pelmora.Drawing.Stickers;

/// <summary>
/// The stickers on a drawing canvas. The one in hand is moved by its middle, turned and sized by the ring around it or with
/// two fingers.
/// </summary>
public sealed partial class StickerSurface : BaseSurface, ISurfaceInputHandler
{
    private const int OverAllStickers = 41;

    private readonly List<Sticker> _stickers = [];

    /// <summary>Stickers of a drawing that the game does not have now; they are saved again as they were.</summary>
    private readonly List<StickerInstance> _missingStickers = [];
    private StickerItem? _selectedSticker;
    private Sticker? _currentSticker;
    private Sticker? _toDraw;
    private bool _active;

    /// <summary>What a touch is doing to the sticker in hand.</summary>
    public enum State
    {
        Rest,
        Active,
        Moving,
        Scaling,
        Pinching,
    }

    public required Template StickerTemplate { get; set; }

    /// <summary>Holds the stickers; a touch beside it and them lets go of the one in hand.</summary>
    public Node StickersContainer { get => field ?? Node; set; }

    /// <summary>The width of a new sticker.</summary>
    public float StickerStartSize { get; set; } = 250;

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

    protected override void Update()
    {
        if (_currentSticker is not { } sticker)
            return;
        sticker.FitHandles(FindFreeSpace(sticker), MathF.Max(Manager.GetZoomFactor(), 1));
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
            AddSticker(FindPlaceOfTapped(), default);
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

    /// <summary>What is around the sticker in hand.</summary>
    public void ShowControls(bool areShown) => _currentSticker?.StickerControls.IsSwitchedOn = areShown;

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
        SeeOff(sticker);
        RemoveSticker(sticker);
    }

    /// <summary>Lets the child see and hear a sticker go that is taken off now. On pictures of the page it is gone.</summary>
    public void SeeOff(Sticker sticker)
    {
        var image = sticker.StickerImage.Picture;
        var leaving = new Node("Leaving", Node)
        {
            Layer = Layers.Number("UI"), Position = sticker.Node.Position, LocalAngles = sticker.StickerRot.LocalAngles,
        };
        leaving.Add(new Sprite { Picture = image, Size = sticker.Node.Box!.Size, Order = OverAllStickers });
        Tween.ScaleTo(leaving, 0, 0.35f, EaseType.EaseInBack, leaving.Destroy);
        Managers.SoundManager.PlaySound("Library_ThrowAway");
    }

    public void RemoveSticker(Sticker sticker)
    {
        _stickers.Remove(sticker);
        // A picture of the page may be taken before the frame ends.
        sticker.Node.IsSwitchedOn = false;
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
        // They were written in the order in which they came onto the page, and have to be put back from the lowest to the
        // highest.
        foreach (var placed in artwork.Stickers.OrderBy(placed => placed.OrderIndex))
            CreateStickerInPlace(placed);
        yield return Step.NextFrame;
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
}
