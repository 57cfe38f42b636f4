/*
 * Picks three tools in quick succession in the drawer of the tool box, then a colour, and checks
 * that only the last tool is left, in its proper place.
 */
using System.Numerics;

namespace Pelmora.Tests.Coloring;

public sealed class SelectedDrawerTests
{
    [Test]
    public void OfManyQuickChoicesTheLastOneStays()
    {
        using var child = new PaintingChild("Coloring");
        child.Reach("ColoringHud");
        child.Game.Tap("ToolBox");
        child.Reach("ColoringToolsDialog");
        var box = child.Find<ColoringTools_Ctrl>("ColoringToolsDialog");
        var drawer = box.AddModule<SelectedDrawer>("SelectedDrawer", box.SwatchDrawers)!;
        drawer.Open();
        foreach (var tool in new[] { ToolType.Marker, ToolType.Pencil, ToolType.Brush })
        {
            drawer.SelectTool(tool);
            // A much shorter pause than the one after the last choice.
            child.Game.Advance(0.35f);
        }

        drawer.SelectColor(new() { Color = "FF8800" });
        child.Game.Advance(1);

        // Inactive tiles count too, so one that was merely hidden would fail here.
        Assert.That(drawer.ToolContainer.FindAll<Tool_Module>(evenInactive: true).Select(tool => tool.Type),
            Is.EqualTo(new[] { ToolType.Brush }));
        Assert.That(drawer.ToolContainer.Box!.Place, Is.EqualTo(Vector2.Zero));
    }
}
