/*
 * Slides a finger across a button that lies over the middle of the page and carries a DrawBlocker.
 * Paint must stop at the button, and a press counts only when the finger is lifted there.
 */
using System.Numerics;
using Pelmora.Engine.Interface;
using Pelmora.Engine.Interface.Controls;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Drawing;

public sealed class DrawBlockerTests
{
    [Test]
    public void AFingerSlidesFromThePageOntoAButtonAndBack()
    {
        using var table = new DrawingTable();
        table.Game.Add<DialogManager>();
        var presses = 0;
        var canvas = new Node("Front");
        canvas.Add<Canvas>();
        var button = new Node("Button", canvas);
        button.Box!.Size = new(300, 300);
        button.Add<Image>();
        button.Add<Button>().Clicked.Add(() => presses++);
        button.Add<DrawBlocker>();

        // From the left over the button, where the finger is lifted.
        table.Use("3");
        table.Draw(new Vector2(-500, 0), new Vector2(0, 0));
        Assert.That((presses, table.IsPaintedAt(-300, 0), table.IsPaintedAt(-20, 0)), Is.EqualTo((1, true, false)));

        // Begun on the button and lifted beside it: the count stays 1, and paint starts only past
        // its edge.
        table.Draw(new Vector2(0, 0), new Vector2(500, 0));
        Assert.That((presses, table.IsPaintedAt(20, 0), table.IsPaintedAt(400, 0)), Is.EqualTo((1, false, true)));
    }
}
