namespace Pelmora.Drawing.Tools.Drawers;

/// <summary>All tools in a drawer, for a box that has no row of them.</summary>
public sealed class ToolDrawer : ColoringDrawer
{
    public required InfiniteScroll Scroll { get; set; }

    protected override InfiniteScroll? MainScroll => Scroll;

    protected override void Activate()
    {
        var tools = Managers.Inventory.GetItemList<ToolItem>(InvType.Tool);
        var crayon = Array.Find(tools, tool => tool.Type == ToolType.Crayon);
        Scroll.HorzSpacing = 300;
        Scroll.SetItems(tools, ToolBox, InvType.Tool, "Tool_Swatch", crayon);
        Scroll.SetSelected(crayon);
    }

    // It stands open from the beginning.
    protected override void HandleOpen() => Opened();
    protected override void HandleClose() => Closed();
}
