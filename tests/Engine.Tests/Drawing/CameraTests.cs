/*
 * Checks the camera's arithmetic and its pictures. The first two tests convert places between
 * world, viewport and screen and ask what is in view, for which a HeadlessApp is enough. The last
 * one needs a DrawingApp, because it reads back pixels to see in which order cameras draw and when
 * a texture target is filled.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Tests.Drawing;

public sealed class CameraTests
{
    [TestCase(true, false)]
    [TestCase(false, false)]
    [TestCase(false, true)]
    public void PlacesGoToTheScreenAndBack(bool isOrthographic, bool isMirrored)
    {
        using var app = new HeadlessApp();
        app.App.Get<Screen>().Resize(1600, 1000);
        var node = new Node("Camera") { Position = new(3, 2, -8), WorldAngles = new(10, 30, 0) };
        var camera = node.Add<Camera>();
        (camera.IsOrthographic, camera.IsMirrored, camera.Viewport) = (isOrthographic, isMirrored, new(0.5f, 0, 0.5f, 1));

        var ahead = node.ToWorld(new(0, 0, 7));
        // The viewport is the right half of the window, so its middle lies at 0.5 + 0.25 = 0.75 of
        // the width, and the width is 1.6 heights. The third number is the distance ahead, 7.
        Assert.That(Vector3.Distance(camera.WorldToScreen(ahead), new(Screen.Height * 1.6f * 0.75f, Screen.Height / 2, 7)),
            Is.LessThan(0.01f));

        var aside = node.ToWorld(new(1, 2, 7));
        var screen = camera.WorldToScreen(aside);
        // The place lies one unit to the camera's right, so it shows right of the viewport's
        // middle, 1.2 heights, unless the picture is mirrored.
        Assert.That(screen.X > Screen.Height * 1.2f, Is.EqualTo(!isMirrored));
        Assert.That(Vector3.Distance(camera.ScreenToWorld(screen), aside), Is.LessThan(0.001f));
        Assert.That(Vector3.Distance(camera.ViewportToWorld(camera.WorldToViewport(aside)), aside), Is.LessThan(0.001f));

        var (origin, direction) = camera.ScreenRay(new(screen.X, screen.Y));
        // The cross product is zero where the place lies along the ray, whatever its distance.
        Assert.That(Vector3.Cross(direction, aside - origin).Length(), Is.LessThan(0.001f), "the ray goes through the place");
    }

    [Test]
    public void ATargetIsSeenInPixelsAndFromItsOwnShape()
    {
        using var app = new HeadlessApp();
        var camera = new Node("Camera").Add<Camera>();
        (camera.IsOrthographic, camera.Size, camera.Target) = (true, 2, new(400, 100));
        // Half the height is 2 units and the target is 4 times as wide as high, so x = 8 falls on
        // the right edge, pixel 400.
        Assert.That(camera.WorldToScreen(new(8, 0, 5)), Is.EqualTo(new Vector3(400, 50, 5)));
        // The box is 3 wide, so around 9 it begins at 7.5, inside the edge at 8; around 10 it
        // begins at 8.5, outside.
        Assert.That(camera.Sees(new(new(9, 0, 5), new(3))));
        Assert.That(camera.Sees(new(new(10, 0, 5), new(3))), Is.False);
        Assert.That(camera.Sees(new(new(0, 0, -5), new(3))), Is.False, "behind it");
    }

    [Test]
    public void CamerasDrawOverEachOtherAndIntoTheTexturesThatOthersShow()
    {
        using var app = new DrawingApp();
        var target = new RenderTarget(16, 16, samples: 4);
        var inner = new Node("Inner").Add<Camera>();
        (inner.Background, inner.Target) = (Color.Hex("FF0000"), target);
        Painting.Before(Color.Hex("0000FF"), list => Painting.Rectangle(list, new(0, 0, 80, 100), Color.White, target));
        // With an empty LayerMask this camera shows just its background, in the upper right part
        // of the window.
        var corner = new Node("Corner").Add<Camera>();
        (corner.Depth, corner.Background, corner.Viewport, corner.LayerMask) =
            (5, Color.Hex("00FF00"), new(0.75f, 0.5f, 0.25f, 0.5f), 0);

        app.Step();

        Assert.That(app.ColorAt(0.25f, 0.5f), Is.EqualTo("FF0000"), "what the other camera drew in this step");
        inner.Enabled = false;
        // The new colour would give away any drawing by the disabled camera; it must show up only
        // after Render is called.
        inner.Background = Color.Hex("FFFF00");
        app.Step();
        Assert.That(app.ColorAt(0.25f, 0.5f), Is.EqualTo("FF0000"), "it is switched off");
        inner.Render();
        Assert.That(app.ColorAt(0.25f, 0.5f), Is.EqualTo("FFFF00"), "on demand");
        Assert.That(app.ColorAt(0.6f, 0.5f), Is.EqualTo("0000FF"));
        Assert.That(app.ColorAt(0.9f, 0.9f), Is.EqualTo("00FF00"), "the second camera's part of the window");
        Assert.That(app.ColorAt(0.9f, 0.1f), Is.EqualTo("0000FF"));
    }
}
