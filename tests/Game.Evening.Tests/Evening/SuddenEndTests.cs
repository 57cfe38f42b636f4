using System.Numerics;
using Pelmora.Activities.Arcade.Critters;
using Pelmora.Activities.Learning.RoboLogic;
using Pelmora.Activities.Pet.Dash;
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

    /// <param name="done">what quests and events have heard of it</param>
    [TestCase("RoboLogicGame", TestName = "Closing the window before a solved board is paid")]
    [TestCase("Catapillar", "CritterGame", TestName = "Closing it while the caterpillar dances on its empty leaf")]
    [TestCase("PetDash", "PetDash", TestName = "Closing it before the party for all crayons")]
    public void WhatIsStillBeingCelebratedIsPaidOnce(string place, params string[] done)
    {
        List<string> completed = [];
        using (var evening = new HeadlessGame(320, 200, _folder))
        {
            evening.Start(place);
            evening.Until(() => Launch.IsShowing(place) && Launch.IsIdle);
            FirstDay.Skip();
            FirstDay.TakePrizes();
            Signal.AddListener(SignalType.ActivityComplete, completed.Add);
            Win(evening);
            Assert.That(SaveUtil.Rewards.CreativityMeter, Is.Zero, "the meter waits for the end of the celebration");
            Lifecycle.Current.Close();
            evening.Until(() => Lifecycle.Current.HasEnded);
        }

        using var morning = new HeadlessGame(320, 200, _folder);
        morning.Start("PetsMap");
        morning.Until(() => Launch.IsShowing("PetsMap") && Launch.IsIdle);
        Assert.That(SaveUtil.Rewards.CreativityMeter, Is.EqualTo(15));
        Assert.That(completed, Is.SupersetOf(done));
    }

    private static void Win(HeadlessGame game)
    {
        switch (Managers.LocationManager.CurrentLocation)
        {
            case RoboLogicLocation board:
                game.LayPath();
                game.Tap(board.CannonButtonUp.Node);
                game.Until(() => !board.IsPlaying, seconds: 10);
                break;
            case CatapillarLocation:
                game.ClearTheLeaf();
                break;
            case PetDashLocation street:
                street.DashGameRef.TargetCrayons = 2;
                Managers.OnboardingManager.CompleteStep("Tap");
                game.Until(() => street.DashPlayer.CollectionCount == 2, seconds: 120);
                break;
        }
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
