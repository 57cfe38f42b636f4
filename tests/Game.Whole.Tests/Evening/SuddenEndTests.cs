/*
 * Closes the game in the middle of a drawing and checks that a second game finds the colours
 * again. Both games of a test use the same temporary data folder, which is the only thing that
 * passes from one to the other. The first must have ended and been disposed of before the second
 * opens. The colour at one spot, read before and after, tells whether the stroke was kept.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Input;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Values;
using Pelmora.Frame;
using Pelmora.Activities.Pet.Hatchery;

namespace Pelmora.Tests.Evening;

/// <summary>Bedtime, in the middle of everything.</summary>
public sealed class SuddenEndTests
{
    /// <summary>
    /// A fraction of the screen, which is multiplied by its size where raw touches are fed.
    /// </summary>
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
            // The touch begins and moves but is never ended, so closing finds the stroke still
            // under way.
            InputState.Current.Feed(0, TouchPhase.Began, (WhalesBelly - new Vector2(0.05f, 0)) * size);
            // The 31 moves run from 0.03 left of the belly to 0.03 right of it, so the stroke
            // crosses the spot that is measured.
            for (var step = 0; step <= 30; step++)
            {
                InputState.Current.Feed(0, TouchPhase.Moved, (WhalesBelly + new Vector2(0.002f * (step - 15), 0)) * size);
                evening.Step();
            }

            Lifecycle.Current.Close();
            // Closing takes some frames, and the game must run on through them until it has ended.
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

    [Test]
    public void AnEggThatHasNotHatchedWaitsAsItWas()
    {
        var spot = new Vector2(0.5f, 0.6f);
        string shell, stroke;
        using (var evening = OpenHatchery())
        {
            Managers.LocationManager.GetCurrentLocation<HatcheryLocation>()!.SetBaseColor(Color.Hex("FFD43B"));
            BeginToDraw(evening);
            shell = evening.ColorAt(spot.X, spot.Y);
            evening.Drag(0.5f, spot - new Vector2(0.06f, 0), spot + new Vector2(0.06f, 0));
            evening.Advance(0.5f);
            stroke = evening.ColorAt(spot.X, spot.Y);
            Lifecycle.Current.Close();
            evening.Until(() => Lifecycle.Current.HasEnded);
            evening.ExpectWarning("HatcheryEgg does not exist");
        }

        using var morning = OpenHatchery();
        BeginToDraw(morning);
        // Without this difference the next check would also pass for an egg on which nothing was
        // ever drawn.
        Assert.That(stroke, Is.Not.EqualTo(shell));
        Assert.That(morning.ColorAt(spot.X, spot.Y), Is.EqualTo(stroke));
    }

    /// <summary>
    /// Comes back with the confirm dialog open, which is where BeginToDraw expects to find its
    /// button.
    /// </summary>
    private HeadlessGame OpenHatchery()
    {
        var game = new HeadlessGame(dataFolder: _folder);
        game.Start("Hatchery");
        game.Until(() => Launch.IsShowing("HatcheryConfirmDialog") && Launch.IsIdle);
        game.Advance(1);
        return game;
    }

    private static void BeginToDraw(HeadlessGame game)
    {
        game.Tap("Ready");
        game.Until(() => Launch.IsShowing("ColoringHud") && Launch.IsIdle);
        game.Advance(2);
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
