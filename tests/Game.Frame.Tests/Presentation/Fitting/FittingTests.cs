/*
 * Checks things that depend on the shape of the window: a sign held at the edge of the camera's
 * view, a panel that grows with the window, and the crayons of the title scene. The first and the
 * last also resize the window while the game runs and step it before they look again.
 */
using System.Numerics;
using Pelmora.Engine.Animation;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Presentation.Fitting;

public sealed class FittingTests
{
    /// <summary>
    /// The camera sees 5 units up and down, and at 1280 by 800 it sees 5 * 1.6 = 8 to each side.
    /// The offset is added to the edge, so the left sign stands at -8 + 1 = -7.
    /// </summary>
    [TestCase(SnapToScreenEdge.Alignment.BottomRight, 0, 8, -5)]
    [TestCase(SnapToScreenEdge.Alignment.Left, 1, -7, 0)]
    public void ItHoldsOnToTheWindow(SnapToScreenEdge.Alignment alignment, float offset, float x, float y)
    {
        using var game = new HeadlessGame(1280, 800);
        var camera = new Node("Camera") { Position = new(0, 0, -10) }.Add<Camera>();
        (camera.IsOrthographic, camera.Size) = (true, 5);
        var snap = new Node("Sign") { Position = new(3, 3, 2) }.Add<SnapToScreenEdge>();
        (snap.ScreenAlignment, snap.Offset) = (alignment, new(offset, 0, 0));
        game.Step();
        Assert.That(snap.Node.Position, Is.EqualTo(new Vector3(x, y, 2)).Using<Vector3>(IsNear));

        App.Current.Get<Screen>().Resize(800, 800);
        game.Step(2);
        // In a square window the side edge is at 5 instead of 8, so the sign moves 3 towards the
        // middle, and its depth of 2 stays.
        Assert.That(snap.Node.Position, Is.EqualTo(new Vector3(x - 3 * MathF.Sign(x), y, 2)).Using<Vector3>(IsNear));
    }

    [TestCase(800, 800, 1)]
    [TestCase(1600, 900, 1.16f)]
    [TestCase(3000, 900, 1.3f)]
    public void ItGrowsWithTheWindow(int width, int height, float scale)
    {
        using var game = new HeadlessGame(width, height);
        var node = new Node("Panel");
        node.Add<AspectScaler>();

        // No step comes before this, so the scale must be set as soon as the component is added.
        Assert.That(node.LocalScale.X, Is.EqualTo(scale).Within(0.005));
    }

    [Test]
    public void TheCrayonsOfTheTitleComeWhenTheWindowBecomesWide()
    {
        using var game = new HeadlessGame(1024, 768);
        game.Start("TitleSplash");
        // The scene has to be at rest in the narrow window first, so that the resize is what
        // brings the crayons.
        game.Until(() => Launch.IsShowing("TitleSplash") && Launch.IsIdle);
        App.Current.Get<Screen>().Resize(1680, 720);
        game.Step(2);
        var heights = new[] { "PinkCrayon", "BlueCrayon" }
            .Select(crayon => HeadlessGame.Find(crayon)!.FindInChildren<ClipPlayer>()!.Node.WorldScale.X);
        Assert.That(heights, Is.All.EqualTo(1).Within(0.1));
    }

    private static bool IsNear(Vector3 one, Vector3 other) => Vector3.Distance(one, other) < 0.001f;
}
