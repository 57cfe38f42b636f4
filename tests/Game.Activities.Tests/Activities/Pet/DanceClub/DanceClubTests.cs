using System.Numerics;
using Pelmora.Activities.Pet.DanceClub;

namespace Pelmora.Tests.Activities.Pet.DanceClub;

public sealed class DanceClubTests
{
    private DanceVisit _visit = null!;
    private DanceLocation _club = null!;

    private HeadlessGame Game => _visit.Game;
    private DanceOffSequence DanceOff => _club.DanceOffSequence;
    private static string PetMove => DanceVisit.Moves.NextState().Name;

    [SetUp]
    public void Begin() => _visit = new();

    [TearDown]
    public void End() => _visit.Dispose();

    [TestCase(0, true, 1, TestName = "A first score fills the meter")]
    [TestCase(2, false, 1, TestName = "To equal the best is not to beat it")]
    [TestCase(8, false, 0.25f, TestName = "A lower score climbs its share")]
    public void TwoRoundsOfADanceOff(int best, bool isBeaten, float fill)
    {
        SaveUtil.Games.SetSimonHighScore(best);
        Open("VersusAlbum");
        Assert.That(DanceVisit.Pet.Id, Is.EqualTo(_visit.PetId));
        for (var round = 1; round <= 2; round++)
        {
            AwaitTurn(round);
            foreach (var move in DanceOff.CurrentSequence)
            {
                TapPad(move);
                Game.Step(2);
                Assert.That(PetMove, Is.EqualTo($"{move}").Or.EqualTo("Celebrate"));
                Game.Advance(0.3f);
            }

            // Too late to spoil anything.
            TapPad(DanceOff.CurrentSequence[0] ^ DanceOffSequence.Direction.TopRight);
        }

        Lose(round: 3);
        var meter = DanceOff.ScoreMeter;
        Assert.That((meter.ScoreMarker.Text.Content, meter.HighScoreMarker.Text.Content), Is.EqualTo(("2", $"{best}")));
        Assert.That((meter.ScoreMarker.Crown.IsActive, meter.HighScoreMarker.Crown.IsActive), Is.EqualTo((isBeaten, !isBeaten)));
        Assert.That(meter.ScoreMeterFill.LocalScale.Y, Is.EqualTo(fill).Within(0.001));
        Assert.That(Game.Sounds.Contains("DanceOff_NewHighScore"), Is.EqualTo(isBeaten));
        Assert.That(SaveUtil.Games.GetSimonHighScore(), Is.EqualTo(Math.Max(best, 2)));

        Game.Tap("PlayAgain");
        AwaitTurn(round: 1);
        Assert.That(DanceVisit.Pet.Node.LocalPosition, Is.EqualTo(Vector3.Zero));
    }

    [Test]
    public void ThePetRepeatsWhatWasRecordedAndTheVisitIsPaid()
    {
        Open("FreestyleAlbum", petId: "Gone");
        Assert.That(DanceVisit.Pet.Id, Is.EqualTo(Managers.PetBuilder.PetsList[0].Id));
        Game.Advance(4);
        Assert.That(DanceVisit.Pet.Node.Forward.Z, Is.LessThan(-0.9f), "it faces the child");
        Game.Tap("Film");
        Game.Tap("Dance1");
        Game.Tap("Dance4");
        Game.Until(() => _club.DanceFreeStyle.RecordingUI.RecordingInProgressImage.IsActive);
        Game.Advance(6);
        Game.Tap("Dance2");
        Game.Advance(2);
        Game.Tap("Dance2");
        Game.Advance(2);
        Game.Tap("Dance5");
        Game.Until(() => _club.DanceFreeStyle.PlaybackButton.IsActive);
        Game.Advance(0.5f);

        Game.Tap("Play");
        var shown = new List<string>();
        foreach (var seconds in new[] { 5.5f, 1.5f, 2, 2 })
        {
            Game.Advance(seconds);
            shown.Add(PetMove);
        }

        Assert.That(shown, Is.EqualTo(new[] { "Robot", "Shell", "Dance", "Waddle" }));
        Assert.That(_club.DanceFreeStyle.PlayProgress.FillAmount, Is.EqualTo(11 / 30f).Within(0.02));
        Game.Tap("ClosePlayback");
        Game.Advance(1);
        Assert.That(PetMove, Is.EqualTo("Dance"), "the dance stops with the playback");

        Game.Tap("BackToRecords");
        Game.Advance(1);
        Assert.That(_visit.Leave(), Is.InRange(44, 50), "some 55 seconds, of 120 that would fill the meter on a new day");
        Assert.That(_visit.Completed, Is.EqualTo(new[] { "SimonDanceGame" }));
        Assert.That(Game.Sounds, Does.Contain("Coloring_Finished"));
    }

    [Test]
    public void AGameThatWasLeftBeginsAfreshAlsoWithoutAPet()
    {
        Managers.PetBuilder.PetsList.Clear();
        Open("VersusAlbum");
        Lose(round: 1);
        Game.Tap("BackToRecords");
        Game.Advance(0.5f);
        Game.Tap("VersusAlbum");
        Game.Tap("FreestyleAlbum");
        AwaitTurn(round: 1);
        Assert.That((DanceOff.ScoreMeter.Node.IsActive, _club.DanceFreeStyle.Node.IsActive), Is.EqualTo((false, false)));
        Assert.That(Game.Sounds, Does.Not.Contain("DanceOff_VO_WhatKind"), "the child was quicker than the question");

        // As when the time for play is over.
        Managers.LocationManager.GoTo("ArcadeMap");
        Game.Until(() => Launch.IsShowing("ArcadeMap") && Launch.IsIdle);
        Assert.That(HeadlessGame.Find("NavigationDialog")!.IsActive);
    }

    [TestCase("halloween", false, true, true)]
    [TestCase("winter", false, false, false)]
    [TestCase("winter", true, true, false)]
    public void SeasonsChangeTheWindow(string season, bool hasGift, bool showsSeason, bool hasBars)
    {
        Managers.ThemeManager.ManuallySetActiveTheme(season);
        if (hasGift)
            SaveUtil.Events.EarnReward(AdventRewards.EventId + "Day3");
        _club = _visit.Enter<DanceLocation>("SimonDanceGame");
        var (view, frame) = (_club.Backgrounds[0], _club.ExtendedBackgrounds[0]);
        Assert.That(frame.Color == Managers.ThemeManager.CurrentTheme!.DanceOffBackgroundColor, Is.EqualTo(showsSeason));
        Assert.That(view.Bounds.Size.X / frame.Bounds.Size.X, Is.InRange(0.92, 1), "the view fills the frame");
        Assert.That(_club.Supports[0].IsActive, Is.EqualTo(hasBars));
    }

    private void Open(string album, string? petId = null)
    {
        _club = _visit.Enter<DanceLocation>("SimonDanceGame", petId);
        Game.Until(() => _club.VersusRecord.LocalPosition.X < 0);
        Game.Tap(album);
        Game.Until(() => !_club.DanceSelection.IsActive);
    }

    private void AwaitTurn(int round)
    {
        Game.Until(() => DanceOff.CurrentSequence.Count == round && DanceOff.InitialLights.Record.IsActive);
        Game.Until(() => DanceOff.ButtonLights.Record.IsActive);
        Game.Advance(0.6f);
    }

    private void TapPad(DanceOffSequence.Direction pad) => Game.Tap(DanceOff.ButtonLights.Pads[(int)pad].Node);

    private void Lose(int round)
    {
        AwaitTurn(round);
        TapPad(DanceOff.CurrentSequence[0] ^ DanceOffSequence.Direction.TopRight);
        Game.Until(() => DanceOff.PlayAgainButton.IsActive);
        Game.Advance(0.5f);
    }
}
