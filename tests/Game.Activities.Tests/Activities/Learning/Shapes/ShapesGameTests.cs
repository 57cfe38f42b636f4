/*
 * Plays the shapes game by touch through its two steps: tapping the shape that is asked for until
 * the row is full, then dragging the row's shapes onto the toy. Wanted, Choices, Row and TokenFor
 * look up what is on the screen, while CollectShapes and BuildToy pass quickly through a step that
 * a test does not examine. The tests follow the spoken requests, the payment, the help for a child
 * who waits, and what happens when the child leaves or drops a shape midway.
 */
using Pelmora.Activities.Learning.Shapes;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Platform;
using static Pelmora.Testing.ShapeBuilding;

namespace Pelmora.Tests.Activities.Learning.Shapes;

public sealed class ShapesGameTests() : Lesson<ShapesLocation>("ShapesGame", District.Neighborhood, 37, "ShapesGameSign")
{
    /// <summary>
    /// Keyed by the six digits of red, green and blue, so alpha must be cut off before a look-up.
    /// </summary>
    private static readonly Dictionary<string, string> ColorNames = new()
    {
        ["EE3340"] = "Red", ["FF8A33"] = "Orange", ["FFD43B"] = "Yellow", ["3FB35A"] = "Green", ["2F7BEE"] = "Blue",
        ["7340BD"] = "Purple", ["FF6FAE"] = "Pink",
    };

    [Test]
    public void ShapesAreAskedForCollectedAndBuiltIntoAToyUntilItIsPaidFor()
    {
        // Kept because the game puts another toy in its place once this one is paid for.
        var toy = Place.ShapeObject!;
        var hasPlayed = false;
        toy.AnimationCompleted += () => hasPlayed = true;
        foreach (var _ in toy.GetRequiredShapes())
        {
            // Time enough for the request to be spoken, so that the last two sounds are its colour
            // and its shape.
            Play.Advance(4.5f);
            var wanted = Wanted.ShapeColor;
            Assert.That(Play.Sounds.TakeLast(2),
                Is.EqualTo(new[] { $"Color_{ColorNames[wanted.Color.ToHex()[..6]]}", $"Shapes_Shape_{wanted.Shape}" }));
            // Chosen while the request stands, because the same node is tapped again after the
            // right one.
            var other = Choices.First(choice => choice != Wanted).Node;
            Play.Tap(other);
            Play.Tap(Wanted.Node);
            // Now nothing is asked, so nothing is wrong.
            Play.Tap(other);
            Play.Advance(2);
        }

        Play.Advance(4.5f);
        // Two wrong taps were made per shape, but only the one made before the right tap counts,
        // so there are as many complaints as shapes in the row.
        Assert.That(Heard("Shapes_Incorrect"), Is.EqualTo(Row.Count));
        Assert.That(Row.Select(token => token.ShapeColor.Shape), Is.EquivalentTo(toy.GetRequiredShapes()));
        foreach (var part in toy.Parts)
        {
            // An outline takes the colour in which its shape was collected.
            Assert.That(part.Outline.Color, Is.EqualTo(TokenFor(part).ShapeColor.Color));
            Drag(TokenFor(part).Node, part.Outline.Node);
        }

        Play.Until(() => Place.CurrentStep == ShapesStep.ShapeRequest);
        Assert.That(hasPlayed, Is.True, "the payment ends the round, and the toy has shown all it can");
        Assert.That(Dust, Is.EqualTo(new[] { 15 }));
        Play.Advance(3);
        Assert.That((Choices.Count, Row.Count, Place.ShapeObjBuildBG.Node.IsActive), Is.EqualTo((3, 0, false)));
        Assert.That(Place.ShapeObject!.Node.Name, Is.Not.EqualTo(toy.Node.Name));
        GoBack();
        // The second round was left unfinished, so no payment is added to the first.
        Assert.That((Dust.Count, Completed.Count), Is.EqualTo((1, 0)));
    }

    [Test]
    public void WhoLeavesAToyThatIsJustBuiltIsPaidOnce()
    {
        Play.CollectShapes();
        Play.BuildToy();
        Play.Until(() => Heard("Shapes_Solve") > 0);
        var toy = Place.ShapeObject;
        // Going back through the manager leaves the waiting to this test, which can then look at
        // the toy at the moment of payment, before the world shows.
        Managers.LocationManager.GoBack();
        Play.Until(() => Dust.Count > 0);
        Assert.That(Place.ShapeObject, Is.EqualTo(toy), "no other one begins");
        Play.Until(() => Launch.IsShowing("World") && Launch.IsIdle);
        Play.Advance(5);
        Assert.That(Dust, Is.EqualTo(new[] { 15 }));
    }

    [Test]
    public void AChestHoldsTheRoundAlsoWhenTheToyHasPlayed()
    {
        // With no earlier reward on record a chest is due, and its dialog opens with the payment.
        SaveUtil.Rewards.LastRewardTime = 0;
        var hasPlayed = false;
        Place.ShapeObject!.AnimationCompleted += () => hasPlayed = true;
        Play.CollectShapes();
        Play.BuildToy();
        Play.Until(() => hasPlayed);
        // The toy has finished playing, but the open dialog must keep the game in the building
        // step.
        Assert.That((Place.CurrentStep, Managers.DialogManager.IsActiveUI("RewardDialog")),
            Is.EqualTo((ShapesStep.BuildShapeObj, true)));

        Managers.DialogManager.Remove("RewardDialog");
        Play.Until(() => Place.CurrentStep == ShapesStep.ShapeRequest);
        // The chest makes this payment 100 instead of the usual 15.
        Assert.That(Dust, Is.EqualTo(new[] { 100 }));
    }

    [Test]
    public void WithoutAToyThatCanBeBuiltTheWayLeadsBack()
    {
        // The game is left first, so that it meets the empty list of colours when it is entered
        // again.
        GoBack();
        Managers.DataHub.GetData<ColorsData>()!.ShapesColors = [];
        Managers.LocationManager.GoTo("ShapesGame");
        Play.Until(() => Launch.IsShowing("ShapesGame"));
        // The game shows briefly, finds nothing to build and returns to the world by itself.
        Play.Until(() => Launch.IsShowing("World"));
        Assert.That(Play.TakeComplaints(), Has.Some.Contains("no toy that can be built"));
    }

    [Test]
    public void APartTakesOneShapeOfItsOwnKindAndAllOthersFlyHome()
    {
        Play.CollectShapes();
        var parts = Place.ShapeObject!.Parts;
        // Picks a part whose middle lies within no other part's bounds, so that a shape dropped
        // there cannot land on a neighbour.
        var part =
            parts.First(one => parts.All(other => other == one || !other.ColliderRef.Bounds.Contains(one.ShapePos.Position)));
        Drag(Row.First(token => token != TokenFor(part)).Node, part.Outline.Node);
        Play.Advance(1);
        Assert.That(part.Outline.Enabled);

        Drag(TokenFor(part).Node, part.Outline.Node, 0.1f);
        // The same part is served again at once, after a drag of only 0.1 seconds; it must still
        // be filled once, with one sound.
        Drag(TokenFor(part).Node, part.Outline.Node, 0.1f);
        Play.Advance(2);
        Assert.That(parts.Where(one => !one.Outline.Enabled), Is.EqualTo(new[] { part }));
        Assert.That(Heard("Shapes_DropShapeInPlace"), Is.EqualTo(1));

        Hold(Row[0].Node, Row[1].Node);
        // Losing focus interrupts the drag. The held shape must be back in the row, opaque, at
        // full size and open to touch.
        Lifecycle.Current.Focus(false);
        Play.Advance(2);
        Assert.That(All<ShapesShape>(), Is.EquivalentTo(Row));
        Assert.That(Row.All(token => token.ColliderRef.Enabled && token.Icon.Color.A == 1
            && MathF.Abs(token.Node.LocalScale.X - 1) < 0.001f));
    }

    [TestCase("Ear")]
    [TestCase("Wish")]
    public void TheWishIsSaidAgainToWhoAsks(string asked)
    {
        Play.Advance(5);
        var shape = $"Shapes_Shape_{Wanted.ShapeColor.Shape}";
        Play.Tap(HeadlessGame.Find(asked)!);
        Play.Advance(2);
        // Once for the request itself and once for the tap.
        Assert.That(Heard(shape), Is.EqualTo(2));
    }

    [Test]
    public void LaterWishesAreSaidAgainToWhoOnlyWaits()
    {
        Play.Advance(5);
        // Taking the first shape brings on a second request, so Wanted must be read anew below.
        Play.Tap(Wanted.Node);
        Play.Advance(7);
        var shape = $"Shapes_Shape_{Wanted.ShapeColor.Shape}";
        var heard = Heard(shape);
        // Half a minute of waiting must bring exactly one repeat, not a steady stream of them.
        Play.Advance(30);
        Assert.That(Heard(shape), Is.EqualTo(heard + 1));
    }

    [Test]
    public void AFingerThatSlipsOnAShapeIsJudgedOnce()
    {
        Play.Advance(5);
        // Dividing by the screen's size turns pixels into shares of the window, which TapClumsily
        // is given.
        var shape = Fingers.PlaceOf(Choices.First(choice => choice != Wanted).Node) / Play.App.Get<Screen>().Size;
        Play.TapClumsily(shape.X, shape.Y);
        Play.Advance(1);
        Assert.That(Heard("Shapes_Incorrect"), Is.EqualTo(1));
    }

    [Test]
    public void AShapeInTheRowAnswersATapAndCanStillBePulled()
    {
        Play.CollectShapes();
        var (shape, part) = (TokenFor(Place.ShapeObject!.Parts[0]), Place.ShapeObject.Parts[0]);
        var heard = Play.Sounds.Count();
        Play.Tap(shape.Node);
        Play.Step(2);
        // Skipping the sounds counted before the tap makes sure that an earlier request for this
        // shape is not taken for the answer.
        Assert.That(Play.Sounds.Skip(heard), Does.Contain($"Shapes_Shape_{shape.ShapeColor.Shape}"));
        Drag(shape.Node, part.Outline.Node);
        Play.Until(() => !part.Outline.Enabled);
    }

    [Test]
    public void AChildWhoHesitatesIsShownEachStepOnce()
    {
        Play.Advance(7);
        Assert.That((Heard("Shapes_TapThe"), Managers.OnboardingManager.IsPlaying), Is.EqualTo((1, true)));
        Play.CollectShapes();
        // Collecting the shapes must end the first demonstration; the second comes only after more
        // waiting.
        Assert.That(Managers.OnboardingManager.IsPlaying, Is.False);
        Play.Advance(5);
        Assert.That((Heard("Shapes_Step2_Instruction"), Managers.OnboardingManager.IsPlaying), Is.EqualTo((1, true)));

        var part = Place.ShapeObject!.Parts[0];
        Drag(TokenFor(part).Node, part.Outline.Node);
        Assert.That(Managers.OnboardingManager.Viewed, Is.SupersetOf(new[] { "ShapesGame_Tap", "ShapesGame_DragDrop" }));
    }

    [Test]
    public void TheHandBringsTheShapeThatIsStillMissing()
    {
        Play.CollectShapes();
        var parts = Place.ShapeObject!.Parts;
        // Leaves just the last part open, so the hand has one right shape to show and one place to
        // bring it to.
        foreach (var part in parts.SkipLast(1))
            Drag(TokenFor(part).Node, part.Outline.Node);
        Play.Advance(2);
        Assert.That(parts.Count(part => part.Outline.Enabled), Is.EqualTo(1));
        // The part is filled only if the hand leads from the right shape to the right place.
        Play.DoAsShown();
        Assert.That(parts.Count(part => part.Outline.Enabled), Is.Zero);
    }

    [Test]
    public void LeavingWhileAShapeFliesAsksForNothingMore()
    {
        Play.Advance(3);
        Play.Tap(Wanted.Node);
        // The tapped shape is still flying to the row when the game is left. No second request may
        // follow, and no shape or toy may remain.
        Play.Advance(1.1f);
        GoBack();
        Play.Advance(4);
        Assert.That((Heard("Shapes_BubbleAsk"), All<ShapesShape>().Count, All<ShapesObject>().Count), Is.EqualTo((1, 0, 0)));
    }
}
