/*
 * Plays the crayon sorting activity from the first hint to the truck that drives away, with the
 * base lesson supplying the running game, the place and the sounds heard. The hint holds the belt
 * at the start, so tests about sorting call SkipHint first, while tests about the hint wait for it
 * to play. Time moves only through Play, so a state is reached by waiting for a condition or by
 * advancing a number of seconds.
 */
using Pelmora.Activities.Lab;
using Pelmora.Activities.Lab.CrayonSort;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Platform;
using Pelmora.Testing.Watching;
using Pelmora.Tests.Activities.Learning;
using static Pelmora.Testing.FactoryWork;

namespace Pelmora.Tests.Activities.Lab;

public sealed class CrayonSortTests() : Lesson<CrayonSortLocation>("CrayonSortGame", District.Cave, 45, "CrayonSortSign")
{
    [Test]
    public void AVisitFillsTheBoxesAndTheTruckDrivesOff()
    {
        Play.Until(() => Managers.OnboardingManager.IsPlaying);
        // Losing and regaining the focus in the middle of the hint must neither start the belt nor
        // make the voice speak again.
        Lifecycle.Current.Focus(false);
        Lifecycle.Current.Focus(true);
        Assert.That((Place.Belt1.IsPaused, Heard("CrayonSort_DragCrayons")), Is.EqualTo((true, 1)));

        for (var round = 1; round <= 2; round++)
        {
            var sorted = Play.SortRound();
            Play.Until(() => Place.CutsceneCanvas.Node.IsActive);
            Assert.That(All<CrayonSortCrayon>(), Is.Empty);
            // Order does not matter here, but number and colour do: two red crayons sorted need
            // two active red ones on the truck.
            Assert.That(Place.TruckCrayons.Select(crayon => (crayon.Node.IsActive, crayon.Color)),
                Is.EquivalentTo(sorted.Select(color => (true, color))), "it takes away what was sorted");
            Play.Until(() => Place.IsPlaying);
            Assert.That((Place.CurrentRound, Dust.Count, Place.GetActiveBoxes().Count), Is.EqualTo((round, round, 2)));
        }

        GoBack();
        // Leaving after two rounds keeps the dust of both and reports no completed activity.
        Assert.That((Dust.Count, Completed.Count, Heard("CrayonSort_BoxComplete")), Is.EqualTo((2, 0, 10)));
        Assert.That(Managers.OnboardingManager.Viewed, Does.Contain("CrayonSortGame_DragDrop"));
    }

    [TestCase(true, 3, 2, TestName = "The last boxes finish a round with two belts")]
    [TestCase(false, 1, 1, TestName = "A single box can finish one, too")]
    public void TwoBelts(bool hasMoreBoxes, int boxes, int away)
    {
        // A single setting replaces the list before the hint is skipped, so the first round
        // already plays with it. One flag turns on the second and third box together.
        Place.RoundSettings =
            [new() { SecondBox = hasMoreBoxes, ThirdBox = hasMoreBoxes, SecondBelt = true, SwitchDirections = true,
                CrayonColorFromBoxChance = 80 }];
        SkipHint();
        // As many colours as boxes means that no two boxes ask for the same one.
        Assert.That(Place.GetActiveBoxes().Select(box => box.CurrentColor).Distinct().Count(), Is.EqualTo(boxes));
        Play.SortRound();
        Play.Advance(0.9f);
        // Below -12 a box counts as gone. With three boxes only two are that far down after 0.9
        // seconds, so this looks into the middle of the departure.
        Assert.That(Place.GetActiveBoxes().Count(box => box.Node.Position.Y < -12), Is.EqualTo(away));
        Play.Until(() => Place.IsPlaying);
        Play.Advance(2);
        // The boxes of the next round must have come up again.
        Assert.That(Place.GetActiveBoxes().Select(box => box.Node.Position.Y), Is.All.GreaterThan(-10));
    }

    [Test]
    public void WhoTouchesSomethingElseIsShownTheWayAgain()
    {
        Play.Until(() => Managers.OnboardingManager.IsPlaying);
        Play.Tap(0.5f, 0.95f);
        Play.Advance(1);
        // The tap ends the hint and lets the belt run. With no crayon dragged in the next twenty
        // seconds, the hint and its voice come a second time.
        Assert.That((Managers.OnboardingManager.IsPlaying, Place.Belt1.IsPaused), Is.EqualTo((false, false)));
        Play.Advance(20);
        Assert.That((Managers.OnboardingManager.IsPlaying, Heard("CrayonSort_DragCrayons")), Is.EqualTo((true, 2)));
    }

    [Test]
    public void TheHandFetchesOnlyCrayonsThatCanBeSeenWhole()
    {
        for (var hint = 0; hint < 8; hint++)
        {
            Play.Until(() => Hands.Shown != null);
            // The hand's starting place is taken as a share of the canvas width, so the limits of
            // 0.42 to either side hold for any screen size.
            var from = Hands.Shown!.Prompts[0].Positions[0].X / Hands.Shown.CanvasRef!.Size.X;
            Assert.That(from, Is.InRange(-0.42f, 0.42f), $"hint {hint}");
            // Touching elsewhere ends this hint, so the next turn of the loop looks at a new one.
            Play.Tap(0.5f, 0.95f);
            Play.Until(() => Hands.Shown == null);
        }
    }

    [Test]
    public void ACrayonThatCannotBeTakenYetHops()
    {
        Play.Until(() => RidingCrayons.Count > 0);
        // The hint has not been skipped, so the crayon must stay on the belt and only answer with
        // a sound.
        Play.Tap(RidingCrayons[0].Node);
        Assert.That((RidingCrayons.Count, Heard("Lab_Tap")), Is.EqualTo((1, 1)));
    }

    [Test]
    public void ACrayonOfAnotherColorFallsAndTheBoxSaysSo()
    {
        SkipHint();
        var box = Place.GetActiveBoxes()[0];
        // Waiting first makes sure that First below finds a crayon, for the colours on the belt
        // are not fixed.
        Play.Until(() => RidingCrayons.Any(crayon => crayon.CurrentColor != box.CurrentColor));
        var crayon = RidingCrayons.First(crayon => crayon.CurrentColor != box.CurrentColor);
        Drag(crayon.Node, box.Node);
        Assert.That((crayon.State, box.Incorrect.IsActive, Heard("CrayonSort_CrayonIncorrect")),
            Is.EqualTo((CrayonSortCrayonState.Dropped, true, 1)));
        // Both the fallen crayon and the sign on the box must be gone after this time.
        Play.Advance(2.5f);
        Assert.That((All<CrayonSortCrayon>().Count(one => one.State == CrayonSortCrayonState.Dropped), box.Incorrect.IsActive),
            Is.EqualTo((0, false)));
    }

    [Test]
    public void NothingHidesACrayonOnItsWayDownIntoTheBox()
    {
        SkipHint();
        var box = Place.GetActiveBoxes()[0];
        Play.Until(() => RidingCrayons.Any(crayon => crayon.CurrentColor == box.CurrentColor));
        var crayon = RidingCrayons.First(crayon => crayon.CurrentColor == box.CurrentColor);
        Drag(crayon.Node, box.Node);
        Play.Advance(1);
        // Sprites under a crayon are left out, or the crayon would be compared with itself.
        var belt = Place.Belt1.Node.FindAll<Sprite>().Where(part => part.Node.FindInParents<CrayonSortCrayon>() == null);
        Assert.That(crayon.State, Is.EqualTo(CrayonSortCrayonState.InBox));
        // Without the check for emptiness, a belt with no sprites found would pass unnoticed.
        Assert.That(belt.Select(part => part.Order), Is.Not.Empty.And.All.LessThan(crayon.Fill.Order));
    }

    [TestCase(false, -1)]
    [TestCase(true, 1)]
    public void CrayonsRideToTheEndOfTheBeltAndComeBackFromThePool(bool isReversed, int way)
    {
        SkipHint();
        Place.Belt1.Reversed = isReversed;
        Place.Belt1.StartBelt();
        Play.Until(() => RidingCrayons.Count > 0);
        var crayon = RidingCrayons[0];
        var start = crayon.Node.Position.X;
        Play.Advance(1);
        Assert.That(MathF.Sign(crayon.Node.Position.X - start), Is.EqualTo(way));
        // The same crayon object is followed through its pause: it goes inactive at the end of the
        // belt and active again when reused.
        Play.Until(() => !crayon.Node.IsActive);
        Play.Until(() => crayon.Node.IsActive);
        // It must come in at the side it rides away from: on the right, above zero, when it moves
        // left.
        Assert.That(MathF.Sign(crayon.Node.Position.X), Is.EqualTo(-way));
    }

    /// <summary>
    /// Completes the hint's step directly instead of dragging a crayon, then waits until the round
    /// plays and gives it 1.5 seconds more.
    /// </summary>
    private void SkipHint()
    {
        Managers.OnboardingManager.CompleteStep("DragDrop");
        Play.Until(() => Place.IsPlaying);
        Play.Advance(1.5f);
    }
}
