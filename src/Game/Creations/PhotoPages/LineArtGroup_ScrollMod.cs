using Pelmora.Engine.Texts;

namespace Pelmora.Creations.PhotoPages;

/// <summary>The tab of a group of pictures.</summary>
public sealed class LineArtGroup_ScrollMod : InfiniteScrollModule
{
    private InventoryGroupData? _group;
    private LineArt_Ctrl? _myController;

    /// <summary>Tells people who make content which group this is.</summary>
    public required Text BookName { get; set; }

    /// <summary>Lies over the tab while pictures of its group are in the middle of the drawer.</summary>
    public required Image CoverImage { get; set; }
    public required Image Icon { get; set; }
    public required Image Ground { get; set; }

    /// <summary>One after another, so that neighbours differ.</summary>
    public required IReadOnlyList<Picture> Grounds { get; set; }

    public override void SetData(BaseInventoryData data)
    {
        base.SetData(data);
        _group = data as InventoryGroupData;
        BookName.Content = _group?.Asset ?? "Group Data Missing!";
        Ground.Picture = Grounds[(_group?.Sort ?? 0) % Grounds.Count];
        Icon.Picture = _group == null ? null : _myController?.PictureOf(_group);
    }

    public override void Select()
    {
        Log.Message($"Book: {_group?.Asset} Selected");
        if (_group != null)
            _myController?.SelectGroup(_group);
        DefaultSelectAnim();
    }

    public override void Unselect() { }
    public override void MarkSelected() { }
    public override void Reset() { }
    public override void DragOut() { }

    protected override void Initialize() => _myController = Parent as LineArt_Ctrl;

    protected override void Update() => CoverImage.Enabled = _group != null && _group.Id == _myController?.GroupInMiddle;
}
