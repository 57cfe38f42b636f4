/*
 * Plays Color Pop, where balls are popped to fill the two glasses of a dialog and a cutscene then
 * paints markers. All tests but the first and the one without a dialog call SkipHint first, which
 * ends the onboarding and leaves the game running with balls about. Many then set spawn values on
 * Place, so that the case they need comes up soon.
 */
using System.Numerics;
using Pelmora.Activities.Lab.ColorPop;
using Pelmora.Tests.Activities.Learning;
using static Pelmora.Testing.FactoryWork;

namespace Pelmora.Tests.Activities.Lab;

public sealed class ColorPopTests() : Lesson<ColorPopLocation>("ColorPopGame", District.Clouds, 25, "ColorPopSign")
{
    private static ColorPop_Ctrl Dialog => Managers.DialogManager.GetDialog<ColorPop_Ctrl>("ColorPopDialog")!;
    /// <summary>
    /// Left comes first, so Glasses[0] is the left glass.
    /// </summary>
    private static ColorPopContainer[] Glasses => [Dialog.LeftContainer, Dialog.RightContainer];

    [Test]
    public void AVisitPaintsTheMarkersInTheColorsOfTheChild()
    {
        Play.Until(() => Managers.OnboardingManager.IsPlaying);
        // Single also demands that the hint shows exactly one ball.
        var held = All<ColorPopBall>().Single().Node.Position;
        Play.Advance(3);
        Assert.That(All<ColorPopBall>().Single().Node.Position, Is.EqualTo(held), "it waits for the child");
        Play.Tap(Glasses[0].Node);
        Assert.That(Heard("Lab_Tap"), Is.EqualTo(1), "the face on the glass answers");

        for (var round = 0; round < 2; round++)
        {
            var painted = Play.PopRound();
            Play.Until(() => Place.CutsceneGrp.Node.IsActive);
            Assert.That(Place.CutsceneColoredMarkers.Select(marker => marker.Fill.Color), Is.EqualTo(painted));
            // The count runs over the whole visit, so round 0 waits for the first end sound and
            // round 1 for the second.
            Play.Until(() => Heard("ColorPop_End") > round);
            Assert.That(Place.CutsceneColoredMarkers.Select(marker => marker.Fill.FillAmount), Is.All.EqualTo(1),
                "they are praised when they are full");
            Play.Until(() => Place.IsPlaying);
            Assert.That((Dust.Count, Dialog.RightContainer.Node.IsActive), Is.EqualTo((round + 1, true)));
        }

        GoBack();
        // Two rounds bring two dust, while no ActivityComplete is recorded for this game.
        Assert.That((Dust.Count, Completed.Count, Heard("ColorPop_End")), Is.EqualTo((2, 0, 2)));
        Assert.That(Managers.OnboardingManager.Viewed, Does.Contain("ColorPopGame_Swipe"));
    }

    /// <summary>
    /// The drag is 300 pixels long, so 0.3 s means 1000 pixels a second and 0.6 s means 500. The
    /// speed that counts as a swipe lies between them.
    /// </summary>
    [TestCase(0.3f, true)]
    [TestCase(0.6f, false, TestName = "A slow swipe is none")]
    public void ASwipePopsWhatItCrosses(float seconds, bool pops)
    {
        SkipHint();
        Place.InputAllowPressDrag = false;
        Play.Until(() => All<ColorPopBall>().Any(IsInReach));
        var at = Place.EnvCamera.WorldToScreen(All<ColorPopBall>().First(IsInReach).Node.Position);
        // Paused so that the ball stays at the measured place while the finger crosses it.
        Place.PauseGame();
        new Fingers(Play).Drag([new(at.X - 150, at.Y), new(at.X + 150, at.Y)], seconds);
        Assert.That(All<ColorPopBall>().Any(IsInReach), Is.EqualTo(!pops));
    }

    [Test]
    public void ATapPopsNoBallBehindTheFirst()
    {
        SkipHint();
        (Place.BallSpawnX, Place.BallMoveX, Place.BallMinMaxHeight, Place.BallSpeed) = (default, default, new(9, 9), new(3, 3));
        (Place.BallSpawnMultipleChance, Place.BallSpawnMultipleDelayTime) = (100, new(0.1f, 0.1f));
        // With equal heights and speeds, no sideways spread and several balls at a time, two soon
        // come within 0.5 of each other.
        ColorPopBall? first = null;
        Play.Until(() => (first = All<ColorPopBall>().Find(ball => IsInReach(ball) && All<ColorPopBall>().Exists(other =>
            other != ball && Vector2.Distance(Seen(ball), Seen(other)) < 0.5f))) != null);
        Play.Tap(first!.Node);
        // The colour of the tapped ball is left to chance, so either burst sound counts, but only
        // one may be heard.
        Assert.That(Heard("ColorPop_Burst") + Heard("ColorPop_Burst_Incorrect"), Is.EqualTo(1));

        // Depth is dropped, because the balls have to overlap as the player sees them.
        static Vector2 Seen(ColorPopBall ball) => ball.Node.Position.AsVector2();
    }

    [Test]
    public void ABallGoesBehindTheMachineWhenItNoLongerCoversIt()
    {
        SkipHint();
        bool IsInFront(ColorPopBall ball) => ball.Fill.Order > Place.CollectorRenderFront.Order;
        Play.Until(() => All<ColorPopBall>().Any(IsInFront));
        var ball = All<ColorPopBall>().First(IsInFront);
        Play.Until(() => !IsInFront(ball));
        // Checked at the moment the order changes: the lower edge of the ball must have reached
        // the sorting mark by then.
        Assert.That(ball.Fill.Bounds.Min.Y, Is.AtLeast(Place.CollectorLayerSortPos.Position.Y));
    }

    [Test]
    public void AnotherColorOnlySplashes()
    {
        SkipHint();
        // With no chance of a ball taking a glass's colour by design, an unwanted one turns up
        // quickly.
        Place.BallColorFromContainerChance = 0;
        Play.Until(() => All<ColorPopBall>().Any(ball => IsInReach(ball) && !IsWanted(ball, Glasses)));
        Play.Tap(All<ColorPopBall>().First(ball => IsInReach(ball) && !IsWanted(ball, Glasses)).Node);
        Assert.That((Heard("ColorPop_Burst_Incorrect"), Heard("ColorPop_Suction"), Glasses[0].CurrentFill),
            Is.EqualTo((1, 0, 0f)));
    }

    [Test]
    public void WhoLeavesWhileTheLastGlassFillsIsPaid()
    {
        SkipHint();
        Play.PopRound(Place.ObjectiveCount);
        // The last glass is still filling, so leaving now comes before the cutscene that would
        // follow.
        Assert.That(Place.IsCutscene, Is.False);
        GoBack();
        Assert.That(Dust, Has.Count.EqualTo(1));
    }

    [Test]
    public void LeavingDuringTheShowPaysForItAndBringsNoNextRound()
    {
        SkipHint();
        // Started directly, so the one payment comes from the show and not from a round played
        // before it.
        Place.PlayCutscene();
        Play.Advance(4);
        GoBack();
        Play.Advance(3);
        Assert.That(Dust, Has.Count.EqualTo(1));
    }

    [Test]
    public void WithoutItsDialogTheGameSaysSorryAndGoesBack()
    {
        GoBack();
        // Written while the player is outside, so that the next visit finds a dialog without a
        // controller.
        Play.Write("ColorPopDialog.xml", "<Node />");
        Managers.LocationManager.GoTo("ColorPopGame");
        Play.Until(() => Managers.DialogManager.IsActiveUI("GenericMessageDialog"));
        Play.ExpectError("does not have a DialogController");
        Play.Advance(1);
        Managers.DialogManager.Remove("GenericMessageDialog");
        Play.Until(() => Launch.IsShowing("World") && Launch.IsIdle);
    }

    /// <summary>
    /// Leaves the game unpaused and past its hint. A ball was in reach 0.3 s before the return, so
    /// callers that need one at a given moment look again.
    /// </summary>
    private void SkipHint()
    {
        Managers.OnboardingManager.CompleteStep("Swipe");
        Play.Until(() => Place.IsPlaying && !Managers.OnboardingManager.IsPlaying);
        Play.Until(() => All<ColorPopBall>().Any(IsInReach));
        if (Place.IsPaused)
            Place.UnpauseGame();
        Play.Advance(0.3f);
    }
}
