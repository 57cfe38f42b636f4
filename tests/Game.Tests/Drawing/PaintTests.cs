/*
 * Touches a drawing table and looks at the paint right after each touch, with no step between.
 * Points the finger has not reached must stay bare.
 */
using System.Numerics;
using Pelmora.Engine.Input;
using Pelmora.Engine.Values;

namespace Pelmora.Tests.Drawing;

public sealed class PaintTests
{
    [Test]
    public void PaintShowsInTheStepOfTheTouch()
    {
        using var table = new DrawingTable();
        table.Use("3");
        table.Finger(TouchPhase.Began, new(-200, 0));
        Assert.That((table.IsPaintedAt(-200, 0), table.IsPaintedAt(0, 0)), Is.EqualTo((true, false)));
        table.Finger(TouchPhase.Moved, new(0, 0));
        Assert.That((table.IsPaintedAt(0, 0), table.IsPaintedAt(200, 0)), Is.EqualTo((true, false)));
    }
}
