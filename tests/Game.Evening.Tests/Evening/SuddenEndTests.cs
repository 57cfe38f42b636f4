using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Input;
using Pelmora.Engine.Platform;

namespace Pelmora.Tests.Evening;

/// <summary>Bedtime, in the middle of everything.</summary>
public sealed class SuddenEndTests
{
    private static readonly Vector2 WhalesBelly = new(0.5f, 0.45f);

    private string _folder = "";

    [SetUp]
    public void MakeFolder() => _folder = Directory.CreateTempSubdirectory("pelmora-evening-").FullName;

    [TearDown]
    public void DeleteFolder() => Directory.Delete(_folder, true);

    [Test]
    public void AStrokeThatWasNeverFinishedIsThereTheNextDay()
    {
        string paper;
        using (var evening = OpenLibrary())
        {
            evening.Until(() => Launch.IsShowing("Coloring") && Launch.IsIdle);
            evening.Advance(2);
            paper = evening.ColorAt(WhalesBelly.X, WhalesBelly.Y);
            var size = evening.App.Get<Screen>().Size;
            InputState.Current.Feed(0, TouchPhase.Began, (WhalesBelly - new Vector2(0.05f, 0)) * size);
            for (var step = 0; step <= 30; step++)
            {
                InputState.Current.Feed(0, TouchPhase.Moved, (WhalesBelly + new Vector2(0.002f * (step - 15), 0)) * size);
                evening.Step();
            }

            Lifecycle.Current.Close();
            evening.Until(() => Lifecycle.Current.HasEnded);
        }

        using var morning = OpenLibrary();
        morning.Until(() => Launch.IsShowing("ColoringPagePreviewDialog"));
        morning.Advance(0.5f);
        morning.Tap(0.32f, 0.28f);
        morning.Until(() => Launch.IsShowing("Coloring") && Launch.IsIdle);
        morning.Advance(2);
        Assert.That(morning.ColorAt(WhalesBelly.X, WhalesBelly.Y), Is.Not.EqualTo(paper));
    }

    /// <summary>And taps the page in the middle.</summary>
    private HeadlessGame OpenLibrary()
    {
        var game = new HeadlessGame(dataFolder: _folder);
        game.Start("BookBrowser");
        game.Until(() => Launch.IsShowing("BookBrowser") && Launch.IsIdle);
        game.Advance(2);
        game.Tap(0.47f, 0.25f);
        return game;
    }
}
