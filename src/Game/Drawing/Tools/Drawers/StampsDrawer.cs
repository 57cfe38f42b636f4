using Pelmora.Presentation.Carousels;

namespace Pelmora.Drawing.Tools.Drawers;

/// <summary>The stamps, and below them the ink for all of them.</summary>
public sealed class StampsDrawer : ColoringDrawer
{
    private StampItem? _selectedStamp;

    public required InfiniteGroupScroll StampsScroll { get; set; }
    public required InfiniteScroll ColorsScroll { get; set; }

    protected override InfiniteScroll? MainScroll => StampsScroll;

    protected override void Activate()
    {
        var inventory = Managers.Inventory;
        _selectedStamp = inventory.GetItem<StampItem>(InvType.Stamp, SelectedId.Length > 0 ? SelectedId : Hud?.SelectedStamp ?? "");
        StampsScroll.HorzSpacing = 115;
        StampsScroll.SetGroupedItems(
            inventory.GetUnlockedItemList<StampItem>(InvType.Stamp), Managers.DataHub.GetData<StampsData>()?.Groups ?? [],
            ToolBox, InvType.Stamp, "Stamp_Swatch", _selectedStamp);
        StampsScroll.SetSelected(_selectedStamp);

        ColorsScroll.HorzSpacing = 90;
        ColorsScroll.SetItems(
            ColorsDrawer.Find(Managers.DataHub.GetData<ColorsData>()?.StampColors), ToolBox, InvType.None, "StampColor_Swatch");
    }

    protected override void HandleOpen()
    {
        if (_selectedStamp != null)
            Surface?.ColoringSurface?.HandleSetStamp(_selectedStamp);
        Listen(SignalType.SelectStamp, HandleStampSelect);
        Listen(SignalType.SelectStampColor, HandleStampColorSelect);
        base.HandleOpen();
    }

    protected override void HandleClose()
    {
        StopListening(SignalType.SelectStamp, HandleStampSelect);
        StopListening(SignalType.SelectStampColor, HandleStampColorSelect);
        base.HandleClose();
    }

    private void HandleStampSelect(StampItem stamp)
    {
        _selectedStamp = stamp;
        ToolBox.LastSelected = stamp.Id;
    }

    /// <summary>The stamps show the colour that they will print in.</summary>
    private void HandleStampColorSelect(SwatchData color) => StampsScroll.ResetItems(_selectedStamp);
}
