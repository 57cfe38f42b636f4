/*
 * Tests carrying toys about the yard: lifting, following the finger, throwing, landing, and being
 * taken by water, targets and intercepts. The finger helpers of the base class act in order, with
 * PickUp or Press first, then MoveTo or MoveBy, then LetGo, and Carry does a whole trip. MoveTo
 * names the point on the ground below the toy, which hangs one unit higher. Many tests let go too
 * early, move too far or remove a toy in the middle of a drag, since a toy must end up at rest
 * whatever happens.
 */
using System.Numerics;
using Pelmora.Engine.Floors;
using Pelmora.Engine.Running;

namespace Pelmora.Tests.World.Maps;

public sealed class CarryingTests : InTheYard
{
    [Test]
    public void AToyIsLiftedFollowsTheFingerAndLandsBelowIt()
    {
        var (told, place) = (new List<string>(), new Vector3(-1.5f, 0, -2));
        Signal.AddListener(SignalType.EnvObjectDragBegan, _ => told.Add("began"));
        Signal.AddListener(SignalType.EnvObjectDragEnded, _ => told.Add("ended"));
        Signal.AddListener(SignalType.EnvObjectDrop, _ => told.Add("landed"));
        var shadow = Ball.ShadowManager!;
        // The shadow is measured while the ball rests, as the darkest it gets; at a height of one
        // unit it should have half of that.
        var darkest = shadow.Sprite.Color.A;

        PickUp(Ball);
        MoveTo(place);
        AssertNear(PlaceOf(Ball), place + Vector3.UnitY);
        AssertNear(shadow.Target, place);
        Assert.That(shadow.Sprite.Color.A, Is.EqualTo(darkest / 2).Within(0.01f));

        LetGo();
        AssertNear(PlaceOf(Ball), place);
        AssertNear(Ball.MoveTarget.LocalScale, Vector3.One);
        Assert.That(shadow.Sprite.Color.A, Is.EqualTo(darkest).Within(0.01f).And.Positive);
        // The drag ends before the toy has landed, so the two signals must come separately and in
        // this order.
        Assert.That(told, Is.EqualTo(["began", "ended", "landed"]));
        Assert.That(Yard.Sounds, Has.Some.StartsWith("General_ObjectPickUp").And.Some.StartsWith("General_ObjectDrop"));
        Assert.That(CameraX, Is.Zero.Within(0.001f));
    }

    [Test]
    public void AFlickedToyFliesOnAndCanBeSnatchedOutOfTheAir()
    {
        PickUp(Ball);
        MoveTo(new(0, 0, -2));
        // Four steps with no rest afterwards leave the finger moving at the release, which is what
        // makes this a throw and not a drop.
        MoveTo(new(-0.5f, 4.5f, 4), restSteps: 0, steps: 4);
        var start = PlaceOf(Ball);
        LetGo(0.25f);
        Assert.That(PlaceOf(Ball).Y, Is.GreaterThan(start.Y + 1), "it rises");

        var height = 0f;
        // The left side is read before the assignment on the right, so the old height is compared
        // with the new one. Going from 3.0 to 2.9 gives true: the loop stops on the first step
        // down, just past the top of the flight.
        Yard.Until(() => height > (height = PlaceOf(Ball).Y));
        PickUp(Ball);
        MoveTo(new(1, 0, -2), restSteps: 90);
        AssertNear(PlaceOf(Ball), new(1, 1, -2));
        LetGo();

        // The velocity would carry the ball beyond the yard; it comes to rest at -11, the same
        // left end that the table of places below gives.
        Ball.DragVelocity = new(-9, 9, 0);
        Map.ForceDropObject(Ball);
        Yard.Advance(2);
        AssertNear(PlaceOf(Ball), new(-11, 0, -2));
    }

    [Test]
    public void WhatIsHeldAgainstTheWallFallsOntoThePlatform()
    {
        PickUp(Ball);
        MoveTo(new(-4, 2.4f, 4));
        AssertNear(PlaceOf(Ball), new(-4, 3.4f, 4));
        // The finger asks for 4.8, that is 3.8 and the one unit above it, but the ball is held
        // back near 3.5.
        MoveTo(new(-4, 3.8f, 4));
        Assert.That(PlaceOf(Ball).Y, Is.InRange(3.3f, 3.6f), "it stays below the controls at the top");
        LetGo();
        AssertNear(PlaceOf(Ball), new(-4, 1.5f, 3.5f), within: 0.3f);
    }

    [Test]
    public void WhatIsLetGoOfOverALargerToyLiesBeforeIt()
    {
        Carry(Large, new(0, 0, -1));
        Carry(Ball, new(0, 0, 0.3f));
        // A smaller Z is nearer to the viewer, so the ball ends up in front of the large toy
        // instead of inside or behind it.
        Assert.That(PlaceOf(Ball).Z, Is.LessThan(PlaceOf(Large).Z));
    }

    [Test]
    public void BeyondTheWindowItHangsAtTheEdgeAndFallsWithinIt()
    {
        // With the camera free to move, a toy held at the edge could scroll the view and the edge
        // would not stay put.
        Map.CameraMovementDisabled = true;
        PickUp(Ball);
        MoveBy(new(-4000, 0));
        Assert.That(Map.EnvCam.WorldToViewport(PlaceOf(Ball)).X, Is.Zero.Within(0.05f));
        LetGo();
        // While held, the ball's centre may sit right on the edge. Once dropped, its left side
        // must be inside too, so half its width is subtracted before the check.
        Assert.That(Map.EnvCam.WorldToViewport(PlaceOf(Ball) - Vector3.UnitX * Ball.ColliderExtents.X).X, Is.InRange(0, 0.1f));
    }

    [Test]
    public void WaterSplashes()
    {
        var splashes = new List<Vector3>();
        Signal.AddListener(SignalType.ObjectPlacedInWater, (_, place) => splashes.Add(place));
        Carry(Ball, new(3.6f, 0, -0.5f));
        // Exactly one signal is expected, so a toy that kept reporting the water while lying in it
        // would fail.
        Assert.That(splashes, Has.Count.EqualTo(1));
        Assert.That(Yard.Sounds, Has.Some.StartsWith("Item_Dropped_Water"));
        Assert.That(HeadlessGame.Find("WaterSplash"), Is.Null, "the drops have gone again");
    }

    /// <summary>
    /// Places outside are pulled back to the ends, so x 30 becomes 11 and z -9 becomes -2.4, and a
    /// free place stays as it is. Around x 8 something is in the way: from z 0.9 the toy is put
    /// before it at 0.03, from 1.1 beyond it at 1.97. The last row repeats an earlier one to show
    /// that the answer does not depend on what was asked in between.
    /// </summary>
    [Test]
    public void EveryPlaceBecomesOneToRestOn()
    {
        (Vector3 Wanted, Vector3 Found)[] places =
        [
            (new(30, 5, 0), new(11, 0, 0)),
            (new(-30, 0, -9), new(-11, 0, -2.4f)),
            (new(0, 0, 9), new(0, 0, 3.5f)),
            (new(8, 0, 0.9f), new(8, 0, 0.03f)),
            (new(5, 0, 0), new(5, 0, 0)),
            (new(8, 0, 1.1f), new(8.7f, 0, 1.97f)),
            (new(8, 0, 0.9f), new(8, 0, 0.03f)),
        ];
        foreach (var (wanted, found) in places)
            AssertNear(Map.VerifyDestination(Ball, wanted, drop: true), found, within: wanted.Z == 9 ? 0.3f : 0.02f);

        // Without floors a place at height 2 still comes down to 0, but one at 480 is left where
        // it is.
        Find("Ground").Get<Floor>().Enabled = Find("Platform").Get<Floor>().Enabled = false;
        AssertNear(Map.VerifyDestination(Ball, new(1, 2, 0), drop: true), new(1, 0, 0));
        AssertNear(Map.VerifyDestination(Ball, new(1, 480, 0), drop: true), new(1, 480, 0));
    }

    [Test]
    public void ATargetTakesOverTheLanding()
    {
        var hoop = Spawn("""<BoxCollider />""", """layer="EnvTarget" position="0 1 -2" """).Add<Hoop>();
        Carry(Ball, new(0, 0, -2));
        Assert.That(hoop.Caught, Is.SameAs(Ball));
        // The hoop hangs at height 1 and its answer is true, which stops the usual landing;
        // otherwise the ball would be at 0.
        Assert.That(PlaceOf(Ball).Y, Is.EqualTo(1).Within(0.02f));
    }

    [Test]
    public void TouchablesAnswerTapsAndKeepTheirDrags()
    {
        var mushroom = Find("Mushroom").Get<Touchable>();
        Press(new(5.4f, 0.5f, 3));
        LetGo();
        Assert.That(Yard.Sounds, Has.Some.StartsWith("World_Mushroom"));

        var ends = 0;
        // Now the mushroom keeps the drag for itself: it hears one end, and the camera stays at 0
        // although the finger moved far sideways.
        mushroom.AllowDrag = true;
        mushroom.Listen(mushroom.OnEndDrag, (Vector2 _) => { ends++; });
        Press(new(5.4f, 0.5f, 3));
        MoveBy(new(-600, 0), steps: 10);
        LetGo();
        Assert.That((ends, MathF.Round(CameraX, 2)), Is.EqualTo((1, 0f)));
    }

    [Test]
    public void NothingIsLeftInTheAirOrInTheFinger()
    {
        PickUp(Ball);
        MoveTo(new(0, 0, -2));
        // Inputs go off while the ball is held, and it must still come down. In the second half
        // the held toy is destroyed instead, and the finger's further moves must touch nothing.
        Map.ToggleEnableInputs(false);
        LetGo();
        AssertNear(PlaceOf(Ball), new(0, 0, -2));

        Map.ToggleEnableInputs(true);
        PickUp(Ball);
        Ball.Container.Destroy();
        MoveTo(new(2, 0, 0));
        LetGo();
        Assert.That(Map.EnvObjects, Has.Count.EqualTo(3));
    }

    [Test]
    public void AnInterceptTakesWhatFitsAndGivesItBack()
    {
        var (tub, over) = (Find("Tub").Get<DragIntercept>(), new Vector3(-4.4f, 0.4f, -0.6f));
        Map.EnvCam.Node.XPositionSet(-2);
        // The large toy is only held over the tub and then taken away, which must not leave the
        // tub reserved when the middle one arrives.
        PickUp(Large);
        MoveTo(over);
        MoveTo(new(1, 0, 0));
        LetGo();
        Carry(Middle, over);
        Assert.That(tub.Load, Is.SameAs(Middle));
        AssertNear(PlaceOf(Middle), Find("InTheTub").Position);
        AssertNear(Middle.ShadowManager!.Target, PlaceOf(Middle));

        // The next one that is let go of before it has moved is not handed to the tub of the last one.
        tub.ReleaseObject();
        Press(MiddleOf(Large));
        // The move is tiny and has no rest after it, so the drag ends before it has looked for an
        // intercept of its own.
        MoveBy(new(0, -25), restSteps: 0);
        LetGo();
        Assert.That(tub.IsFull, Is.False);

        Carry(Middle, new(-2, 0, 2));
        Carry(Large, over);
        Assert.That(tub.IsFull, Is.False, "too large");
    }

    [Test]
    public void WhatIsTakenOutWhileItHopsInStaysWithTheFinger()
    {
        var tub = Find("Tub").Get<DragIntercept>();
        Map.EnvCam.Node.XPositionSet(-2);
        PickUp(Small);
        Yard.Advance(0.3f);
        MoveTo(new(-4.4f, 0.4f, -0.6f));
        // Over the tub the toy already lines up with the place inside it, one unit higher, before
        // it is let go.
        AssertNear(PlaceOf(Small), Find("InTheTub").Position + Vector3.UnitY);
        // After 0.15 seconds the toy is still hopping in, yet the tub already counts as full.
        // Taking it out now has to stop the hop and free the tub.
        LetGo(0.15f);
        Assert.That(tub.IsFull);
        Carry(Small, new(-2, 0, -2));
        AssertNear(PlaceOf(Small), new(-2, 0, -2));
        Assert.That((tub.IsFull, tub.CanAcceptIntercept, Small.IsIntercepted), Is.EqualTo((false, true, false)));
    }

    [Test]
    public void AnInterceptLosesOnlyItsOwnLoad()
    {
        var tub = Find("Tub").Get<DragIntercept>();
        // The ball is told that the tub holds it, while the tub's real load is the small toy.
        // Carrying the ball away clears its own mark and must leave that load alone.
        Ball.Setintercepted(tub);
        tub.InterceptObject(Small);
        Carry(Ball, new(0, 0, -2));
        Assert.That((tub.Load, Ball.IsIntercepted), Is.EqualTo((Small, false)));

        Small.RemoveFromScene();
        Yard.Step(2);
        Assert.That(tub.CanAcceptIntercept);
    }

    [Test]
    public void WhatARideLetsGoOfFallsFromWhereItIs()
    {
        Ball.SetObjectPosition(new(-2, 3, -2));
        Map.ForceDropObject(Ball);
        Yard.Advance(1);
        AssertNear(PlaceOf(Ball), new(-2, 0, -2));
    }

    [Test]
    public void WildHandsLoseNoToy()
    {
        var chance = new Chance(8);
        Vector3 Anywhere() => new(CameraX + chance.Range(-6f, 6f), chance.Range(0f, 3f), chance.Range(-3f, 4f));
        Managers.LocationManager.GetCurrentLocation<YardLocation>()!.Invite(new(-1, 0, -2));
        Find("Tub").Get<DragIntercept>().AcceptPets = true;
        for (var turn = 0; turn < 300; turn++)
        {
            var toy = chance.Pick(Map.EnvObjects);
            // The camera is brought to the toy first, as the finger can only take what is on the
            // screen.
            Map.EnvCam.Node.XPositionSet(PlaceOf(toy).X);
            PickUp(toy);
            MoveTo(chance.Value < 0.5f ? MiddleOf(chance.Pick(Map.EnvObjects)) : Anywhere(),
                chance.Range(0, 20), chance.Range(1, 10));
            // The wait is often too short for a landing, so later turns pick up or aim at toys
            // that are still in the air.
            LetGo(chance.Range(0f, 0.6f));
        }

        Yard.Advance(3);
        foreach (var toy in Map.EnvObjects)
        {
            Assert.That((toy.IsDragging, toy.IsFalling, toy.Collider!.Enabled), Is.EqualTo((false, false, true)));
            AssertNear(toy.MoveTarget.LocalScale, toy.RestScale);
            var ground = ShadowComponent.GroundBelow(PlaceOf(toy) - Vector3.UnitY * 4.9f).Y;
            // A toy may rest in four ways: on the ground, in an intercept, held by a constrainer,
            // or on the stack place of another toy. Anything else is hanging in the air.
            Assert.That(MathF.Abs(PlaceOf(toy).Y - ground) < 0.02f || toy.IsIntercepted
                || toy.Node.FindInParents<IConstrainable>()!.CurrentlyConstrained
                || Map.EnvObjects.Any(below => below.StackComponent is { } piece
                    && Vector3.Distance(piece.StackPosition, PlaceOf(toy)) < 0.02f),
                $"{toy} hangs at {PlaceOf(toy)}");
        }
    }

    private sealed class Hoop : Target
    {
        public EnvObject? Caught { get; private set; }

        /// <summary>
        /// The assignment keeps the toy for the test, and its value also gives the answer: true for
        /// a real object, which tells the caller that the target handles the landing.
        /// </summary>
        public override bool AnimateObject(EnvObject droppedObject) => (Caught = droppedObject) != null;
    }
}
