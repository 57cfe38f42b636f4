/*
 * Checks how a canvas measures itself in a headless app: its size in a given window, the way
 * between screen points and points on its parts, and where anchored parts stand. A change to the
 * window needs a step before the canvas shows it. The last test makes sure that steps in which
 * nothing changes allocate nothing.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Interface;
using Pelmora.Engine.Running;

namespace Pelmora.Engine.Tests.Interface;

public sealed class CanvasTests
{
    /// <summary>
    /// The canvas keeps 2048 or 1536 on the side it matches, and the window's shape gives the
    /// other: 1280 / 800 * 1536 = 2457.6, and by width 2048 * 800 / 1280 = 1280.
    /// </summary>
    [TestCase(1024, 768, CanvasMatch.Height, 2048, 1536)]
    [TestCase(1280, 800, CanvasMatch.Height, 2457.6f, 1536)]
    [TestCase(2100, 900, CanvasMatch.Height, 3584, 1536)]
    [TestCase(1280, 800, CanvasMatch.Width, 2048, 1280)]
    public void CanvasFillsTheWindow(int width, int height, CanvasMatch match, float canvasWidth, float canvasHeight)
    {
        using var app = new HeadlessApp();
        var canvas = app.ShowCanvas("", $"match='{match}'").Get<Canvas>();
        App.Current.Get<Screen>().Resize(width, height);
        app.Step();

        Assert.That((canvas.Size.X.Round(), canvas.Size.Y.Round()), Is.EqualTo((canvasWidth, canvasHeight)));
        // The factor relates to a height of 1536, not to the window's pixels: it is 1 when matched
        // by height, and 1.2 in the last case, where the height is 1280.
        Assert.That((canvas.ScaleFactor * canvas.Size.Y).Round(), Is.EqualTo(1536));
    }

    [TestCase("", 0, TestName = "Over the scene")]
    [TestCase("camera='#Eye'", 0, TestName = "Through a camera that looks aside from far away")]
    [TestCase("camera='#Eye'", -540, TestName = "A part that stands out of the plane")]
    public void ScreenPointsAndCanvasPointsMeet(string settings, float depth)
    {
        using var app = new HeadlessApp();
        app.Write("Scene.xml", $"""
            <Node>
              <Node name="Eye" position="700 30 -5" rotation="10 80 0"><Camera fieldOfView="60" /></Node>
              <Node name="Canvas"><Canvas {settings} /><Node name="Part" place="300 -200" size="50 50" /></Node>
            </Node>
            """);
        var canvas = app.Spawn("Scene").FindNode("Canvas")!;
        app.Step();
        var part = canvas.FindNode("Part")!;
        part.LocalPosition = part.LocalPosition with { Z = depth };

        var screen = canvas.Get<Canvas>().ScreenPoint(part, new(20, 10));
        // Goes back through the same part, so that its depth enters both ways alike.
        var back = canvas.Get<Canvas>().PointOn(part, screen)!.Value;

        Assert.That((back - new Vector2(20, 10)).Length(), Is.LessThan(0.1f));
        // In the plane, the part's place and the point on it simply add up: 300 + 20 and -200 + 10
        // from the middle. Out of the plane perspective shifts the point, and only the way there
        // and back is checked.
        if (depth == 0)
            Assert.That((screen - (App.Current.Get<Screen>().Size / 2 + new Vector2(320, -190))).Length(), Is.LessThan(0.1f));
    }

    [Test]
    public void PartsStandAtTheirAnchorsWhereverTheirParentTurns()
    {
        using var app = new HeadlessApp();
        app.Write("Book.xml", """<Node pivot="0.5 0" size="300 400"><Node name="Cover" anchor="Stretch" size="0 0" /></Node>""");
        var cover = app.ShowCanvas("<Use template='Book' name='Book' />").FindNode("Cover")!;
        // The pivot puts the book's origin at the middle of its lower edge, so the center of a
        // cover that fills its 400 is 200 above that.
        Assert.That(cover.LocalPosition, Is.EqualTo(new Vector3(0, 200, 0)));
    }

    [Test]
    public void ScreenAtRestCostsNoMemory()
    {
        using var app = new HeadlessApp();
        app.ShowCanvas("""
            <Node name="List" size="600 800"><RectMask /><ScrollView content="#Items" />
              <Node name="Items" anchor="StretchTop" pivot="0.5 1"><Column spacing="8" childWidth="Stretched" /><FitContent height="true" />
                <Node size="100 200"><Image /><Button><Pressed tint="FF0000" /></Button></Node>
                <Node size="100 200"><Image /><Toggle /><CanvasGroup alpha="0.5" /></Node>
                <Node size="100 900"><Grid /><Node /><Node /></Node>
              </Node>
            </Node>
            """);
        // Lets the layout settle first; what it allocates on the way is not counted.
        app.Step(60);

        var before = GC.GetAllocatedBytesForCurrentThread();
        app.Step(60);
        Assert.That(GC.GetAllocatedBytesForCurrentThread() - before, Is.Zero);
    }
}
