/*
 * Shows one sticker item in the drawer and sends it to the page with a SelectSticker signal. A tap
 * goes through Select, which sends a zero position at once. A pull starts in DragOut, which slides
 * the drawer away and stops pinching, and ends in ReleaseDragOut, which sends the finger's
 * position. Both call Use, and SelectItem on the controller to close the dialog.
 */
using Pelmora.Engine.Texts;

namespace Pelmora.Creations.PhotoPages;

/// <summary>A picture in the drawer of line art.</summary>
public sealed class LineArt_ScrollMod : InfiniteScrollModule
{
    private static readonly Color Chosen = new(0, 1, 0);
    private static readonly Color InTheMiddle = new(1, 0, 0);
    private static readonly Color AtRest = new(0.5f, 0.5f, 0.5f);
    private static readonly Vector2 DividerPlace = new(240, 0);

    private StickerItem? _data;
    private LineArt_Ctrl? _myController;

    /// <summary>Tells people who make content which picture this is.</summary>
    public required Text PageName { get; set; }
    public required Image PageThumb { get; set; }
    public required NewContentBadge Badge { get; set; }

    public string Group => BaseData.Group;
    public string Item => _data?.StickerId ?? "";
    public string ScrollId => BaseData.Id;
    public StickerItem? Sticker => _data;

    public override void SetData(BaseInventoryData data)
    {
        // Data of another kind changes nothing: the module returns before the base class or its
        // own fields take it.
        if (data is not StickerItem item)
        {
            Log.Error("Error: Could not convert data to PatternData.");
            return;
        }

        base.SetData(data);
        (_data, Node.Name, PageThumb.Picture) = (item, item.Id, item.Sticker);
        PageName.Content = $"Page: {item.Id} - {item.Name}";
        Badge.Initialize(InvType.LineArt, item.Id, pop: false);
    }

    /// <summary>The picture is no longer new, and the page can be moved again.</summary>
    public void Use()
    {
        Managers.UnlocksManager.UseUnlockable(InvType.LineArt, ScrollId);
        Badge.Hide(bounce: true);
        Managers.Game.Surface?.EnablePinch();
    }

    public override void Select()
    {
        // A second tap comes while the drawer closes.
        if (_data is not { } item || _myController is { IsActive: false })
            return;
        Log.Message("Page Selected");
        Mark();
        _myController?.SelectItem(this);
        Use();
        // Set before the signal, because the receiver gets this same item, and an earlier pull may
        // have left it true.
        item.DragOut = false;
        Signal.Send(SignalType.SelectSticker, item, Vector2.Zero);
    }

    public override void DragOut()
    {
        Log.Message($"Drag out Sticker: {Item} Id: {ScrollId}");
        _myController?.DragOutLineArt(this);
        // Pinching stays off while the picture is carried, until Use turns it on again in
        // ReleaseDragOut.
        Managers.Game.Surface?.DisablePinch();
    }

    public override void ReleaseDragOut(Vector2 position)
    {
        if (_data is not { } item)
            return;
        // Without a canvas the point is zero, and so is the offset.
        var point = PageThumb.Node.FindInParents<Canvas>()?.PointOn(PageThumb.Node, position) ?? default;
        var size = PageThumb.Node.UseBox().Size;
        (item.DragOut, item.DragOffset) = (true, new(ShareOf(point.X, size.X), ShareOf(point.Y, size.Y), 0));
        Signal.Send(SignalType.SelectSticker, item, position);
        Use();
        _myController?.SelectItem(this);
    }

    public override void Focus()
    {
        // A selected picture keeps its green name instead of turning red.
        if (IsSelected)
            return;
        Log.Message($"Focused on: {_data?.Name}");
        if (_myController == null)
            return;
        _myController.FocusOnItem(this);
        // Reaching the middle is enough for a picture to count as seen; it need not be tapped.
        Use();
        PageName.Color = InTheMiddle;
    }

    public override void Unfocus()
    {
        PageName.Color = AtRest;
        _myController?.UnfocusPage();
        // Asked before IsSelected is cleared, or the controller would go on holding this module as
        // its selected one.
        if (IsSelected)
            _myController?.UnselectSelectedItem();
        IsSelected = false;
    }

    public override void Unselect()
    {
        if (!IsSelected)
            return;
        IsSelected = false;
        _data?.DragOut = false;
        PageName.Color = AtRest;
        _myController?.UnselectSelectedItem();
    }

    public override void MarkSelected() { }

    public override void Reset()
    {
        base.Reset();
        PageName.Color = AtRest;
    }

    public override void SetDivider(bool active, bool top)
    {
        if (Divider is not { } divider)
            return;
        divider.IsSwitchedOn = active;
        // Switching the divider off leaves the picture and the divider where they are.
        if (!active)
            return;
        PageThumb.Node.UseBox().Place = default;
        divider.UseBox().Place = DividerPlace;
    }

    /// <summary>
    /// Null under any other parent, which is why calls to the controller are conditional.
    /// </summary>
    protected override void Initialize() => _myController = Parent as LineArt_Ctrl;

    /// <summary>
    /// An offset of 60 on a size of 240 gives 0.25, and 300 is held at 1. A size of zero gives 0
    /// instead of a division that yields no usable number.
    /// </summary>
    private static float ShareOf(float offset, float size) => size == 0 ? 0 : Math.Clamp(offset / size, -1, 1);

    private void Mark() => (IsSelected, PageName.Color) = (true, Chosen);
}
