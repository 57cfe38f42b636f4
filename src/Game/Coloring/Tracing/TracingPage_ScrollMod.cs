using Pelmora.Presentation.Carousels;

namespace Pelmora.Coloring.Tracing;

/// <summary>A picture to draw after, as the library shows it.</summary>
public sealed class TracingPage_ScrollMod : InfiniteScrollModule
{
    private static readonly Vector2 DividerPlace = new(480, 0);

    private TracingItem? _data;

    public required Image PageThumb { get; set; }
    public required Node LoadSpinner { get; set; }
    public required Node NewBadge { get; set; }
    public required Node PageContainer { get; set; }

    /// <summary>One mark for each grade.</summary>
    public IReadOnlyList<Node> Difficulty { get; set; } = [];

    public override void SetData(BaseInventoryData data)
    {
        base.SetData(data);
        LoadSpinner.IsSwitchedOn = false;
        _data = data as TracingItem;
        if (_data == null)
            return;
        PageThumb.Picture = _data.Thumbnail;
        NewBadge.IsSwitchedOn = Managers.UnlocksManager.IsNewContent(InvType.Tracing, _data.Id);
        for (var i = 0; i < Difficulty.Count; i++)
            Difficulty[i].IsSwitchedOn = i < _data.Data.Difficulty;
    }

    public override void SetDivider(bool active, bool top)
    {
        base.SetDivider(active, top);
        if (!active || Divider == null)
            return;
        PageContainer.Box?.Place = default;
        Divider.Box?.Place = DividerPlace;
    }

    public override void Select()
    {
        Log.Message("Page Selected");
        if (_data == null)
            return;
        Managers.UnlocksManager.UseUnlockable(InvType.Tracing, _data.Id);
        NewBadge.IsSwitchedOn = false;
        (Parent as TracingBrowser_Ctrl)?.SelectPage(_data);
    }

    public override void Unselect() { }
    public override void MarkSelected() { }
    public override void Reset() { }

    protected override void Initialize() => LoadSpinner.IsSwitchedOn = true;
}
