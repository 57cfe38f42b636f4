/*
 * Checks through pixels how a DrawList blends textures, cuts with clips and covers with masks.
 * Painting.Before sets up a view of 160 by 100 units and runs the given drawing calls, so the
 * numbers in the rectangles are places in that view. Clips and masks nest like a stack: what is
 * drawn shows where the open ones overlap, and each pop gives back the wider area.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Tests.Drawing;

public sealed class DrawListTests
{
    private static readonly Color Sky = Color.Hex("6BBDFF");
    private static readonly Color Poppy = Color.Hex("F04F4F");

    [Test]
    public void PicturesComeOutInTheColoursTheyWentInWith()
    {
        using var app = new DrawingApp();
        var half = Texture.FromPixels(1, 1, [240, 79, 79, 128]);
        Painting.Before(Sky, list =>
        {
            Painting.Rectangle(list, new(0, 0, 80, 100), Color.White, Texture.FromPixels(1, 1, [75, 42, 85, 255]));
            Painting.Rectangle(list, new(80, 0, 40, 100), Color.White, half);
        });

        Assert.That(app.ColorAt(0.25f, 0.5f), Is.EqualTo("4B2A55"));
        // Alpha 128 is about one half, so red comes to about (240 + 107) / 2 = 173, which is AD.
        Assert.That(app.ColorAt(0.6f, 0.5f), Is.EqualTo("AD86A7"), "half of each");
        Assert.That(app.ColorAt(0.9f, 0.5f), Is.EqualTo(Sky.ToHex()[..6]));
    }

    [TestCase(0, TestName = "An upright clip")]
    [TestCase(45, TestName = "A turned clip")]
    public void ClipsShowOnlyWhatLiesInAllOfThem(float degrees)
    {
        using var app = new DrawingApp();
        // The turn comes first, about the clip's own centre, and the move to (80, 50) second; the
        // other way round the clip would swing about the origin.
        var turn = Matrix4x4.CreateRotationZ(degrees * MathF.PI / 180) * Matrix4x4.CreateTranslation(80, 50, 0);
        Painting.Before(Sky, list =>
        {
            list.PushClip(new(-30, -30, 60, 60), turn);
            list.PushClip(new(80, 0, 80, 100), Matrix4x4.Identity);
            Painting.Rectangle(list, new(0, 0, 160, 100), Poppy);
            list.PopClip();
            list.PopClip();
            // This corner lies outside both clips, so it shows only if both pops took effect.
            Painting.Rectangle(list, new(0, 0, 10, 10), Poppy);
        });

        var isTurned = degrees > 0;
        Assert.That(IsPoppy(app, 95, 50), "inside of both");
        Assert.That(IsPoppy(app, 65, 50), Is.False, "outside of the inner one");
        // The upright clip ends 30 from its centre at x = 110, while the corner of the turned one
        // reaches 30 * 1.414 = 42.4, to about 122.
        Assert.That(IsPoppy(app, 117, 50), Is.EqualTo(isTurned), "the corner of the turned one");
        // The point is 26 off in both directions: within 30 of the upright clip, but 26 + 26 = 52
        // is beyond the 42.4 of the turned one.
        Assert.That(IsPoppy(app, 106, 76), Is.EqualTo(!isTurned), "the corner of the upright one");
        Assert.That(IsPoppy(app, 5, 5), "after both");
    }

    [Test]
    public void MasksInsideMasksShowWhatFallsOnAll()
    {
        using var app = new DrawingApp();
        // Clear on the left, so that only the right half of it counts.
        var rightHalf = Texture.FromPixels(2, 1, [255, 255, 255, 0, 255, 255, 255, 255]);
        rightHalf.Filter = Filter.Pixels;
        Painting.Before(Sky, list =>
        {
            list.BeginMask();
            Painting.Rectangle(list, new(0, 0, 160, 100), Color.White, rightHalf);
            list.EndMask();
            // The second mask is opened while the first still holds, which leaves the part with x
            // from 80 and y below 50.
            list.BeginMask();
            Painting.Rectangle(list, new(0, 0, 160, 50), Color.White);
            list.EndMask();
            Painting.Rectangle(list, new(0, 0, 160, 100), Poppy);
            list.PopMask();
            // One mask is gone here and the first still holds, so the strip shows on the right
            // half only.
            Painting.Rectangle(list, new(0, 90, 160, 10), Poppy);
            list.PopMask();
        });

        Assert.That(IsPoppy(app, 120, 25), "on both masks");
        Assert.That(IsPoppy(app, 40, 25), Is.False, "where the first one is clear");
        Assert.That(IsPoppy(app, 120, 75), Is.False, "beside the second one");
        Assert.That(IsPoppy(app, 120, 95), "on the first one, after the second");
        Assert.That(IsPoppy(app, 40, 95), Is.False, "beside the first one, after the second");
    }

    /// <summary>
    /// Turns a place in the 160 by 100 view into the shares of the window that ColorAt takes.
    /// </summary>
    private static bool IsPoppy(DrawingApp app, int x, int y) => app.ColorAt(x / 160f, y / 100f) == Poppy.ToHex()[..6];
}
