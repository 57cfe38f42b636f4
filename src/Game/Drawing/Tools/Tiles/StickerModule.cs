namespace Pelmora.Drawing.Tools.Tiles;

/// <summary>
/// A sticker. A tap lets it fly onto the page, where it finds a place itself; dragged out, it lands where the finger lets it go.
/// Only one is on its way at a time.
/// </summary>
public sealed class StickerModule() : ChoiceTile<StickerItem>("StickerData")
{
    private static readonly Vector2 FlightGoal = new(0, 200);

    private bool _ready = true;
    private StickerItem? _inUseSticker;

    public required NewContentBadge Badge { get; set; }

    protected override Vector2 DividerPlace => new(25, 0);

    private bool IsAnotherOnItsWay => _inUseSticker != null && _inUseSticker != Data;

    public override void Select()
    {
        if (_ready && !IsAnotherOnItsWay)
            base.Select();
    }

    public override void Unselect()
    {
        Data?.DragOut = false;
        (IsSelected, Highlight.IsSwitchedOn) = (false, false);
    }

    public override void Touch()
    {
        Data?.DragOut = false;
        // A row holds on to its chosen item, and that is the very sticker that a child wants once more.
        IsSelected = false;
    }

    public override void DragOut()
    {
        if (IsAnotherOnItsWay || Data is not { } item)
            return;
        Log.Message($"Drag out Sticker: {item.Name} Id: {item.Id}");
        Highlight.IsSwitchedOn = false;
        Signal.Send(SignalType.DragSticker, item);
        MarkUsed(item);
    }

    public override void ReleaseDragOut(Vector2 position)
    {
        if (IsAnotherOnItsWay || Data is not { } item)
            return;
        var offset = Fill.Node.FindInParents<Canvas>()?.PointOn(Fill.Node, position) ?? default;
        var size = Fill.Node.UseBox().Size;
        item.DragOut = true;
        item.DragOffset = new(ShareOf(offset.X, size.X), ShareOf(offset.Y, size.Y), 0);
        PutOnPage(item, position);
        Log.Message($"Position: {position} - Offset: {offset} OffPercent: {item.DragOffset}");
    }

    protected override void Initialize()
    {
        base.Initialize();
        Divider?.IsSwitchedOn = false;
        Listen(SignalType.DragSticker, HandleStickerDrag);
        Listen(SignalType.SelectSticker, HandleStickerSelect);
    }

    protected override void Show(StickerItem item)
    {
        _ready = true;
        Fill.Picture = item.StickerIcon;
        Divider?.IsSwitchedOn = false;
        Badge.Initialize(InvType.Sticker, item.Id, pop: false);
    }

    protected override void Choose(StickerItem item)
    {
        Log.Warning($"Select Sticker: {item.Name} Id: {item.Id}", isRoutine: true);
        Fly(item);
        MarkUsed(item);
    }

    /// <summary>Where the finger has held the picture, from its middle, as a share of its size.</summary>
    private static float ShareOf(float offset, float size) => size == 0 ? 0 : Math.Clamp(offset / size, -1, 1);

    private static void PutOnPage(StickerItem item, Vector2 position)
    {
        Managers.Game.Surface?.StickerSurface?.DrawSticker();
        Signal.Send(SignalType.SelectSticker, item, position);
    }

    private void Fly(StickerItem item)
    {
        if (Fill.Node is not { Box: { } box } flyer)
        {
            PutOnPage(item, default);
            return;
        }

        _ready = false;
        // It stretches with its tile, and must not with the whole dialog.
        var sizeInTile = box.Size;
        flyer.SetParent(Parent.Node);
        box.Size = sizeInTile;
        Signal.Send(SignalType.DragSticker, item);
        var half = (FindGoal() - box.Place) / 2;
        // It belongs to the box, since a tool that is tapped meanwhile closes the drawer.
        var set = Parent.Tween.CreateSet("thing", () =>
        {
            _ready = true;
            PutOnPage(item, default);
            flyer.Destroy();
        });
        var way = set.AddTrack(0);
        way.AddUIMoveBy(flyer, half, 0.3f, EaseType.EaseInQuad);
        way.AddUIMoveBy(flyer, half, 0.3f, EaseType.EaseOutQuart);
        var size = set.AddTrack(1);
        size.AddScaleTo(flyer, flyer.LocalScale * 2.5f, 0.3f, EaseType.EaseOutQuad);
        size.AddScaleTo(flyer, flyer.LocalScale, 0.3f, EaseType.EaseInQuart);
        set.Play();
    }

    /// <summary>At the place that the sticker takes.</summary>
    private Vector2 FindGoal() => Managers.Game.Surface?.StickerSurface?.FindPlaceOfTapped() is { } place
        && Parent.Node.FindInParents<Canvas>()?.PointOn(Parent.Node, place) is { } point ? point : FlightGoal;

    private void MarkUsed(StickerItem item)
    {
        Managers.UnlocksManager.UseUnlockable(InvType.Sticker, item.Id);
        Badge.Hide(bounce: true);
    }

    private void HandleStickerDrag(StickerItem sticker) => _inUseSticker = sticker;

    private void HandleStickerSelect(StickerItem sticker, Vector2 position)
    {
        if (_inUseSticker == sticker)
            _inUseSticker = null;
    }
}
