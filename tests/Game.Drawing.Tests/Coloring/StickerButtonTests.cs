/*
 * Places one sticker on a page, moves it near other controls, and checks that its buttons can
 * still be touched. Each case starts a HeadlessGame of its own with a given window, zoom and
 * sticker size. Photo pages first need a camera picture, the others the sticker tool. The arrows'
 * directions are checked first, then taps near the corners of the handles, and last the handle
 * that removes the sticker, which has to come at the end because nothing is left to touch after
 * it.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Interface;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Running;
using Pelmora.Engine.Values;
using Pelmora.Engine.Video;

namespace Pelmora.Tests.Coloring;

public sealed class StickerButtonTests
{
    /// <param name="width">of a window that is 400 high</param>
    /// <param name="zoom">how much nearer the page is than at first</param>
    /// <param name="spread">how much larger the sticker becomes than it came</param>
    [TestCase("Coloring", 640, 0.58f, 0.19f, TestName = "The tool in hand covers no button of a sticker on its right")]
    [TestCase("Coloring", 533, 0.42f, 0.26f, TestName = "Nor of one on its left in a narrow window")]
    [TestCase("Coloring", 933, 0.46f, 0.24f, TestName = "Nor in a wide window")]
    [TestCase("Coloring", 640, 0.62f, 0.26f, 2, TestName = "Nor on a page that is seen from close by")]
    [TestCase("GlowColoring", 640, 0.46f, 0.19f, TestName = "Nor in the dark")]
    [TestCase("CreateAPage", 711, 0.786f, 0.26f, TestName = "On a photo page, the way into the book covers none")]
    [TestCase("CreateAPage", 711, 0.82f, 0.26f, 2.5f, TestName = "Nor does it on one that is seen from close by")]
    [TestCase("CreateAPage", 933, 0.7f, 0.26f, 1.25f, 2.5f, TestName = "Nor when the sticker is large and the window wide")]
    public void NothingElseIsTouched(string page, int width, float x, float y, float zoom = 1, float spread = 1)
    {
        using var game = new HeadlessGame(width, 400);
        game.Permissions.Known[AndroidPermissions.Camera] = PermissionAnswer.Granted;
        // Camera and permission are set up before Start, so that "Capture" finds a picture on the
        // photo page.
        _ = new PluggedWebcams(size => Texture.Create(size, size * 3 / 4), [640], new WebcamInfo("Front", true));
        game.Start(page);
        game.Reach(page);
        game.Advance(4);
        var isPhoto = page == "CreateAPage";
        if (isPhoto)
            game.Tap("Capture");
        else
            Signal.Send(SignalType.SelectColoringTool, ToolType.Sticker);
        game.Advance(4);
        var canvas = (SurfaceManager)Managers.Game.Surface!;
        // Multiplies the factor the page opened with, so a zoom of 1 leaves it as it was.
        canvas.SetZoomFactor(canvas.GetZoomFactor() * zoom);

        var item = Managers.Inventory.GetItemList<StickerItem>(isPhoto ? InvType.LineArt : InvType.Sticker)[0];
        Signal.Send(SignalType.SelectSticker, item, Vector2.Zero);
        game.Step();
        var sticker = canvas.Stickers!.StickersContainer.FindAll<Sticker>().Single();
        game.Drag(0.3f, Fingers.PlaceOf(sticker.Node) / App.Current.Get<Screen>().Size, new(x, y));
        if (spread != 1)
            game.Pinch(x, y, spread);
        game.Advance(1);
        foreach (var arrow in sticker.Arrows)
        {
            var way = Fingers.PlaceOf(arrow) - Fingers.PlaceOf(sticker.Node);
            // The arrow's own angle is 45 degrees behind the way it points: one up and to the
            // right of the sticker, at 45 degrees, has to be turned by 0.
            var degrees = float.RadiansToDegrees(MathF.Atan2(way.Y, way.X));
            Assert.That(Angles.Difference(arrow.WorldAngles.Z + 45, degrees), Is.Zero.Within(1), "it points away from the sticker");
        }

        var held = 0;
        // Counts how often a touch takes hold of the sticker. It is set to 0 before each tap, and
        // exactly 1 is expected.
        Signal.AddListener(SignalType.TransformStickerStart, (Sticker _) => held++);
        // The bin lies over the first one.
        foreach (var button in sticker.Handles[1..^1])
        {
            // Offsets from the middle as parts of the button's size. The edge is at 0.5, so 0.4
            // lies just inside each corner, where something on top would be noticed first.
            foreach (var corner in new Vector2[] { new(-0.4f), new(-0.4f, 0.4f), new(0.4f), new(0.4f, -0.4f) })
            {
                var place = sticker.StickerControls.Get<Canvas>().ScreenPoint(button, corner * button.Box!.Size);
                place /= App.Current.Get<Screen>().Size;
                held = 0;
                game.Tap(place.X, place.Y);
                game.Step(10);
                Assert.That(held, Is.EqualTo(1), $"{button.Name} {corner}");
            }
        }

        game.Advance(1);
        // The last handle is left out of the loop because tapping it takes the sticker away.
        game.Tap(sticker.Handles[^1]);
        game.Step(2);
        Assert.That(canvas.Stickers.HasStickers, Is.False);
    }
}
