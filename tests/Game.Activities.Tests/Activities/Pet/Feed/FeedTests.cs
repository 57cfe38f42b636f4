/*
 * Feeds the pet by simulated touch and checks its reaction, the reward, the hints and how treats
 * behave as physical bodies. After Visit, a treat is ordered with a button, sprayed on the plate
 * and carried to the mouth; MakeTreat and Feed do this in one go, while other tests take the steps
 * singly. Place.Request holds the current wish, and a treat that meets it in shape and flavour
 * pays and brings the next wish. Drag and Hold take positions in the world, whereas Play.Drag and
 * Play.Tap take fractions of the screen.
 */
using System.Numerics;
using Pelmora.Activities.Pet;
using Pelmora.Activities.Pet.Feed;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Input;
using Pelmora.Engine.Physics;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;
using Pelmora.Testing.Watching;

namespace Pelmora.Tests.Activities.Pet.Feed;

public sealed class FeedTests() : Outing<PetFeedLocation>("PetFeed")
{
    /// <summary>
    /// Counts active nodes because the list also holds buttons that have yet to be earned.
    /// </summary>
    private static int ButtonsShown => Place.TreatButtons.Count(button => button.Node.IsActive);
    /// <summary>
    /// Covers treats under the spawn point, not the heap in the jar, which hangs below
    /// Treats.SpawnTargets. Inactive ones may be among them, so a test that counts what is visible
    /// filters again.
    /// </summary>
    private static List<PetTreat> Ordered => Place.TreatSpawn.FindAll<PetTreat>();
    private static Vector3 Mouth => Place.ChompTrigger.Node.Position;

    [Test]
    public void EveryWishThatIsMetPaysAndBringsAnotherButton()
    {
        // Read before the visit and compared after leaving, so any gravity the feeding place sets
        // must be put back when it closes.
        var gravity = PhysicsWorld.Current.Gravity;
        Visit();
        Play.Advance(11);
        Assert.That(Play.Sounds, Has.Some.StartsWith("Feeding_FTUE_TapTreat"));
        // The number of buttons expected before each of five feedings: it starts at 3, grows by
        // one for each wish met and stops at 6.
        foreach (var buttons in (int[])[3, 4, 5, 6, 6])
        {
            Assert.That(ButtonsShown, Is.EqualTo(buttons));
            Play.Feed(Play.MakeTreat(Place.Request));
            Assert.That(PetState, Is.EqualTo("EatReactEnjoy"));
            // Lets the reaction end and the next wish arrive; Place.Request is read again at the
            // top of the next round.
            Play.Advance(4.6f);
        }

        // Who does not wait for the last one gets it, too.
        Play.Feed(Play.MakeTreat(Place.Request));
        Assert.That(GoBack(), Is.EqualTo(Own.Id));
        // Five feedings in the loop and one just before leaving make six payments of 8 and six
        // completions, so going back early must not swallow the last.
        Assert.That(Dust, Is.EqualTo(Enumerable.Repeat(8, 6)));
        Assert.That(Completed, Is.EqualTo(Enumerable.Repeat("PetFeed", 6)));
        Assert.That(Managers.OnboardingManager.Viewed,
            Is.SupersetOf(["PetFeed_TapForTreat", "PetFeed_DragAndTapSpray", "PetFeed_DragTreatToFeed"]));
        Assert.That(PhysicsWorld.Current.Gravity, Is.EqualTo(gravity));
    }

    [TestCase(true, false, "EatReactMeh", "Feeding_WrongFlavor", TestName = "The right treat without its flavour")]
    [TestCase(false, true, "EatReactMeh", "Feeding_WrongShape", TestName = "The right flavour on another treat")]
    [TestCase(false, false, "EatReactDisgust", "Feeding_Wrong", TestName = "Neither")]
    public void AMissChangesNothing(bool isShape, bool isFlavor, string reaction, string verdict)
    {
        Visit();
        // Kept to show at the end that a miss leaves the wish as it was, along with the 3 buttons
        // and the empty rewards.
        var wish = Place.Request;
        var other = Place.TreatButtons.First(button => button.TreatId != wish.TreatId).TreatId;
        Play.Feed(Play.MakeTreat(new(isShape ? wish.TreatId : other, isFlavor ? wish.FlavorId : "")));
        Assert.That(PetState, Is.EqualTo(reaction));
        Play.Advance(5);
        // The part after the dash is cut off and the rest compared as a whole. That keeps
        // "Feeding_Wrong" from being satisfied by "Feeding_WrongFlavor", as a test of the
        // beginning would allow.
        Assert.That(Play.Sounds.Select(sound => sound.Split('-')[0]), Does.Contain(verdict));
        Assert.That((Place.Request, ButtonsShown, Dust.Count, Completed.Count), Is.EqualTo((wish, 3, 0, 0)));
    }

    [Test]
    public void WhoFeedsAsTheHandShowsFeedsWhatIsWished()
    {
        Visit();
        // If the wished flavour is already chosen, the test moves on by one, so the hand has to
        // lead back to it in every run.
        if (Place.Flavor.TapsTo(Place.Request.FlavorId) == 0)
            Play.Tap("NextFlavor");
        for (var hand = 0; hand < 3; hand++)
            Play.DoAsShown();
        Play.Advance(8);
        Assert.That(Play.Sounds, Has.Some.StartsWith("Feeding_Correct"));
    }

    [Test]
    public void WhatTheHandShowsIsStillRightAfterAnotherFlavorWasChosen()
    {
        Visit();
        var treat = Play.OrderTreat(Place.Request.TreatId);
        // The flavour must change after the hand has appeared, since the point is that a hint
        // already on show adapts to the new choice.
        Play.Until(() => Hands.Shown != null, seconds: 20);
        Play.Tap("NextFlavor");
        Play.DoAsShown();
        Assert.That(treat.FlavorId, Is.EqualTo(Place.Request.FlavorId));
    }

    [Test]
    public void WhoHasFedATreatAsItCameIsToldToMakeAnother()
    {
        Visit();
        // The treat goes to the mouth straight from the button, without plate or spray. The single
        // hint that follows must ask for a new treat, because the fed one no longer exists.
        Play.Feed(Play.OrderTreat(Place.Request.TreatId));
        Play.Advance(11);
        Assert.That(Play.Sounds.Where(sound => sound.StartsWith("Feeding_FTUE")), Is.EqualTo(["Feeding_FTUE_TapTreat"]),
            "there is none to put on the plate");
    }

    [Test]
    public void MostSloppyTossesAreCaught()
    {
        const int Tosses = 24;
        Visit();
        // A fixed seed gives the same 24 tosses in every run, so a changed count comes from
        // changed behaviour and not from luck.
        var (hand, caught) = (new Chance(7), 0);
        for (var i = 0; i < Tosses; i++)
        {
            var treat = Play.OrderTreat(Place.Request.TreatId);
            // Starts at the far left or far right, so both directions are tried.
            var from = treat.Node.Position = new(hand.Pick([-5.5f, 5.5f]), -3.2f, -2.4f);
            Play.Advance(0.5f);
            // Roughly at the face, at any speed, and let go somewhere on the way.
            var aim = Mouth + new Vector3(hand.Range(-1f, 1), hand.Range(-1f, 2.5f), -1);
            // The release point lies between 55 and 105 percent of the way to the aim, so some
            // throws are let go early and some slightly beyond it. The first number varies how
            // long the drag takes, and with it the speed.
            Drag(hand.Range(0.15f, 0.5f), treat.Node.Position, Vector3.Lerp(from, aim, hand.Range(0.55f, 1.05f)));
            Play.Advance(4.5f);
            // An eaten treat no longer exists, so whatever still exists after the wait has missed.
            caught += treat.Exists() ? 0 : 1;
            treat.Node.Destroy();
        }

        TestContext.Out.WriteLine($"{caught} of {Tosses}");
        // 60 percent of 24 is 14.4, so at least 15 throws must be caught.
        Assert.That(caught, Is.GreaterThan(Tosses * 0.6f));
    }

    [Test]
    public void ATreatIsNeitherBittenFromTheHandNorLostBeyondTheEdges()
    {
        Visit();
        var treat = Play.OrderTreat(Place.Request.TreatId);
        // Its last fall is still being watched when it is carried past the mouth.
        Drag(0.3f, treat.Node.Position, treat.Node.Position + Vector3.UnitY / 2);
        Play.Advance(0.3f);
        // One continuous drag through the mouth, sideways and far out beyond the edge. The treat
        // must survive the mouth because the finger still holds it, and must come back into view
        // after the release.
        Drag(2, treat.Node.Position, Mouth, Mouth + Vector3.UnitX / 2, new(-7, 0, -2), new(-14, -7, -2));
        Play.Advance(3);
        Assert.That(Fingers.IsOnScreen(treat.Node));
    }

    /// <summary>
    /// The slip is a distance in the world: 0.3 still orders one treat, 3 orders none.
    /// </summary>
    [TestCase(0.3f, 1, TestName = "A finger that slips on its button means it")]
    [TestCase(3, 0, TestName = "One that slides off orders nothing")]
    public void FingersOnAButton(float slip, int ordered)
    {
        Visit();
        var button = Place.TreatButtons[0].Node.Position;
        Drag(0.3f, button, button + new Vector3(slip, 0, 0));
        Assert.That(Ordered.Count(), Is.EqualTo(ordered));
    }

    [Test]
    public void TheHeapStaysInItsJarHoweverOftenItIsJolted()
    {
        Visit();
        Play.Advance(4);
        for (var i = 0; i < 20; i++)
        {
            Play.Tap("Treat1");
            // The pauses run through 0.1, 0.3 and 0.5, so the jolts meet the heap both moving and
            // nearly at rest.
            Play.Advance(0.1f + i % 3 * 0.2f);
        }

        Play.Advance(2.1f);
        var heap = Place.Treats.SpawnTargets.SelectMany(place => place.FindAll<PetTreat>()).ToList();
        var jar = Place.Treats.Container.Position;
        // After the last pause all 30 must have come to rest: kinematic again and back on layer 0.
        Assert.That(heap.Select(treat => (treat.Node.Layer, treat.Body!.IsKinematic)),
            Is.EqualTo(Enumerable.Repeat((0, true), 30)));
        // Positions are relative to the container, so the jar may move without breaking the test.
        // Allowed are 2 to either side and heights from 0 to 3.2.
        Assert.That(heap.Select(treat => treat.Node.Position - jar)
            .Where(at => MathF.Abs(at.X) > 2 || at.Y is < 0 or > 3.2f), Is.Empty);
    }

    [Test]
    public void DuringAChangeArrowsAreDeafAndTheOldFlavourIsSprayed()
    {
        Visit();
        var flavors = Managers.Inventory.GetItemList<PetTreatFlavorItem>(InvType.PetTreatFlavor);
        var treat = Play.PutOnPlate(Play.OrderTreat(Place.Request.TreatId));
        // The first tap starts a change from the first flavour backwards to the last. The second
        // comes while it runs and is ignored, or the choice would end one further back. The spray,
        // also during the change, still gives the first flavour.
        Play.Tap("PrevFlavor");
        Play.Tap("PrevFlavor");
        Play.Tap("Spray");
        Play.Advance(1);
        Assert.That((treat.FlavorId, Place.Flavor.CurrentFlavor.Item), Is.EqualTo((flavors[0].Id, flavors[^1])));
    }

    [Test]
    public void EndlessOrdersClearOldTreatsAwayButNotASprayedOne()
    {
        Visit();
        var sprayed = Play.MakeTreat(Place.Request);
        for (var i = 0; i < 45; i++)
        {
            Play.Tap("Treat1");
            Play.Advance(0.2f);
        }

        // Of 46 treats ordered, 25 to 30 may remain. The sprayed one is the oldest, so clearing by
        // age alone would have removed it.
        Assert.That(Ordered.Where(treat => treat.Node.IsActive).ToList(), Has.Count.InRange(25, 30).And.Member(sprayed));
    }

    [Test]
    public void ATreatIsDroppedWhenTheFocusIsLost()
    {
        Visit();
        var treat = Play.OrderTreat(Place.Request.TreatId);
        // Hold leaves the finger down, so the treat is still carried when the focus goes. It then
        // has to fall below -3 and stay on the screen.
        Hold(treat.Node.Position, new(-5, -1, -2), new(-6, 1, -2));
        Assert.That(treat.Node.Position.Y, Is.GreaterThan(0));
        InputState.Current.FeedFocusLoss();
        Play.Advance(3);
        Assert.That((treat.Node.Position.Y < -3, Fingers.IsOnScreen(treat.Node)), Is.EqualTo((true, true)));
    }

    [Test]
    public void ATreatComesAlongWithAFingerThatBeginsJustBesideIt()
    {
        Visit();
        var treat = Play.OrderTreat(Place.Request.TreatId);
        Play.Advance(3);
        // PlaceOf is divided by the screen size to get the fractions that Play.Drag expects. The
        // drag then begins 0.06 above the treat, which is near enough to take it along.
        var place = Fingers.PlaceOf(treat.Node) / Play.App.Get<Screen>().Size;
        var height = treat.Node.Position.Y;
        Play.Drag(0.5f, place + new Vector2(0, 0.06f), place + new Vector2(0, 0.4f));
        Assert.That(treat.Node.Position.Y, Is.GreaterThan(height + 1));
    }

    [Test]
    public void ATappedTreatHopsAndThePetIsTicklishButNotWithItsMouthFull()
    {
        Visit();
        Play.Tap(0.5f, 0.5f);
        Assert.That(PetState, Is.EqualTo("React"));
        var treat = Play.OrderTreat(Place.Request.TreatId);
        Play.Tap(treat.Node);
        Assert.That(treat.Body!.Velocity.Y, Is.GreaterThan(0));
        Play.Advance(2);
        Drag(1, treat.Node.Position, Mouth);
        // Waits for the chewing itself, since a tap before it would find the pet still ticklish,
        // as the first tap shows.
        Play.Until(() => PetState == "Chew");
        Play.Tap(0.5f, 0.5f);
        Assert.That(PetState, Is.EqualTo("Chew"));
    }

    [Test]
    public void TheRequestDialogShowsAWishAndGoesAgain()
    {
        const string Name = "PetTreatRequestDialog";
        Visit();
        // The call is not awaited; the Advance after it gives the dialog time to open before it is
        // looked up.
        Managers.DialogManager.ShowAsync<PetTreatRequest_Ctrl>(Name, "Standard", dialog => dialog.SetData("Bone", "Mint"));
        Play.Advance(1.5f);
        var shown = Managers.DialogManager.GetActiveDialog<PetTreatRequest_Ctrl>(Name)!;
        Assert.That(shown.Treat.Picture,
            Is.SameAs(Managers.Inventory.GetItem<PetTreatItem>(InvType.PetTreat, "Bone")!.Thumbnail));
        Assert.That((shown.Flavor.Color.ToHex(), shown.TreatBubble.LocalScale), Is.EqualTo(("7BE8CEFF", new Vector3(-1, 1, 1))));
        Managers.DialogManager.Remove(Name);
        // Removal takes a while, so the dialog object may live on briefly, but for no longer than
        // 2.
        Play.Until(() => !shown.Exists(), 2);
    }
}
