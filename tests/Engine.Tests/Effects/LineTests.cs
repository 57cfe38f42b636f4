/*
 * Draws lines and trails on a page of 100 x 100 pixels and looks at chosen places to see whether
 * they are covered. Page sets up a view that reaches from -5 to 5 both ways, and Marks turns a
 * list of places into a string with an x for each bright one, so that an expected shape can be
 * read at a glance. Marks only looks at red; the trail test compares whole colours instead.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Effects;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Splines;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Tests.Effects;

public sealed class LineTests
{
    private static DrawingApp Page()
    {
        var app = new DrawingApp(100, 100);
        var camera = new Node("Camera") { LocalPosition = new(0, 0, -10) }.Add<Camera>();
        (camera.IsOrthographic, camera.Size) = (true, 5);
        return app;
    }

    /// <summary>Which of the places on the page, given from -5 to 5, are drawn on.</summary>
    private static string Marks(DrawingApp app, params Vector2[] places)
    {
        // Ten pixels make one unit and rows count upwards, so the place (3, 1) is pixel (80, 60).
        // A place at 5 would be pixel 100, just past the last.
        var picture = app.Look();
        return string.Concat(
            places.Select(place => picture.GetPixel((int)((place.X + 5) * 10), (int)((place.Y + 5) * 10)).R > 0.5f ? 'x' : '.'));
    }

    [TestCase(0, 1, false, "xxx..", TestName = "A whole line")]
    [TestCase(0, 1, true, "xxxx.", TestName = "Round ends reach out by half the width")]
    [TestCase(0, 0.4f, false, "xx...", TestName = "It grows from its beginning")]
    [TestCase(0.6f, 1, false, "..x..", TestName = "or goes to its end")]
    [TestCase(0.5f, 0.5f, true, ".....", TestName = "Nothing of it")]
    public void ALineShows(float from, float to, bool hasRoundEnds, string marks)
    {
        // The line runs from x = -3 to 3 and covers y from 0.5 to 1.5. With To at 0.4 it is 2.4
        // long and ends at -0.6; with From at 0.6 it begins at 0.6. Round ends carry it on to 3.5,
        // but a stretch without length gets no ends either.
        using var app = Page();
        new Node("Line") { Position = new(0, 1, 0) }.Add(new Line
        {
            Points = [new(-3, 0, 0), new(0, 0, 0), new(3, 0, 0)],
            Width = 1,
            From = from,
            To = to,
            HasRoundEnds = hasRoundEnds,
        });
        Assert.That(Marks(app, new(-2.8f, 1.3f), new(-1, 0.7f), new(2.8f, 1), new(3.3f, 1), new(0, 1.7f)), Is.EqualTo(marks));
    }

    [Test]
    public void APictureRepeatsAlongTheLine()
    {
        using var app = Page();
        // Black and white halves, as long as the line is wide.
        var dashes = Texture.FromPixels(2, 1, [255, 255, 255, 255, 0, 0, 0, 255]);
        (dashes.Wrap, dashes.Filter) = (Wrap.Repeat, Filter.Pixels);
        var line = (Line)new Node("Line").Add(new Line
        {
            Points = [new(-4, 0, 0), new(4, 0, 0)],
            Width = 1,
            Picture = new() { Texture = dashes, Size = new(2, 2) },
            IsTiled = true,
        });
        Vector2[] places = [new(-3.8f, 0), new(-3.3f, 0), new(-2.8f, 0), new(-2.3f, 0), new(3.2f, 0), new(3.7f, 0)];
        Assert.That(Marks(app, places), Is.EqualTo("x.x.x."));
        line.IsTiled = false;
        Assert.That(Marks(app, places), Is.EqualTo("xxxx.."));
    }

    [Test]
    public void ALineLooksEquallyWideFromEverywhere()
    {
        using var app = Page();
        var line = new Node("Line");
        line.Add(new Line { Points = [new(-4, 0, 0), new(4, 0, 0)], Width = 1 });
        line.LocalAngles = new(70, 0, 0);
        Assert.That(Marks(app, new(0, 0.4f), new(0, -0.4f)), Is.EqualTo("xx"));
        line.Get<Line>().IsFlat = true;
        // A flat line tilts with its node, so half its width shows as 0.5 x cos 70° = 0.17: 0.1 is
        // still on it and 0.4 is not.
        Assert.That(Marks(app, new(0, 0.4f), new(0, -0.4f), new(0, 0.1f)), Is.EqualTo("..x"));
    }

    [Test]
    public void ATrailKeepsWhatItsPointsWereGiven()
    {
        using var app = Page();
        var runner = new Node("Runner") { Position = new(-4, 0, 0) };
        var trail = (Trail)runner.Add(new Trail { Lifetime = 1, Width = 0.4f, Color = Color.Hex("FF0000") });
        for (var i = 0; i < 40; i++)
        {
            // The runner is at x = 0 by now, so the left half of the trail reaches 0.2 to either
            // side in red and the right half 1 in blue.
            if (i == 20)
                (trail.Width, trail.Color) = (2, Color.Hex("0000FF"));
            runner.Position += new Vector3(0.2f, 0, 0);
            app.Step();
        }

        string At(float x, float y) => app.ColorAt((x + 5) / 10, (y + 5) / 10);
        Assert.That((At(-2, 0), At(-2, 0.6f), At(2, 0.6f), At(2, 0)), Is.EqualTo(("FF0000", "000000", "0000FF", "0000FF")));
        // A second has 60 steps. The runner passed x = -2 at step 10, which makes that point 65
        // steps old now and past its lifetime; x = 2 was passed at step 30 and is only 45 old.
        app.Step(35);
        Assert.That((At(-2, 0), At(2, 0)), Is.EqualTo(("000000", "0000FF")), "the end goes first");
        trail.IsEmitting = false;
        app.Step(40);
        Assert.That(At(2, 0), Is.EqualTo("000000"));
    }

    [Test]
    public void ALineFollowsAPath()
    {
        using var app = Page();
        var path = (SplinePath)new Node("Path").Add(new SplinePath { Points = [new(-3, 0, 0), new(0, 3, 0), new(3, 0, 0)] });
        new Node("Line").Add(new Line { Path = path, Width = 0.6f, To = 0.5f });
        // Both halves of the path mirror each other, so To = 0.5 ends at the top, near (0, 3), and
        // the way down stays empty.
        Assert.That(Marks(app, new(-3, 0.2f), new(-0.3f, 3), new(2.8f, 0.4f)), Is.EqualTo("xx."));
    }
}
