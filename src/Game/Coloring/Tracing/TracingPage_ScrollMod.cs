namespace Pelmora.Coloring.Tracing;

/// <summary>A picture to draw after, as the library shows it.</summary>
public sealed class TracingPage_ScrollMod : LibraryPage
{
    private TracingItem? _data;

    /// <summary>One mark for each grade.</summary>
    public IReadOnlyList<Node> Difficulty { get; set; } = [];

    public TracingItem? Data => _data;
    public Template? TracingPage => _data?.Tracing;

    /// <summary>The line art that lies under the lines to draw after; empty for none.</summary>
    public string ColoringPageId => _data?.Data.OutlinesAsset ?? "";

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

    public override void Select()
    {
        Log.Message("Page Selected");
        if (_data == null)
            return;
        Managers.UnlocksManager.UseUnlockable(InvType.Tracing, _data.Id);
        NewBadge.IsSwitchedOn = false;
        (Parent as TracingBrowser_Ctrl)?.SelectPage(this);
    }

    public override void Unselect() { }
    public override void Reset() { }
}
