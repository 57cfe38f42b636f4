/*
 * Opens a location, resizes the window through three shapes, and measures the usable buttons that
 * do not lie under a RectMask. PlaceOf turns a button's box into a screen rectangle, which must
 * lie within the screen and be at least 132 wide and high. Faults are gathered over the shapes and
 * asserted once at the end, so that one run names each button that fails.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Interface;
using Pelmora.Engine.Interface.Controls;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Tests.Evening;

public sealed class WindowShapeTests
{
    /// <summary>1.5 centimetres on a screen of 13 inches, in reference pixels.</summary>
    private const float SmallestForSmallFingers = 132;

    /// <summary>
    /// From nearly square to wide: 4 to 3, 8 to 5 and 7 to 3.
    /// </summary>
    private static readonly (int Width, int Height)[] Shapes = [(1024, 768), (1280, 800), (1680, 720)];

    [TestCase("TitleSplash")]
    [TestCase("World")]
    [TestCase("BookBrowser")]
    [TestCase("FreeDrawBrowser")]
    [TestCase("GlowBrowser")]
    [TestCase("TracingBrowser")]
    [TestCase("Coloring")]
    [TestCase("Hatchery")]
    public void EveryButtonIsWholeAndLargeEnough(string location)
    {
        using var game = new HeadlessGame();
        game.Start(location);
        game.Until(() => Launch.IsShowing(location) && Launch.IsIdle);
        game.Advance(5);

        var faults = new List<string>();
        foreach (var (width, height) in Shapes)
        {
            game.App.Get<Screen>().Resize(width, height);
            game.Advance(1);
            // Read after the resize and the second that follows it, as the width depends on the
            // window's shape.
            var screen = new Rect(0, 0, game.App.Get<Screen>().Width, Screen.Height);
            var buttons = SceneTree.Current.FindAll<Button>().Where(button => button.IsUsable && !IsInRow(button.Node)).ToArray();
            // Without this a location that shows no buttons would pass.
            Assert.That(buttons, Is.Not.Empty);
            foreach (var button in buttons)
            {
                var place = PlaceOf(button.Node);
                if (!screen.Contains(place.Min) || !screen.Contains(place.Max))
                    faults.Add($"{width} x {height}: {button.Node.Path} is cut off at {place.Min} to {place.Max}");
                if (MathF.Min(place.Width, place.Height) < SmallestForSmallFingers)
                    faults.Add($"{width} x {height}: {button.Node.Path} is only {place.Width:0} x {place.Height:0}");
            }
        }

        Assert.That(faults, Is.Empty);
    }

    /// <summary>Rows go on beyond the edges, which says that there is more.</summary>
    private static bool IsInRow(Node node) => node.FindInParents<RectMask>() != null;

    private static Rect PlaceOf(Node node)
    {
        var canvas = node.FindInParents<Canvas>()!;
        // Mapping may swap the order of the corners, so the smaller and the larger coordinates are
        // sorted out afterwards.
        var (one, other) = (canvas.ScreenPoint(node, node.Box!.Rect.Min), canvas.ScreenPoint(node, node.Box.Rect.Max));
        return Rect.Between(Vector2.Min(one, other), Vector2.Max(one, other));
    }
}
