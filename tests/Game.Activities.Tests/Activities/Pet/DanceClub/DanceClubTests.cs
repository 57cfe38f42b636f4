/*
 * Plays the dance club as a child would: the dance-off, where a growing sequence of moves is
 * copied, and the freestyle, where a dance is recorded and played back. Open makes the visit and
 * chooses an album, after which the tests tap pads or buttons and wait for a turn, a panel or a
 * sound. Setup that the location reads on arrival, such as the high score, the pets or the season,
 * has to come before the visit. The results are read from the score meter, the saved score, the
 * sounds and the pet's animator.
 */
using System.Numerics;
using Pelmora.Activities.Pet;
using Pelmora.Activities.Pet.DanceClub;
using Pelmora.Engine.Input;
using Pelmora.Engine.Interface;
using Pelmora.Testing.Watching;
using static Pelmora.Testing.DanceOffs;

namespace Pelmora.Tests.Activities.Pet.DanceClub;

public sealed class DanceClubTests() : Outing<DanceLocation>("SimonDanceGame")
{
    /// <summary>
    /// Reads the state that the animator is going to, so a move can be checked two steps after the
    /// tap that asked for it.
    /// </summary>
    private static string PetMove => Moves.NextState().Name;

    /// <summary>
    /// In each case the child wins two rounds. The meter fills to 2 / best, at most 1, so a best of
    /// 8 gives 0.25. The crown and the fanfare need more than the best, so 2 against 2 leaves both
    /// with the old score.
    /// </summary>
    [TestCase(0, true, 1, TestName = "A first score fills the meter")]
    [TestCase(2, false, 1, TestName = "To equal the best is not to beat it")]
    [TestCase(8, false, 0.25f, TestName = "A lower score climbs its share")]
    public void TwoRoundsOfADanceOff(int best, bool isBeaten, float fill)
    {
        SaveUtil.Games.SetSimonHighScore(best);
        Open("VersusAlbum");
        Assert.That(Pet.Id, Is.EqualTo(Own.Id));
        for (var round = 1; round <= 2; round++)
        {
            Play.AwaitTurn(round);
            Assert.That(DanceOff.CountTextHolder.IsActive, Is.EqualTo(round > 1));
            foreach (var move in DanceOff.CurrentSequence)
            {
                Play.TapPad(move);
                Play.Step(2);
                // The last right move ends the round, so the pet may already be on its way to
                // Celebrate.
                Assert.That(PetMove, Is.EqualTo($"{move}").Or.EqualTo("Celebrate"));
                Play.Advance(0.3f);
            }

            // Too late to spoil anything.
            Play.TapPad(DanceOff.CurrentSequence[0] ^ DanceOffSequence.Direction.TopRight);
        }

        // Losing in the third round leaves the two rounds won as the score.
        Play.LoseDanceOff(round: 3);
        var meter = DanceOff.ScoreMeter;
        Assert.That((meter.ScoreMarker.Text.Content, meter.HighScoreMarker.Text.Content), Is.EqualTo(("2", $"{best}")));
        Assert.That((meter.ScoreMarker.Crown.IsActive, meter.HighScoreMarker.Crown.IsActive), Is.EqualTo((isBeaten, !isBeaten)));
        Assert.That(meter.ScoreMeterFill.LocalScale.Y, Is.EqualTo(fill).Within(0.001));
        Assert.That(Play.Sounds.Contains("DanceOff_NewHighScore"), Is.EqualTo(isBeaten));
        Assert.That(SaveUtil.Games.GetSimonHighScore(), Is.EqualTo(Math.Max(best, 2)));

        Play.Tap("PlayAgain");
        Play.AwaitTurn(round: 1);
        // The pet must be back at its starting place for the new game, wherever the lost one left
        // it.
        Assert.That(Pet.Node.LocalPosition, Is.EqualTo(Vector3.Zero));
    }

    [TestCase(0.1f)]
    [TestCase(0.6f)]
    public void PadsCanBeTappedWhileTheyStillTurnIn(float secondsIntoTurn)
    {
        Open("VersusAlbum");
        Play.AwaitTurn(round: 1);
        // The places are noted in the first round, with the pads at rest. Read during the turn-in,
        // they would follow the movement, and the test would not show that the final places can
        // already be touched.
        var pads = DanceOff.ButtonLights.Pads.Select(pad => (pad.Node, Place: Fingers.PlaceOf(pad.Node))).ToArray();
        Play.TapPad(DanceOff.CurrentSequence[0]);
        // The wait is counted from this moment: 0.5 + 2 * 0.8 + 0.25 is 2.35 seconds for the lead,
        // and then 0.1 or 0.6 into the child's turn.
        Play.Until(() => DanceOff.CurrentSequence.Count == 2 && DanceOff.InitialLights.Record.IsActive);
        // Until the lead has shown both moves.
        Play.Advance(0.5f + 2 * 0.8f + 0.25f + secondsIntoTurn);
        // The copy holds the loop to the two moves of this round, even if the last tap changes the
        // sequence.
        foreach (var move in DanceOff.CurrentSequence.ToArray())
        {
            var (pad, place) = pads[(int)move];
            var atRest = pad.Get<Image>().Picture;
            // The touch is split in two, because the pressed picture can only be seen while the
            // finger is down.
            Play.Touch(TouchPhase.Began, place, steps: 5);
            Assert.That(pad.Get<Image>().Picture, Is.Not.EqualTo(atRest), "it looks pressed");
            Play.Touch(TouchPhase.Ended, place, steps: 20);
        }

        Assert.That(DanceOff.CountText.Content, Is.EqualTo("2"));
    }

    [Test]
    public void AFingerThatCameDownBeforeItsTurnIsNoAnswer()
    {
        Open("VersusAlbum");
        Play.Until(() => DanceOff.InitialLights.Record.IsActive);
        Play.Advance(0.6f);
        // Relies on TopRight not being zero: the XOR then gives another move than the right one,
        // whichever was drawn, and the result serves as an index into the pads.
        var wrong = DanceOff.CurrentSequence[0] ^ DanceOffSequence.Direction.TopRight;
        var place = Fingers.PlaceOf(DanceOff.InitialLights.Pads[(int)wrong].Node);
        Play.Touch(TouchPhase.Began, place);
        // The finger stays down across the change of turn, and is lifted when the child's pads are
        // there. Neither end of the touch may count, so the right move afterwards still wins the
        // round.
        Play.Until(() => DanceOff.ButtonLights.Record.IsActive);
        Play.Touch(TouchPhase.Ended, place);
        Play.Advance(1);
        Play.TapPad(DanceOff.CurrentSequence[0]);
        Assert.That(DanceOff.CountText.Content, Is.EqualTo("1"));
    }

    [Test]
    public void TheWayOutIsDeafWhileItSlidesAway()
    {
        Visit((DestinationKey.PetId, Own.Id));
        Play.Until(() => Place.VersusRecord.LocalPosition.X < 0);
        Play.Tap("VersusAlbum");
        Play.Advance(0.3f);
        // Pressed 0.3 seconds after the album was chosen, while the way out is still sliding. Had
        // it been obeyed, the first turn would never come.
        Play.Press("Escape");
        Play.AwaitTurn(round: 1);
    }

    [Test]
    public void RoundsThatWereWonCountAlsoForWhoGoesBackInTheMiddle()
    {
        Open("VersusAlbum");
        Play.AwaitTurn(round: 1);
        // The first round has a single move, so one tap wins it. The score must be saved without
        // the game being lost.
        Play.TapPad(DanceOff.CurrentSequence[0]);
        Play.Advance(0.3f);
        Play.Tap("BackToRecords");
        Assert.That(SaveUtil.Games.GetSimonHighScore(), Is.EqualTo(1));
    }

    [Test]
    public void TheHandShowsTheFirstMoveAndLeavesTheOthersToTheChild()
    {
        Open("VersusAlbum");
        // The first call does the only move of round one, the second the first move of round two.
        // That is why only CurrentSequence[1] is left to tap below.
        Play.DoAsShown();
        Play.DoAsShown();
        Assert.That(DanceOff.CurrentSequence, Has.Count.EqualTo(2));
        Play.Advance(30);
        // The cast gives the null a type, without which the expected tuple would have none.
        Assert.That((Hands.Shown, DanceOff.InitialLights.Record.IsActive), Is.EqualTo(((object?)null, false)));
        Play.TapPad(DanceOff.CurrentSequence[1]);
        Play.AwaitTurn(round: 3);
    }

    [Test]
    public void WhoHasLostIsShownTheWayOnAndNotToldToCopyMoves()
    {
        Open("VersusAlbum");
        Play.LoseDanceOff(round: 1);
        var heard = Play.Sounds.Count();
        // A minute is long enough for a reminder to come up, and none of the dance-off's spoken
        // lines may be among the new sounds.
        Play.Advance(60);
        Assert.That(Play.Sounds.Skip(heard), Has.None.StartWith("DanceOff_VO"));
        Play.Until(() => Hands.Shown != null);
        Hands.Shown!.Obey(Play);
        Play.AwaitTurn(round: 1);
    }

    [Test]
    public void ThePetRepeatsWhatWasRecordedAndTheVisitIsPaid()
    {
        // No pet has this id, so the location must fall back on the first in the list.
        Open("FreestyleAlbum", petId: "Gone");
        Assert.That(Pet.Id, Is.EqualTo(Managers.PetBuilder.PetsList[0].Id));
        Play.Advance(4);
        Assert.That(Pet.Node.Forward.Z, Is.LessThan(-0.9f), "it faces the child");
        Play.Tap("Film");
        // Both are tapped before the recording runs. The later one, Dance4, is what the pet is
        // doing when it starts, so the playback must open with it.
        Play.Tap("Dance1");
        Play.Tap("Dance4");
        Play.Until(() => Place.DanceFreeStyle.RecordingUI.RecordingInProgressImage.IsActive);
        Play.Press("Escape");
        Assert.That(Managers.DialogManager.GetDialog("ConfirmMessageDialog"), Is.Null,
            "nobody is asked to close the game in the middle of a dance");
        Play.Advance(6);
        Play.Tap("Dance2");
        Play.Advance(2);
        Play.Tap("Dance2");
        Play.Advance(2);
        Play.Tap("Dance5");
        Play.Until(() => Place.DanceFreeStyle.PlaybackButton.IsActive);
        Play.Advance(0.5f);

        Play.Tap("Play");
        var shown = new List<string>();
        // The recorded changes lie at about 6, 8 and 10 seconds, and the samples fall between them
        // at 5.5, 7, 9 and 11. A second tap of the same button returns the pet to the plain Dance,
        // hence the third name.
        foreach (var seconds in new[] { 5.5f, 1.5f, 2, 2 })
        {
            Play.Advance(seconds);
            shown.Add(PetMove);
        }

        Assert.That(shown, Is.EqualTo(new[] { "Robot", "Shell", "Dance", "Waddle" }));
        // 11 seconds have been played by now, and the full bar stands for 30.
        Assert.That(Place.DanceFreeStyle.PlayProgress.FillAmount, Is.EqualTo(11 / 30f).Within(0.02));
        Play.Tap("ClosePlayback");
        Play.Advance(1);
        Assert.That(PetMove, Is.EqualTo("Dance"), "the dance stops with the playback");

        Play.Tap("BackToRecords");
        Play.Advance(1);
        Play.Tap("Top/Back");
        ArriveAt("World");
        // 15 * 55 / 120 is about 6.9, and the range leaves room for small differences in the
        // waits.
        Assert.That(Dust.Single(), Is.InRange(6, 7), "some 55 seconds, of 120 that would earn 15");
        Assert.That(Completed, Is.EqualTo(new[] { "SimonDanceGame" }));
        Assert.That(Play.Sounds, Does.Contain("Coloring_Finished"));
    }

    [Test]
    public void ASecondTouchOfTheCameraEndsTheRecording()
    {
        Open("FreestyleAlbum");
        Play.Advance(4);
        Play.Tap("Film");
        Play.Until(() => Place.DanceFreeStyle.RecordingUI.RecordingInProgressImage.IsActive);
        Play.Tap("Dance2");
        Play.Advance(2);
        Play.Tap("OnAir");
        // The short limit matters: without it, a recording that simply ran to its full length
        // would pass too.
        Play.Until(() => Place.DanceFreeStyle.PlaybackButton.IsActive, 3);
        Play.Advance(0.5f);
        Play.Tap("Play");
        Play.Advance(1);
        Assert.That(PetMove, Is.EqualTo("Shell"));
    }

    [Test]
    public void NobodyIsAskedForAMoveWhenARecordingEnds()
    {
        Open("FreestyleAlbum");
        Play.Advance(4);
        Play.Tap("Film");
        Play.Until(() => Place.DanceFreeStyle.RecordingUI.RecordingInProgressImage.IsActive);
        Play.Advance(2);
        // Only sounds from the end of the recording on are judged, as the same line may rightly
        // have been heard before.
        var heard = Play.Sounds.Count();
        Play.Tap("Dance2");
        Play.Until(() => Place.DanceFreeStyle.PlaybackButton.IsActive);
        Assert.That(Play.Sounds.Skip(heard), Has.None.EqualTo("DanceOff_VO_LetsDance"));
    }

    [Test]
    public void WhoHasRecordedADanceIsShownHowToSeeItAndTheWayOn()
    {
        Open("FreestyleAlbum");
        Play.Advance(4);
        Play.Tap("Film");
        Play.Until(() => Place.DanceFreeStyle.RecordingUI.RecordingInProgressImage.IsActive);
        // Ended as soon as it began, so the recording is very short and holds no tapped move.
        Play.Tap("OnAir");
        var heard = Play.Sounds.Count();
        Play.Advance(2);
        Assert.That(Play.Sounds.Skip(heard), Has.Some.EqualTo("DanceOff_VO_SeeYourDance"));
        Play.DoAsShown();
        Assert.That(Place.DanceFreeStyle.PlayProgress.FillAmount, Is.EqualTo(1), "it was short");
        Assert.That(Place.DanceFreeStyle.WayOn.IsActive);
        Play.DoAsShown();
        Assert.That(Place.DanceFreeStyle.PlaybackButton.IsActive, Is.False);
        Assert.That(Play.Sounds.Skip(heard), Has.None.EqualTo("DanceOff_VO_LetsDance"), "no moves were there to pick");
    }

    [Test]
    public void AGameThatWasLeftBeginsAfreshAlsoWithoutAPet()
    {
        Managers.PetBuilder.PetsList.Clear();
        Open("VersusAlbum");
        Play.LoseDanceOff(round: 1);
        Play.Tap("BackToRecords");
        Play.Advance(0.5f);
        Play.Tap("VersusAlbum");
        // The second album is touched right after the first. The first choice must stand, so the
        // freestyle stays hidden.
        Play.Tap("FreestyleAlbum");
        Play.AwaitTurn(round: 1);
        Assert.That((DanceOff.ScoreMeter.Node.IsActive, Place.DanceFreeStyle.Node.IsActive), Is.EqualTo((false, false)));
        Assert.That(Play.Sounds, Does.Not.Contain("DanceOff_VO_WhatKind"), "the child was quicker than the question");

        // As when the time for play is over.
        Leave();
        Assert.That(HeadlessGame.Find("NavigationDialog")!.IsActive);
    }

    /// <summary>
    /// Halloween shows its window without a gift. Winter does so only once the reward of Day3 is
    /// earned, and has no bars either way.
    /// </summary>
    [TestCase("halloween", false, true, true)]
    [TestCase("winter", false, false, false)]
    [TestCase("winter", true, true, false)]
    public void SeasonsChangeTheWindow(string season, bool hasGift, bool showsSeason, bool hasBars)
    {
        // The theme and the reward must be set before the visit, because the backgrounds are
        // checked as they stand on arrival.
        Managers.ThemeManager.ManuallySetActiveTheme(season);
        if (hasGift)
            SaveUtil.Events.EarnReward(AdventRewards.EventId + "Day3");
        Visit();
        var (view, frame) = (Place.Backgrounds[0], Place.ExtendedBackgrounds[0]);
        Assert.That(frame.Color == Managers.ThemeManager.CurrentTheme!.DanceOffBackgroundColor, Is.EqualTo(showsSeason));
        Assert.That(view.Bounds.Size.X / frame.Bounds.Size.X, Is.InRange(0.92, 1), "the view fills the frame");
        Assert.That(Place.Supports[0].IsActive, Is.EqualTo(hasBars));
    }

    /// <summary>
    /// Waits until the record has come to a negative X before tapping, and then until the selection
    /// has gone, so the caller starts with the chosen game. Without an id the child's own pet is
    /// brought.
    /// </summary>
    private void Open(string album, string? petId = null)
    {
        Visit((DestinationKey.PetId, petId ?? Own.Id));
        Play.Until(() => Place.VersusRecord.LocalPosition.X < 0);
        Play.Tap(album);
        Play.Until(() => !Place.DanceSelection.IsActive);
    }
}
