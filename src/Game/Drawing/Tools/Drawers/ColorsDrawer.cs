/*
 * Fills one scroll with the swatches that suit the tool selected in the tool box. When Open finds
 * the drawer inactive, the base calls Activate, which takes the swatches from SwatchesOf and their
 * spacing from DistanceOf before it fills the scroll. Find turns ids into swatches, and
 * StampsDrawer uses it for its inks too.
 */
namespace Pelmora.Drawing.Tools.Drawers;

/// <summary>The colours of the chosen tool, in its shape.</summary>
public sealed class ColorsDrawer : ColoringDrawer
{
    public required InfiniteScroll Scroll { get; set; }

    protected override InfiniteScroll? MainScroll => Scroll;

    /// <summary>The colours of these ids, as far as there are any.</summary>
    internal static SwatchData[] Find(IEnumerable<string>? ids) =>
        [.. (ids ?? []).Select(id => Managers.Inventory.GetItem<SwatchData>(InvType.Color, id)).OfType<SwatchData>()];

    protected override void Activate()
    {
        var tool = ToolBox.SelectedTool;
        var swatches = SwatchesOf(tool);
        var selected = Hud?.SelectedColorData;
        (Scroll.HorzSpacing, Scroll.Width) = (DistanceOf(tool), Math.Min(Scroll.Width, swatches.Length));
        // Pencil, for example, asks for "Pencil_Swatch", while the swatches of a set carry a name
        // of their own in Module, made from the set's tool.
        Scroll.SetItems(swatches, ToolBox, InvType.Color, $"{tool}_Swatch", selected);
        Scroll.SetSelected(selected);
    }

    private static float DistanceOf(ToolType tool) => tool switch
    {
        ToolType.Marker or ToolType.GlitterDot or ToolType.GlowMarker or ToolType.GlobetonesToolSet => 110,
        ToolType.Pencil => 85,
        ToolType.PixelBucket => 175,
        ToolType.PaintFillBucket or ToolType.GlowPaintFillBucket or ToolType.PatternFillBucket or ToolType.PizzaSauce => 120,
        _ => 92,
    };

    /// <summary>
    /// A tool without a case here is offered the whole colour inventory. Where the colour or set
    /// data is missing, the listed tools get an empty array, because null lists are read as empty
    /// ones.
    /// </summary>
    private static SwatchData[] SwatchesOf(ToolType tool)
    {
        var colors = Managers.DataHub.GetData<ColorsData>();
        return tool switch
        {
            ToolType.GlitterDot => Find(colors?.GlitterDotColors),
            ToolType.GlowMarker or ToolType.GlowPaintFillBucket => Find(colors?.GlowColors),
            ToolType.GlobetonesToolSet => SwatchesOf(tool, Managers.DataHub.GetData<ToolSetsData>()?.Globetones),
            ToolType.HeartonesToolSet => SwatchesOf(tool, Managers.DataHub.GetData<ToolSetsData>()?.Heartones),
            _ => Managers.Inventory.GetItemList<SwatchData>(InvType.Color),
        };
    }

    /// <summary>Each set looks like the tool that it names, and still belongs to the tool that holds all sets.</summary>
    private static SwatchData[] SwatchesOf(ToolType tool, List<ToolSet>? sets) =>
        [.. (sets ?? []).SelectMany(set => Find(set.Colors).Select(color => new SwatchData
        {
            Id = color.Name,
            Color = color.Color,
            Audio = color.Audio,
            ToolType = tool,
            Module = $"{set.ToolType}_Swatch",
        }))];
}
