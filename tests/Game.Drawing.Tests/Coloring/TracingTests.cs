using Pelmora.Coloring.Tracing;
using Pelmora.Content.DataFiles;
using Pelmora.Frame.Signals;

namespace Pelmora.Tests.Coloring;

public sealed class TracingTests
{
    private PaintingChild _child = null!;

    private TracingPage Page => _child.Table.Surface.Tracing!;

    /// <summary>The steps whose lines can be seen.</summary>
    private string Shown => string.Join(' ', Page.Steps.Index()
        .Where(step => step.Item.Splines.Any(line => line.Node.IsActive))
        .Select(step => step.Index));

    [SetUp]
    public void Begin()
    {
        _child = new("TracingBrowser");
        _child.Reach("TracingBrowserDialog");
        _child.Game.Tap(0.5f, 0.5f);
        _child.Reach("ColoringHud");
        _child.Game.Advance(4);
    }

    [TearDown]
    public void End() => _child.Dispose();

    [Test]
    public void AFinishedTracingBecomesAPageToColour()
    {
        _child.Draw();
        for (var step = 0; step < Page.Steps.Count; step++)
        {
            Assert.That(Shown, Is.EqualTo($"{step}"));
            _child.Game.Tap("Next");
            if (step < Page.Steps.Count - 1)
                _child.Game.Advance(6);
        }

        _child.Reach("BookBrowserDialog");
        Assert.That(_child.PageInFront, Does.StartWith("ucp_"));
        _child.OpenPage();
        Assert.That(_child.Table.PageType, Is.EqualTo(ColoringType.Coloring));
    }

    [Test]
    public void TheLinesShowOnThePaper()
    {
        var line = Page.Steps[0].Splines[0];
        var place = _child.Table.EnvCamera.WorldToViewport(line.Node.ToWorld(line.Spline.PointAt(0.3f)));

        Assert.That(_child.Game.ColorAt(place.X, place.Y), Is.Not.EqualTo(_child.Game.ColorAt(0.5f, 0.5f)));
    }

    [Test]
    public void TheStepsFollowUndoAndRedo()
    {
        _child.Draw();
        _child.Game.Tap("Next");
        _child.Game.Advance(5);
        _child.Draw();
        _child.Draw();
        var shown = new List<string> { Shown };
        foreach (var signal in new[] { SignalType.Undo, SignalType.Undo, SignalType.Undo, SignalType.Redo, SignalType.Redo })
        {
            Signal.Send(signal);
            shown.Add(Shown);
        }

        Assert.That(string.Join(", ", shown), Is.EqualTo("1, 1, 1, 0, 0, 1"));
    }

    [Test]
    public void ATracingThatIsGivenUpLeavesNoFile()
    {
        _child.Draw();
        _child.Game.Advance(3);
        Managers.LocationManager.GoBack();
        _child.Reach("TracingBrowserDialog");

        Assert.That(Directory.GetFiles(_child.Game.DataFolder, "fd_*", SearchOption.AllDirectories), Is.Empty);
    }
}
