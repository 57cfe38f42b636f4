/*
 * Checks which scroll positions show a marker, by giving it three edges, calling SetActive once
 * and reading whether its object is active.
 */
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Presentation.Carousels;

public sealed class ScrollMarkerTests
{
    /// <summary>
    /// The top edge belongs to the part and the bottom edge does not: -100 is in, -300 is out. With
    /// the edge at -300 switched off, the one at -400 ends the part, so -350 is in.
    /// </summary>
    [TestCase(-50, true, true, false, TestName = "Above its part")]
    [TestCase(-100, true, true, true, TestName = "Where the part begins")]
    [TestCase(-300, true, true, false, TestName = "Where the next one begins")]
    [TestCase(-350, false, true, true, TestName = "The next one is switched off, and another stands in")]
    [TestCase(-350, false, false, false, TestName = "The other is off too")]
    public void Shown(float position, bool hasNext, bool hasFallback, bool isShown)
    {
        using var game = new HeadlessGame();
        var marker = new ScrollMarker
        {
            MarkerObject = new("Marker"),
            Top = Edge(-100, true),
            Bottom = Edge(-300, hasNext),
            FallbackBottom = Edge(-400, hasFallback),
        };
        marker.SetActive(position);

        Assert.That(marker.MarkerObject.IsActive, Is.EqualTo(isShown));
    }

    private static Node Edge(float y, bool isOn)
    {
        var node = new Node { IsSwitchedOn = isOn };
        node.UseBox().Place = new(0, y);
        return node;
    }
}
