/*
 * Checks the places and sizes that layout components give to child nodes. ShowCanvas steps the app
 * once, so the arranging is done before PlaceOf turns a box into text for comparison. Later
 * changes are followed by a step or by a direct call of Arranging.Rebuild, and the test of a child
 * moved by hand rests on the difference.
 */
using Pelmora.Engine.Interface.Layouts;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Tests.Interface;

public sealed class LayoutTests
{
    private const string Children = """<Node name="A" size="100 50" /><Node name="B" size="60 200" />""";

    // Places are the lower left corner of a child seen from the lower left of its parent, then its size.
    private static string PlaceOf(Node node)
    {
        // Each rectangle is measured from its own node's origin. In a parent 400 wide with its
        // origin in the middle, a child 100 wide centred on -145 gives -145 - 50 + 200 = 5.
        var (parent, rect) = (node.Parent!.Box!.Rect, node.Box!.Rect);
        var corner = node.LocalPosition;
        return FormattableString.Invariant(
            $"{corner.X + rect.X - parent.X:0.#} {corner.Y + rect.Y - parent.Y:0.#} {rect.Width:0.#} {rect.Height:0.#}");
    }

    /// <summary>
    /// Padding runs left, bottom, right, top: with 20 at the top, A lies at 400 - 20 - 50 = 330.
    /// Stretching shares the spare 400 - 160 = 240 equally, so A becomes 220 wide and B 180.
    /// </summary>
    [TestCase("<Row spacing='10' padding='5 0 0 20' />", "5 330 100 50", "115 180 60 200")]
    [TestCase("<Row spacing='10' align='Center' />", "115 175 100 50", "225 100 60 200")]
    [TestCase("<Row childWidth='Stretched' childHeight='Stretched' />", "0 0 220 400", "220 0 180 400")]
    [TestCase("<Column spacing='10' align='BottomRight' />", "300 210 100 50", "340 0 60 200")]
    [TestCase("<Grid cellSize='150 100' spacing='20 10' />", "0 300 150 100", "170 300 150 100")]
    [TestCase("<Grid cellSize='150 100' rows='2' align='Center' />", "125 200 150 100", "125 100 150 100")]
    public void ChildrenStandInLine(string layout, string first, string second)
    {
        using var app = new HeadlessApp();
        var group = app.ShowCanvas($"""<Node name="Group" size="400 400">{layout}{Children}</Node>""").FindNode("Group")!;
        Assert.That((PlaceOf(group.Children[0]), PlaceOf(group.Children[1])), Is.EqualTo((first, second)));
    }

    [Test]
    public void ListsGrowWithWhatIsInThem()
    {
        using var app = new HeadlessApp();
        var outer = app.ShowCanvas($"""
            <Node name="Outer" size="500 10" pivot="0.5 1"><Column spacing="10" childWidth="Stretched" /><FitContent height="true" />
              <Node name="Inner"><Row padding="0 5 0 5" /><FitContent height="true" />{Children}</Node>
              <Node name="Last" size="0 40" />
            </Node>
            """).FindNode("Outer")!;
        // Inner is B's 200 plus 5 and 5 of padding, so Outer is 210 + 10 + 40 = 260. Without B,
        // A's 50 counts: 60 + 10 + 40 = 110.
        Assert.That((outer.Box!.Size.Y, PlaceOf(outer.FindNode("Last")!)), Is.EqualTo((260, "0 0 500 40")));

        outer.FindNode("B")!.IsSwitchedOn = false;
        Arranging.Rebuild(outer);
        Assert.That(outer.Box.Size.Y, Is.EqualTo(110));
    }

    [Test]
    public void WhatIsMovedByHandStaysThere()
    {
        using var app = new HeadlessApp();
        var group = app.ShowCanvas($"""<Node name="Group" size="400 400"><Row />{Children}</Node>""").FindNode("Group")!;
        var child = group.Children[0];
        // The row had put A at 400 - 50 = 350. A step leaves it at 380, and a rebuild takes it
        // back.
        child.Box!.Place += new System.Numerics.Vector2(0, 30);
        app.Step();
        Assert.That(PlaceOf(child), Is.EqualTo("0 380 100 50"));

        Arranging.Rebuild(group);
        Assert.That(PlaceOf(child), Is.EqualTo("0 350 100 50"));
    }

    [TestCase("WidthSetsHeight", "50 100 300 150")]
    [TestCase("HeightSetsWidth", "0 150 200 100")]
    [TestCase("FitInParent", "0 100 400 200")]
    [TestCase("CoverParent", "-200 0 800 400")]
    public void ShapeIsKept(string mode, string place)
    {
        using var app = new HeadlessApp();
        // The side that the mode must work out starts with a wrong length, so a mode that does
        // nothing fails.
        var size = mode == "HeightSetsWidth" ? "300 100" : "300 10";
        var child = app.ShowCanvas($"""
            <Node size="400 400"><Node name="Child" size="{size}"><FitAspect mode="{mode}" aspect="2" /></Node></Node>
            """).FindNode("Child")!;
        if (mode is "FitInParent" or "CoverParent")
            Assert.That(PlaceOf(child), Is.EqualTo(place));
        else
            Assert.That(PlaceOf(child).Split(' ')[2..], Is.EqualTo(place.Split(' ')[2..]));
    }
}
