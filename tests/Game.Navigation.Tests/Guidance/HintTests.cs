/*
 * Checks the hand that demonstrates gestures and the onboarding steps that are remembered as done.
 * Most tests build a small scene with Stage, start prompts through Hints.Play and let game time
 * pass. Seen turns the hand's animation and place into a short text, and Watch strings its changes
 * together, so a whole demonstration can be compared as one line. The test of completed steps runs
 * real locations instead, with two games in turn on one data folder.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Input;
using Pelmora.Engine.Scenes;
using static Pelmora.Guidance.OnboardingGesture;

namespace Pelmora.Tests.Guidance;

public sealed class HintTests
{
    private const string Player = "OnboardingGesturePlayer";

    private static OnboardingManager Hints => Managers.OnboardingManager;
    /// <summary>
    /// Looked up at each read, so that after a reset of the dialogs the new hand is found. Seen
    /// reads its members directly, so a hint must have been played before.
    /// </summary>
    private static OnboardingGesturePlayer_Ctrl Hand => (OnboardingGesturePlayer_Ctrl)Managers.DialogManager.GetDialog(Player)!;

    /// <summary>What the hand does and where, in whole units of the world.</summary>
    private static string Seen => Hand.CanvasGrp.Alpha > 0 && Hand.SpineSkeleton.Current() is { } now
        ? $"{now.Animation} {MathF.Round(Hand.Node.LocalPosition.X / 153.6f) + 0}{(Hand.SpineSkeleton.Node.LocalScale.X < 0 ? " mirrored" : "")}"
        : "-";

    /// <summary>
    /// Places 1 and 3 tell the gestures apart: a tap lets go at both, a drag stays pressed while it
    /// passes 2 and lets go at 3, and the others act only at the two places.
    /// </summary>
    [TestCase(TAP, "press 1, release 1, press 3, release 3")]
    [TestCase(DRAG, "press 1, press 2, press 3, release 3")]
    [TestCase(FLIP, "flip 1, flip 3")]
    [TestCase(SHAKE, "shake 1, shake 3")]
    [TestCase(PINCH, "pinch zoom 1, pinch zoom 3")]
    public void TheHandShowsAGestureRoundAfterRound(OnboardingGesture gesture, string round)
    {
        using var game = Stage();
        var rounds = 0;
        Hints.Play(null, new OnboardingGesturePrompt(gesture, [At(1), At(3)], Callback: () => rounds++));
        // The "-" between the rounds is the moment without a hand. The callback comes once per
        // round, so the watch ends with the second.
        Assert.That(Watch(game, () => rounds == 2), Is.EqualTo($"{round}, -, {round}"));
    }

    [Test]
    public void EachPromptHasItsOwnDelayAndSideAndCanBePlayedAgain()
    {
        using var game = Stage();
        var rounds = 0;
        // Only the second prompt has a callback, so rounds reaches 1 when both have been shown.
        OnboardingGesturePrompt[] prompts =
            [new(SHAKE, [At(-2)], FlipHand: true), new(SHAKE, [At(2)], Delay: 1, Callback: () => rounds++)];
        Hints.Play(null, prompts);
        game.Advance(2.8f);
        Assert.That(Seen, Is.EqualTo("-"));
        // The first run is broken off while no hand is visible. Playing the same prompts again
        // must begin with the first one, at -2, and not go on with the second.
        Hints.Play(null, prompts);
        Assert.That(Watch(game, () => rounds == 1), Is.EqualTo("shake -2 mirrored, -, shake 2"));
    }

    [Test]
    public void EveryRoundLooksLikeTheFirst()
    {
        using var game = Stage();
        var rounds = 0;
        Hints.Play(null, new OnboardingGesturePrompt(TAP, [At(0)], Callback: () => rounds++));
        // The first picture is taken 0.4 seconds after the start, the second 0.4 seconds after the
        // callback of the first round. Pixel (0, 0) serves as the background colour.
        game.Advance(0.4f);
        var first = game.Look();
        game.Until(() => rounds == 1);
        game.Advance(0.4f);
        var second = game.Look();
        // The glove, and where only the other gestures have a second one.
        Assert.That(new[] { first.GetPixel(690, 300), second.GetPixel(690, 300) }, Has.None.EqualTo(first.GetPixel(0, 0)));
        Assert.That(second.GetPixel(640, 550), Is.EqualTo(first.GetPixel(0, 0)));
    }

    [TestCase(0, TestName = "A hint that is stopped as it comes never appears")]
    [TestCase(70, TestName = "A hint that is stopped while it waits never appears")]
    public void Stopped(int steps)
    {
        using var game = Stage();
        var rounds = 0;
        Hints.Play(null, new OnboardingGesturePrompt(TAP, [At(1)], Delay: 2, Callback: () => rounds++));
        // Both step counts end within the two seconds of delay, so the hand has not yet appeared
        // when Stop is called.
        game.Step(steps);
        Hints.Stop();
        // Watch asks once per poll whether it is over, so this counts 300 polls in which nothing
        // may appear. The empty text is what Watch returns when it has seen no hand.
        var left = 300;
        Assert.That((Watch(game, () => --left == 0), rounds, Hints.IsPlaying), Is.EqualTo(("", 0, false)));

        // Here the hint is stopped from within its own callback, which must end it after a single
        // round.
        Hints.Play(null, new OnboardingGesturePrompt(TAP, [At(2)], Callback: Hints.Stop));
        Assert.That(Watch(game, () => !Hints.IsPlaying), Is.EqualTo("press 2, release 2"));
    }

    [Test]
    public void AHandThatPointsAtTheSceneStaysWhenTheWindowChanges()
    {
        using var game = Stage();
        Hints.Play(null, new OnboardingGesturePrompt(TAP, [At(1)]));
        game.Until(() => Hints.IsPlaying);
        game.App.Get<Screen>().Resize(1024, 768);
        game.Step(2);
        Assert.That(Hints.IsPlaying);
    }

    [Test]
    public void NoHandIsInTheWayOfAFingerAtWork()
    {
        using var game = Stage();
        Hints.Play(null, new OnboardingGesturePrompt(TAP, [At(1)]));
        game.Advance(0.2f);
        // The touch begins and is not ended, so the finger stays down for the rest of the test.
        // The hand has to vanish at first and return within four seconds although the finger still
        // rests there.
        game.Touch(TouchPhase.Began, new(100), steps: 2);
        Assert.That(Seen, Is.EqualTo("-"));
        game.Until(() => Seen != "-", seconds: 4);
        Assert.That(Seen, Does.EndWith(" 1"), "a thumb that only rests has nothing to do");
    }

    [Test]
    public void AHintWaitsUntilAQuestionIsAnswered()
    {
        using var game = Stage();
        var (question, isGiven) = (new Node("Question"), false);
        Hints.HintAfter(1, () => isGiven = true);
        Managers.SoundManager.Ask(question, "General_Button_Press");
        // The hint is due after one second, so five seconds show that the open question holds it
        // back. Once the question's node is destroyed, two steps are enough for it to come.
        game.Advance(5);
        Assert.That(isGiven, Is.False);
        question.Destroy();
        game.Step(2);
        Assert.That(isGiven);
    }

    [Test]
    public void ADragWithoutAnEndIsAnErrorAndShowsNothing()
    {
        using var game = Stage();
        // A drag needs a start and an end, and here there is one position. The error is logged and
        // the hand stays hidden, while IsPlaying remains true.
        Hints.Play(null, new OnboardingGesturePrompt(DRAG, [At(1)]));
        game.Advance(3);
        game.ExpectError("Not enough hand positions defined for DRAG gesture!");
        Assert.That((Seen, Hints.IsPlaying), Is.EqualTo(("-", true)));
    }

    [TestCase("Standard")]
    [TestCase("ForegroundDialog")]
    public void TheHandLiesOverADialogThatCameAfterItsFirstHint(string canvas)
    {
        using var game = Stage();
        Hints.Play(null, new OnboardingGesturePrompt(TAP, [At(1)]));
        game.Advance(0.2f);
        // The dialog is shown after the hand already exists. The second hint must bring the hand
        // onto the dialog's canvas with sibling index 1, which places it after the dialog and so
        // on top.
        Managers.DialogManager.ShowAsync("VoiceOverDialog", canvas);
        Hints.Play(null, new OnboardingGesturePrompt(TAP, [At(2)]), canvas);
        game.Advance(0.2f);
        Assert.That((Seen, Hand.Canvas, Hand.Node.SiblingIndex), Is.EqualTo(("press 2", canvas, 1)));
    }

    [Test]
    public void AStepIsDoneForGoodInItsOwnLocation()
    {
        // Both games use this folder, so the second can only know of the finished step through
        // what the first has saved. The first is disposed before the second starts.
        var folder = Directory.CreateTempSubdirectory();
        using (var game = new HeadlessGame(dataFolder: folder.FullName))
        {
            Arrive(game, "World");
            Assert.That(Hints.CheckStep("Tap"), Is.True);
            Hints.Play(null, new OnboardingGesturePrompt(TAP, [InView()]));
            game.Advance(0.3f);
            // CompleteStep takes the bare name and puts the location before it, while ResetStep
            // below takes the full key. A repeated "Tap" may be logged only once, and the empty
            // name must not count as a step.
            Array.ForEach(["Tap", "Tap", "", "Drag"], step => Hints.CompleteStep(step));
            Hints.ResetStep("World_Drag");
            game.Advance(0.3f);
            Assert.That(Seen, Is.EqualTo("-"));
            Assert.That(game.Logged.Count(line =>
                line.EndsWith("Completed onboarding step : World_Tap", StringComparison.Ordinal)), Is.EqualTo(1));
        }

        using (var game = new HeadlessGame(dataFolder: folder.FullName))
        {
            Arrive(game, "World");
            Assert.That((Hints.CheckStep("Tap"), Hints.CheckStep("Drag"), Hints.CheckStep("")), Is.EqualTo((false, true, true)));

            // This hint is still playing when the location changes, and its hand must not follow
            // to the title.
            Hints.Play(null, new OnboardingGesturePrompt(TAP, [InView()]));
            Managers.LocationManager.GoTo("TitleSplash");
            game.Until(() => Launch.IsShowing("TitleSplash"));
            // The key holds the location, so "Tap" is done as World_Tap but still open as
            // TitleSplash_Tap.
            Assert.That((Hints.CheckStep("Tap"), Seen), Is.EqualTo((true, "-")));

            // As after a merge with what another device has done.
            Managers.SaveManager.SaveFile!.Onboarding.AddViewed("TitleSplash_Tap");
            // The entry was written straight into the save file, past the manager; after the
            // refresh CheckStep must report it as done.
            Hints.Run(Hints.RefreshSaveData());
            Assert.That(Hints.CheckStep("Tap"), Is.False);
        }

        folder.Delete(recursive: true);

        static Vector3 InView() => Camera.Main!.ViewportToWorld(new(0.5f, 0.5f, 20));
    }

    [Test]
    public void TheHandComesAgainAfterAllDialogsWereRemoved()
    {
        using var game = Stage();
        Hints.Play(null, new OnboardingGesturePrompt(TAP, [At(1)]));
        game.Advance(0.2f);
        // Reset removes the hand along with the other dialogs, so the hint counts as ended and the
        // next Play has to bring up a hand anew.
        Hints.Run(Managers.DialogManager.Reset());
        game.Step();
        Assert.That(Hints.IsPlaying, Is.False);
        Hints.Play(null, new OnboardingGesturePrompt(TAP, [At(2)]));
        game.Advance(0.2f);
        Assert.That(Seen, Is.EqualTo("press 2"));
    }

    /// <summary>
    /// Gives a place in the world whose X reads as the same whole number in Seen, which divides the
    /// hand's local X by 153.6 and rounds: At(1) reads as 1. The added 0 in Seen turns a rounded -0
    /// into 0, which would otherwise print as "-0".
    /// </summary>
    private static Vector3 At(float x) => new(x, 0, 10);

    /// <summary>
    /// Builds the least that a hint needs: a main camera, two dialog canvases and the manager. The
    /// game comes first because the nodes go into its scene, and the caller has to dispose it. The
    /// orthographic camera keeps distances on screen independent of depth.
    /// </summary>
    private static HeadlessGame Stage()
    {
        var game = new HeadlessGame();
        new Node("Eye") { Tag = "MainCamera" }.Add<Camera>().IsOrthographic = true;
        game.AddDialogs("Standard", "ForegroundDialog");
        game.Add<OnboardingManager>();
        return game;
    }

    private static void Arrive(HeadlessGame game, string location)
    {
        game.Start(location);
        game.Until(() => Launch.IsShowing(location) && Launch.IsIdle);
    }

    /// <summary>
    /// Notes Seen whenever it differs from the last note, and asks isOver once per poll, after
    /// noting. The list counts as starting with "-", so a hidden hand at the beginning is left out,
    /// and one at the end is trimmed: "-", "press 1", "press 1", "release 1", "-" gives "press 1,
    /// release 1".
    /// </summary>
    private static string Watch(HeadlessGame game, Func<bool> isOver)
    {
        var seen = new List<string>();
        game.Until(() =>
        {
            if (seen.LastOrDefault("-") != Seen)
                seen.Add(Seen);
            return isOver();
        });
        return string.Join(", ", seen).TrimEnd(',', ' ', '-');
    }
}
