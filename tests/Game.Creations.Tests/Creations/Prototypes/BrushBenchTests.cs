/*
 * Checks the prototype brush in two ways: as bare arithmetic, where a brush context turns path
 * pieces into a list of dabs, and in the running scene, where simulated fingers paint and the
 * sheet's pixels are read back. A context keeps its place in the stroke from piece to piece, so
 * StartStroke comes before the first CalculateDabs, and the pieces follow in path order.
 */
using System.Numerics;
using Pelmora.Creations.Prototypes.Brushes;
using BrushContext = Pelmora.Creations.Prototypes.Brushes.BrushContext;

namespace Pelmora.Tests.Creations.Prototypes;

public sealed class BrushBenchTests
{
    [Test]
    public void AStrokeIsThinAtBothEndsAndEvenBetweenItsPieces()
    {
        var whole = Stroke([[new(0, 0), new(400, 0)]]);
        // The 7 pixel piece in the middle must hand on the distance left to the next dab, or the
        // dabs after it would drift from the uncut stroke.
        var pieces = Stroke([[new(0, 0), new(123, 0)], [new(123, 0), new(130, 0)], [new(130, 0), new(400, 0)]]);
        Assert.That(pieces.Select(dab => dab.Pos.X), Is.EqualTo(whole.Select(dab => dab.Pos.X)).Within(0.01f));

        // A quarter of a pixel at size 20 gives the scale 0.25 / 20 = 0.0125.
        Assert.That(whole[0], Is.EqualTo(new DabInfo(new(0.25f, 0), 0, 0.25f / 20)), "as thin as it gets");
        Assert.That(whole.MaxBy(dab => dab.Scale).Scale, Is.EqualTo(1));
        Assert.That(whole.First(dab => dab.Scale == 1).Pos.X, Is.EqualTo(60).Within(3), "after three times its size");
        Assert.That(whole.Zip(whole.Skip(1), (one, next) => next.Pos.X - one.Pos.X).Min(), Is.GreaterThanOrEqualTo(0.249f));

        var ending = new BrushContext { Brush = { Size = 20 } };
        ending.StartStroke();
        List<DabInfo> dabs = [];
        ending.CalculateDabs([new(0, 0), new(300, 0)], dabs);
        // The end is told before the last piece is calculated, so that this piece can thin towards
        // it: full size lasts until 400 - 3 * 20 = 340.
        ending.EndStroke(new(400, 0));
        ending.CalculateDabs([new(300, 0), new(400, 0)], dabs);
        Assert.That((dabs.Last(dab => dab.Scale == 1).Pos.X, dabs[^1].Scale),
            Is.EqualTo((340f, 0f)).Using<float>((one, other) => MathF.Abs(one - other) < 3 ? 0 : 1));
    }

    [Test]
    public void AFingerPaintsUntilItMeetsTheControls()
    {
        using var game = new HeadlessGame(1024, 768);
        game.Start("BrushProtoType");
        game.Until(() => Launch.IsShowing("BrushProtoType") && Launch.IsIdle);
        game.Step(2);
        var sheet = HeadlessGame.Find("Sheet")!.Find<PaintCanvas>()!.Sheet;
        // Samples lie 32 pixels apart: i = 65 gives 65 % 64 * 32 = 32 and 65 / 64 * 32 = 32.
        int Painted() => Enumerable.Range(0, 64 * 48).Count(i => sheet.Texture!.GetPixel(i % 64 * 32, i / 64 * 32).A > 0.5f);

        game.Tap(0.3f, 0.5f);
        Assert.That(Painted(), Is.Zero, "a tap has no length");
        game.Drag(0.5f, new(0.1f, 0.5f), new(0.5f, 0.5f));
        var one = Painted();
        // 0.4 of 2048 pixels is about 819, so some 25 samples of one row, less what the thin ends
        // miss.
        Assert.That(one, Is.InRange(15, 30));
        Assert.That(sheet.Texture!.GetPixel(600, 768).ToHex(), Is.EqualTo("211F2BFF"));

        game.Drag(0.5f, new(0.3f, 0.3f), new(0.8f, 0.3f));
        game.Drag(0.5f, new(0.8f, 0.2f), new(0.3f, 0.1f));
        Assert.That(sheet.Texture!.GetPixel(700, 200).A, Is.Zero, "what begins on the controls paints nothing");
        game.Tap("Clear");
        Assert.That(Painted(), Is.Zero);
    }

    private static List<DabInfo> Stroke(Vector2[][] pieces)
    {
        var brush = new BrushContext { Brush = { Size = 20 } };
        brush.StartStroke();
        List<DabInfo> dabs = [];
        foreach (var piece in pieces)
            brush.CalculateDabs(piece, dabs);
        return dabs;
    }
}
