/*
 * Fills two scrolls, one with the unlocked stamps in their groups and one with ink colours.
 * Activate fills both; HandleOpen sets the first stamp on the coloring surface and then listens
 * for both kinds of choice. A chosen stamp is remembered and reported to the tool box, while a
 * chosen ink makes the stamp scroll reset its items around the same stamp.
 */
namespace Pelmora.Drawing.Tools.Drawers;

/// <summary>The stamps, and below them the ink for all of them.</summary>
public sealed class StampsDrawer : ColoringDrawer
{
    public required InfiniteGroupScroll StampsScroll { get; set; }
    public required InfiniteScroll ColorsScroll { get; set; }
    public StampItem? Selected { get; private set; }

    protected override InfiniteScroll? MainScroll => StampsScroll;

    protected override void Activate()
    {
        var inventory = Managers.Inventory;
        Selected = inventory.GetItem<StampItem>(InvType.Stamp, SelectedId.Length > 0 ? SelectedId : Hud?.SelectedStamp ?? "");
        StampsScroll.HorzSpacing = 115;
        StampsScroll.SetGroupedItems(
            inventory.GetUnlockedItemList<StampItem>(InvType.Stamp), Managers.DataHub.GetData<StampsData>()?.Groups ?? [],
            ToolBox, InvType.Stamp, "Stamp_Swatch", Selected);
        StampsScroll.SetSelected(Selected);

        // The row is made no wider than there are inks: 5 inks in a row of width 8 make it 5, and
        // missing data makes it 0.
        var inks = ColorsDrawer.Find(Managers.DataHub.GetData<ColorsData>()?.StampColors);
        (ColorsScroll.HorzSpacing, ColorsScroll.Width) = (90, Math.Min(ColorsScroll.Width, inks.Length));
        ColorsScroll.SetItems(inks, ToolBox, InvType.None, "StampColor_Swatch");
    }

    protected override void HandleOpen()
    {
        if (Selected != null)
            Surface?.ColoringSurface?.HandleSetStamp(Selected);
        Listen(SignalType.SelectStamp, HandleStampSelect);
        Listen(SignalType.SelectStampColor, HandleStampColorSelect);
        base.HandleOpen();
    }

    private void HandleStampSelect(StampItem stamp)
    {
        Selected = stamp;
        ToolBox.SetSelected(stamp.Id);
    }

    /// <summary>The stamps show the colour that they will print in.</summary>
    private void HandleStampColorSelect(SwatchData color) => StampsScroll.ResetItems(Selected);
}
