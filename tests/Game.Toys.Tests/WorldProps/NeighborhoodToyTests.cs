/*
 * Plays with the neighbourhood's toys by finger or by direct call, and checks where pets and
 * things end up and which sounds were heard. Begin opens a new Playtime before each test and End
 * disposes of it, so tests share the field but not the scene. Most tests turn the view to a toy,
 * seat or drop a pet there, let time run and then compare. Seat skips the finger and puts a pet
 * straight into a holder, Tap aims at a toy's Reach collider, and Count tallies sounds by name.
 * Sounds add up over a whole test, so checks for silence compare two counts.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Input;
using Pelmora.Engine.Physics;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Texts;
using Pelmora.Engine.Values;
using Pelmora.WorldProps.Basketball;
using Pelmora.WorldProps.Homes;
using Pelmora.WorldProps.Rides;
using Pelmora.WorldProps.School;
using Pelmora.WorldProps.ShapeColumns;
using Pelmora.WorldProps.Slides;
using Pelmora.WorldProps.Soccer;

namespace Pelmora.Tests.WorldProps;

/// <summary>The toys of the neighbourhood, played with where they stand.</summary>
public sealed class NeighborhoodToyTests
{
    /// <summary>
    /// NUnit by default runs all tests of a fixture on one instance, so this has to be replaced
    /// before each of them.
    /// </summary>
    private Playtime _play = null!;

    /// <summary>
    /// Read through the field each time, so it stays right when a test swaps the Playtime for one
    /// of another scene.
    /// </summary>
    private HeadlessGame Game => _play.Game;

    [SetUp]
    public void Begin() => _play = new(District.Neighborhood.Scene);

    /// <summary>
    /// Disposes of whatever Playtime is current, also one that the test itself has opened.
    /// </summary>
    [TearDown]
    public void End() => _play.Dispose();

    [Test]
    public void AFingerCanPutAPetIntoEveryHolderAndTakeItOut()
    {
        var pet = _play.NewPet();
        // The array fixes the list of holders before the loop starts to move the pet about.
        foreach (var holder in _play.All<Constrainer>()
            .Where(holder => holder.ConstrainType.HasFlag(ConstrainType.Pet)).ToArray())
        {
            var place = holder.AttachPoints[0];
            // A free spot two units to the left of the holder, used both to fetch the pet from and
            // to put it back on.
            var ground = new Vector3(place.Position.X - 2, _play.OpenGround.Y, 1);
            _play.LookAt(place);
            pet.PutAt(ground);
            Game.Step(2);
            _play.Carry(ground + Vector3.UnitY, place.Position + Vector3.UnitY * 0.3f);
            Game.Until(() => pet.CurrentlyConstrained, 2);
            Game.Step();
            // The pet may sit at any of the holder's points, so the nearest one decides.
            Assert.That(holder.AttachPoints.Min(point => Vector3.Distance(point.Position, pet.Node.Position)),
                Is.LessThan(0.2f), holder.ToString());
            Game.Advance(0.5f);
            _play.Carry(pet.Node.Position + Vector3.UnitY * 1.6f, ground);
            Game.Advance(1.5f);
            // Being let go is not enough: the pet must also have its own behaviour back. The
            // holder's name in the message tells which one failed.
            Assert.That(pet is { CurrentlyConstrained: false, IsBehaviorEnabled: true }, holder.ToString());
        }
    }

    [TestCase(0.6f, -1.9f, TestName = "A pet that is let go over the near half of the roundabout rides on it")]
    [TestCase(0.2f, -2.2f, TestName = "So does one that is let go at its rim")]
    public void NearHalf(float height, float depth)
    {
        var (pet, disc) = (_play.NewPet(), _play.Named("Roundabout"));
        var ground = new Vector3(disc.Position.X - 4, _play.OpenGround.Y, 1);
        _play.LookAt(disc);
        pet.PutAt(ground);
        Game.Step(2);
        // Height and depth are measured from the disc and turned with it, so a negative depth is
        // the half nearer to the viewer.
        _play.Carry(ground + Vector3.UnitY, disc.ToWorld(new(0, height, depth)));
        Game.Until(() => pet.CurrentlyConstrained, 2);
    }

    [TestCase("LeftSwing", 1, 2f, false)]
    [TestCase("LeftSwing", 6, 2f, true)]
    [TestCase("RightSwing", 6, 2f, true)]
    [TestCase("LeftSwing", 12, 0.4f, true)]
    [TestCase("Roundabout", 1, 0.5f, false)]
    [TestCase("Roundabout", 10, 0.5f, true)]
    public void OnlyManyPushesThrowARiderOff(string ride, int taps, float secondsBetween, bool fliesOff)
    {
        var pet = Seat(ride);
        for (var tap = 0; tap < taps; tap++)
        {
            // The time is taken before the tap because Tap itself lets 0.1 seconds pass. With 0.4
            // seconds between pushes, only the rest is waited for, and the rhythm holds from tap
            // to tap.
            var next = Game.App.Clock.UtcNow.AddSeconds(secondsBetween);
            Tap(ride);
            Game.Until(() => Game.App.Clock.UtcNow >= next);
        }

        Game.Advance(5);
        // One flag gives both halves: a rider thrown off is loose and walking on the floor, one
        // that stays is held and has no such agent.
        Assert.That((pet.CurrentlyConstrained, pet.Agent is { IsStopped: false, IsOnFloor: true }),
            Is.EqualTo((!fliesOff, fliesOff)));
    }

    [Test]
    public void APetWalksAroundTheDiscOfTheRoundabout()
    {
        var (pet, disc) = (_play.NewPet(), _play.Named("Roundabout"));
        // Otherwise the roundabout could take the pet as a rider on its way past.
        pet.CurrentlyConstrainable = false;
        _play.LookAt(disc);
        pet.PutAt(disc.Position + new Vector3(4, 0, -2.2f));
        pet.SetBehaviorEnabled(false);
        pet.SetNavigationEnabled(true);
        Game.Step(2);
        // Start and goal both lie 2.2 before the centre, so the straight way would pass at 2.2.
        // The check below demands more than 2.8, which only a detour can meet.
        pet.SetDestination(disc.Position + new Vector3(-3, 0, -2.2f));
        Game.Until(() =>
        {
            // Checked inside the condition, so it holds for the whole walk and not just at its
            // end.
            Assert.That(Vector3.Distance(pet.Node.Position, disc.Position), Is.GreaterThan(2.8f));
            return pet.Node.Position.X < disc.Position.X - 2;
        }, 12);
    }

    [TestCase("LeftSeat")]
    [TestCase("RightSeat")]
    public void TheSeeSawHangsDownUnderOneRider(string seat)
    {
        var pet = Seat(seat);
        Game.Advance(4);
        // The plank's own position serves as the level mark, and the rider must be less than 0.15
        // above it.
        Assert.That(pet.Node.Position.Y, Is.LessThan(_play.Named("SeeSaw/Plank").Position.Y + 0.15f));
    }

    [TestCase("Slide", 3, "Pet_Happy")]
    [TestCase("Stones/Carrier", 3, "Neighborhood_Stone")]
    public void APetWalksOnFromTheFarEnd(string toy, float leastWay, string sound)
    {
        // The named node may lie below the one that holds pets, as with the stones' carrier, so
        // the search goes upwards.
        var holder = _play.Named(toy).FindInParents<Constrainer>()!;
        var pet = Seat(holder);
        var start = pet.Node.Position;
        Game.Until(() => !pet.CurrentlyConstrained, 5);
        Game.Step(2);
        // Only the length of the way counts, since the toys need not lead in the same direction.
        Assert.That(MathF.Abs(pet.Node.Position.X - start.X), Is.GreaterThan(leastWay));
        Assert.That(pet is { IsBehaviorEnabled: true, Agent.IsOnFloor: true } && Count(sound) > 0);
    }

    [Test]
    public void AThingStaysAtTheFootOfTheSlideUntilItIsTaken()
    {
        var (slide, toy) = (_play.Toy<Slide>("Slide"), _play.NewToy());
        // Put on by direct call, as no finger is needed to test what happens at the foot.
        slide.TryConstrainObject(toy);
        Game.Advance(4);
        Assert.That(toy.CurrentlyConstrained && toy.MoveTarget.Position.Y < _play.OpenGround.Y + 0.2f);
        Assert.That(slide.Node.FindInChildren<SlideEndConstrainer>(), Is.Not.Null);
        var next = _play.NewToy();
        slide.TryConstrainObject(next);
        Game.Advance(5);
        Assert.That(Vector3.Distance(next.MoveTarget.Position, toy.MoveTarget.Position), Is.GreaterThan(0.5f),
            "the next one lies beside it");
        _play.Drop(toy, _play.OpenGround);
        // Taking the first toy must remove the end holder from the slide, although the second toy
        // has not been touched.
        Assert.That(slide.Node.FindInChildren<SlideEndConstrainer>(), Is.Null);
    }

    [TestCase(true, TestName = "The camera goes along with a pet that the child has put on the slide")]
    [TestCase(false, TestName = "A pet that slides of its own accord does not take the camera along")]
    public void CameraOnTheSlide(bool isPutThere)
    {
        var slide = _play.Toy<Slide>("Slide");
        _play.LookAt(slide.Node);
        var (pet, view) = (_play.NewPet(), _play.Map.EnvCam.Node.Position.X);
        // A drop comes from the child's hand, while the direct call stands for a pet that gets on
        // by itself. Only the first may move the camera.
        if (isPutThere)
            _play.Drop(pet.DragEnvObject!, slide.AttachPoints[0].Position);
        else
            slide.TryConstrainObject(pet);
        Game.Until(() => pet.CurrentlyConstrained, 1);
        Game.Advance(3);
        // The camera must have moved more than 2 to the right in the one case and stayed within
        // 0.1 in the other.
        Assert.That(_play.Map.EnvCam.Node.Position.X - view, isPutThere ? Is.GreaterThan(2) : Is.Zero.Within(0.1f));
    }

    [TestCase("Trampoline", "Open_Trampoline")]
    [TestCase("Sandbox", "Neighborhood_Sandbox")]
    public void APetPlaysOnUntilItIsTakenOff(string toy, string sound)
    {
        var pet = Seat(toy);
        Game.Advance(7);
        _play.Drop(pet.DragEnvObject!, _play.OpenGround);
        // Counted after the pet was taken off, so four more seconds must add nothing. More than
        // two sounds prove that it had been playing before.
        var heard = Count(sound);
        Game.Advance(4);
        Assert.That(Count(sound), Is.EqualTo(heard).And.GreaterThan(2));
    }

    [TestCase("Trampoline", "Open_Trampoline", "Pitch")]
    [TestCase("Sandbox", "Neighborhood_Sandbox", "Swing")]
    public void WhoPlaysOnIsNotHeardAScreenAway(string toy, string sound, string place)
    {
        Seat(toy);
        // Seat has turned the view to the toy, so it must be moved away before the count is taken.
        _play.LookAt(_play.Named(place));
        var heard = Count(sound);
        Game.Advance(7);
        Assert.That(Count(sound), Is.EqualTo(heard));
    }

    [Test]
    public void TwoInTheSandboxFallOutOfStep()
    {
        var sandbox = _play.Toy<Constrainer>("Sandbox");
        _play.LookAt(sandbox.Node);
        Character[] pets = [_play.NewPet(), _play.NewPet()];
        Assert.That(pets.Select(sandbox.TryConstrainObject), Is.All.True);
        // Both pets start together, and twelve seconds give their rhythms time to drift apart.
        Game.Advance(12);
        var heard = Count("Neighborhood_Sandbox");
        Game.Until(() => Count("Neighborhood_Sandbox") > heard, 10);
        // Waiting stops at the first new sound. Two pets in step would sound at once and raise the
        // count by two.
        Assert.That(Count("Neighborhood_Sandbox"), Is.EqualTo(heard + 1));
    }

    [TestCase("Bench")]
    [TestCase("Picnic")]
    [TestCase("Sandbox")]
    public void ASeatTakesItsPetAgainWhenTheDistrictComesBack(string seat)
    {
        var pet = Seat(seat);
        _play.UnloadDistrict();
        // The holder is looked up again after the unloading, so the pet must belong to the one
        // that is there now.
        Assert.That(pet.IsHeldBy(_play.Toy<Constrainer>(seat)));
    }

    [Test]
    public void OnePetUsesTheOuthouseAndOneWaits()
    {
        var outhouse = _play.Toy<Outhouse>("Outhouse");
        _play.LookAt(outhouse.Node);
        Character[] pets = [_play.NewPet(), _play.NewPet(), _play.NewPet()];
        // The pause between the drops settles who comes first, second and third.
        foreach (var pet in pets)
        {
            _play.Drop(pet.DragEnvObject!, outhouse.OutsidePosition.Position + Vector3.UnitY);
            Game.Advance(0.6f);
        }

        // A pet that the outhouse has called has its behaviour off: one inside, one waiting. The
        // third finds no place and goes on by itself.
        Assert.That(pets.Select(pet => pet.IsBehaviorEnabled), Is.EqualTo([false, false, true]));
        // Taken away so that it cannot queue up again and upset the count of flushes.
        _play.Drop(pets[2].DragEnvObject!, _play.OpenGround);
        Game.Until(() => Count("Neighborhood_Toilet_Flush") == 1, 10);
        Assert.That(Vector3.Distance(pets[0].Node.Position, outhouse.InsidePosition.Position), Is.LessThan(0.5f));
        // Walls or roof between camera and pet would fail this. The door is left out of the search
        // because it may hide the pet.
        Assert.That(Renderer.Current.IsCovered(
            _play.Map.EnvCam.Node.Position, pets[0].Node.Position + Vector3.UnitY,
            node => node.IsBelow(outhouse.Node) && !node.IsBelow(outhouse.Door)), Is.False, "only the door hides it");
        Game.Until(() => pets[0].IsBehaviorEnabled, 10);
        // The first pet leaves for good, so the second flush has to come from the one that waited.
        _play.Drop(pets[0].DragEnvObject!, _play.OpenGround);
        Game.Until(() => Count("Neighborhood_Toilet_Flush") == 2 && pets[1].IsBehaviorEnabled, 15);
    }

    [Test]
    public void APetThatIsInTheOuthouseAtFirstDoesNotComeOutThroughTheDoor()
    {
        var outhouse = _play.Toy<Outhouse>("Outhouse");
        var pet = _play.NewPet(outhouse.InsidePosition.Position);
        // At the moment the door stands open by more than 100 degrees, the pet must still be
        // inside and not already on its way through.
        Game.Until(() => outhouse.Door.LocalAngles.Y > 100, 5);
        Assert.That(Vector3.Distance(pet.Node.Position, outhouse.InsidePosition.Position), Is.LessThan(0.5f));
    }

    [TestCase("Outhouse/Outside", false)]
    [TestCase("Outhouse/Outside", true)]
    [TestCase("Pitch/Spot", false)]
    [TestCase("Pitch/Spot", true)]
    public void APetThatAToyHasCalledThinksAgainWhenItIsGoneFromThere(string place, bool districtGoes)
    {
        var pet = _play.NewPet();
        _play.Drop(pet.DragEnvObject!, _play.Named(place).Position + Vector3.UnitY);
        Game.Advance(1.2f);
        Assert.That(pet.IsBehaviorEnabled, Is.False);
        // Two ways to be gone: the view moves to the cave so that the district goes, or the pet
        // alone is put elsewhere.
        if (districtGoes)
            Game.LookAt(District.Cave.Landing with { Z = District.ViewDepth });
        else
            pet.PutAt(_play.OpenGround);
        Game.Until(() => pet.IsBehaviorEnabled, 3);
    }

    [Test]
    public void APetThatIsTappedOnItsWayToTheOuthouseGoesOnWithItsDay()
    {
        var pet = _play.NewPet();
        _play.Drop(pet.DragEnvObject!, _play.Named("Outhouse/Outside").Position + Vector3.UnitY);
        // After this time the toy has taken over the pet, which the check below confirms. Without
        // that, getting its behaviour back would prove nothing.
        Game.Advance(1.2f);
        Assert.That(pet.IsBehaviorEnabled, Is.False);
        ((PetDrag)pet.DragEnvObject!).SelectPet();
        // No time passes after the selection, so the behaviour must come back within the call
        // itself.
        Assert.That(pet.IsBehaviorEnabled);
    }

    [Test]
    public void PetsTakeSidesAndScore()
    {
        var pitch = _play.Toy<SoccerPetInteractable>("Pitch");
        _play.LookAt(pitch.Node);
        Character[] pets = [_play.NewPet(), _play.NewPet()];
        // One pet falls on each half, at -3 and 3 from the middle, yet the test leaves open which
        // team each joins.
        _play.Drop(pets[0].DragEnvObject!, pitch.Node.Position + new Vector3(-3, 1, 0));
        _play.Drop(pets[1].DragEnvObject!, pitch.Node.Position + new Vector3(3, 1, -1));
        Game.Advance(1);
        Assert.That(pets.Count(pitch.IsInLeftTeam), Is.EqualTo(1));
        Game.Until(() => Count("Neighborhood_Scoreboard_Number") == 1, 120);
        // Either side may score first, so the order of the two boards does not matter.
        Assert.That(new[] { pitch.LeftGoal.Text.Content, pitch.RightGoal.Text.Content }, Is.EquivalentTo(["0", "1"]));
    }

    [Test]
    public void PlayersRunAfterTheBallWithoutStandingInOneAnother()
    {
        var pitch = _play.Toy<SoccerPetInteractable>("Pitch");
        _play.LookAt(pitch.Node);
        Character[] pets = [_play.NewPet(), _play.NewPet(), _play.NewPet()];
        foreach (var (pet, x) in pets.Zip([-3, 0, 3]))
            _play.Drop(pet.DragEnvObject!, pitch.Node.Position + new Vector3(x, 1, -1));
        var secondsInOneAnother = 0f;
        // Samples the pitch four times a second for 40 seconds. Brushing past is allowed: eleven
        // samples make 2.75 seconds and pass, a twelfth reaches 3 and fails.
        for (var seconds = 0f; seconds < 40; seconds += 0.25f)
        {
            Game.Advance(0.25f);
            if (pets.Any(pet => pets.Any(
                other => other != pet && Vector3.Distance(other.Node.Position, pet.Node.Position) < 0.7f)))
                secondsInOneAnother += 0.25f;
        }

        Assert.That(secondsInOneAnother, Is.LessThan(3));
    }

    [Test]
    public void LogsColourTheSmokeAndThePileStaysFull()
    {
        // Two components found under the same name: one burns the logs, the other keeps the pile.
        var (fire, pile) = (_play.Toy<FirePlaceBox>("Fireplace"), _play.Toy<FirePlace>("Fireplace"));
        _play.LookAt(fire.Node);
        // Picks the one log of a colour from the pile as it is now, carries it by its middle and
        // returns it even if it has been burnt since.
        FirePlaceLog Take(int color, Vector3 to)
        {
            var log = pile.Logs.Single(log => log.ColorIndex == color);
            _play.Carry(log.Collider!.Bounds.Center, to);
            Game.Advance(1.5f);
            return log;
        }

        var fed = new List<FirePlaceLog>();
        // Each pair is a log's colour and the index of the smoke expected after it. The logs go
        // into the same fire one after another, so the order of the pairs matters.
        foreach (var (color, smoke) in ((int, int)[])[(1, 1), (2, 5), (3, 8)])
        {
            fed.Add(Take(color, fire.Node.Position + new Vector3(0, 1, -1)));
            Assert.That(fire.SmokeEmitters[0].Colors[0], Is.EqualTo(fire.SmokeColorsMin[smoke]));
        }

        // This log is dropped well away from the fire and must vanish from there too.
        fed.Add(Take(0, fire.Node.Position + new Vector3(4, 0, -10)));
        Assert.That(fed.Select(log => log.Exists()), Is.EqualTo([false, true, true, false]));
        // The pile again has one log of each colour, listed in the order in which they were taken.
        Assert.That(pile.Logs.Select(log => log.ColorIndex), Is.EqualTo([1, 2, 3, 0]));
    }

    [TestCase("Wagon", "Neighborhood_Wagon")]
    [TestCase("PullDuck", "Neighborhood_PullDuck")]
    public void ACartFollowsTheFingerWithItsRider(string cart, string sound)
    {
        var (pet, wagon) = (Seat(cart), _play.Named(cart));
        var start = wagon.Position;
        _play.Carry(start + Vector3.UnitY * 0.4f, start + new Vector3(5, 0, -3));
        var stop = wagon.Position;
        Game.Advance(2);
        // The cart trails behind the finger, so it need not cover the full 5, but must manage at
        // least half.
        Assert.That(stop.X - start.X, Is.InRange(2.5f, 5));
        // The same place two seconds after the finger let go shows that the cart does not roll on.
        Assert.That((wagon.Position, pet.CurrentlyConstrained), Is.EqualTo((stop, true)));
        // One or two starts of the sound for the whole ride, so it is not begun anew at each step.
        Assert.That(Count(sound), Is.InRange(1, 2));
    }

    [TestCase("Wagon", 0, TestName = "A cart stays before the portal that the finger is on")]
    [TestCase("StorageCart", 3, TestName = "And before one that would hide half of it")]
    public void ACartStaysBeforeAPortal(string cart, float beside)
    {
        var wagon = _play.Named(cart);
        // Picks the portal nearest to the cart, so the test does not depend on portal names.
        var portal = _play.All<PetPortal>().Select(portal => portal.Node.Position)
            .MinBy(place => Vector3.Distance(place, wagon.Position));
        _play.LookAt(wagon);
        // With beside at 3 the finger ends 3 to the side of the portal and 3 behind it, where a
        // cart that followed would be partly hidden.
        _play.Carry(wagon.Position + Vector3.UnitY * 0.4f, portal + new Vector3(beside, 1, beside));
        Assert.That(wagon.Position.Z, Is.LessThan(portal.Z));
    }

    [TestCase(-3.6f, 7.3f, TestName = "A cart that is let go of behind a portal comes out")]
    [TestCase(8.8f, 5, TestName = "So does one behind the letter blocks")]
    public void ACartIsFoundAgain(float x, float z)
    {
        var cart = _play.Toy<PullAlongController>("StorageCart");
        // Set 1.5 behind the thing that hides it, without a finger, as a drag might refuse to go
        // there.
        cart.Node.Position = new(x, _play.OpenGround.Y, z + 1.5f);
        _play.LookAt(cart.Node);
        // The drag starts and ends without a move between, so only letting go can bring the cart
        // out.
        cart.OnStartDrag();
        cart.OnEndDrag();
        Game.Advance(2);
        Assert.That(cart.PullObject.Position.Z, Is.LessThan(z));
    }

    [Test]
    public void ACartIsPulledByItsBodyAndTakesTheCameraAlong()
    {
        var cart = _play.Named("PullDuck");
        _play.LookAt(cart);
        var (start, view) = (cart.Position, _play.Map.EnvCam.Node.Position);
        _play.Carry(start + Vector3.UnitY, start + new Vector3(6, 1, 0));
        Assert.That(cart.Position.Z, Is.EqualTo(start.Z).Within(1), "it does not run behind what stands there");
        // The finger moves 6 to the right, and the view must follow by more than 1.
        Assert.That(_play.Map.EnvCam.Node.Position.X, Is.GreaterThan(view.X + 1));
    }

    [TestCase("ring", 0.65f, 0.37f)]
    [TestCase("head", 0.525f, 0.46f)]
    public void TheDuckIsPulledByItsOwn(string part, float x, float y)
    {
        var duck = _play.Named("PullDuck");
        _play.LookAt(duck);
        var start = duck.Position;
        // The points are places in the view, so they fit the duck only as LookAt frames it. The
        // ring is dragged from 0.65 to 0.25.
        Game.Drag(0.9f, new(x, y), new(x - 0.4f, y));
        Assert.That(Vector3.Distance(duck.Position, start), Is.GreaterThan(0.5f), part);
    }

    [Test]
    public void ACartIsTakenThroughTheNetOfAGoal()
    {
        var (cart, goal) = (_play.Named("PullDuck"), _play.Named("HomeGoal"));
        // Puts the cart right at the goal, where the finger has to reach it through the net.
        cart.Position = goal.Position + new Vector3(0.7f, 0, 0.5f);
        _play.LookAt(cart);
        var start = cart.Position;
        _play.Carry(start + Vector3.UnitY * 1.5f, start + new Vector3(5, 1, -3));
        Assert.That(Vector3.Distance(cart.Position, start), Is.GreaterThan(2));
    }

    [TestCase(0, Shot.Swish)]
    [TestCase(45, Shot.BackboardBasket)]
    [TestCase(60, Shot.BackboardRimMiss)]
    [TestCase(150, Shot.None)]
    public void TheAngleOfAThrowDecidesTheShot(float degrees, Shot shot)
    {
        var (hoop, pet) = (_play.Toy<BasketballHoop>("Hoop"), _play.NewPet());
        var thing = pet.DragEnvObject!;
        _play.LookAt(hoop.Node);
        _play.Drop(thing, hoop.Destination!.Position - Vector3.UnitX * 2);
        // Set after the drop, so the throw does not depend on how the finger moved. The speed of
        // 0.3 points at the hoop before the turn: at 60 degrees 0.15 of it still does, at 150
        // degrees it points away.
        thing.DragVelocity = Vector3.Transform(Vector3.UnitX * 0.3f, Angles.Turn(0, 0, degrees));
        var hasRocked = false;
        // The board rocks only for a while, so it is looked at after each step and not just at the
        // end.
        for (var step = 0; step < 180; step++)
        {
            Game.Step();
            hasRocked |= hoop.BackboardObject.LocalAngles != Vector3.Zero;
        }

        // A ball off the board that still goes in swishes as well, so the sound alone does not
        // tell the two baskets apart.
        Assert.That(Count("Neighborhood_Basketball_Swish") == 1, Is.EqualTo(shot is Shot.Swish or Shot.BackboardBasket));
        Assert.That((hasRocked, Count("Neighborhood_Basketball_Board") == 1),
            Is.EqualTo(shot is Shot.BackboardBasket or Shot.BackboardRimMiss ? (true, true) : (false, false)));
        // Whatever the shot, the pet must end on its feet and the hoop's obstacle must be off
        // again.
        Assert.That(pet is { IsBehaviorEnabled: true, Agent.IsOnFloor: true } && !hoop.NavMeshObstacle.Enabled);
    }

    [Test]
    public void TheBasketballGoesInByFinger()
    {
        var hoop = _play.Toy<BasketballHoop>("Hoop");
        _play.LookAt(hoop.Node);
        _play.Carry(_play.Named("Basketball").Position + Vector3.UnitY / 2,
            hoop.Destination!.Position + new Vector3(-1.5f, -1, 0));
        // Either sign will do, as this only asks whether a throw by finger reaches the hoop.
        Game.Until(() => Count("Neighborhood_Basketball_Swish") > 0 || hoop.BackboardObject.LocalAngles != Vector3.Zero, 3);
    }

    [Test]
    public void TheBasketballIsSeenAllTheWayUpToTheNet()
    {
        var (hoop, ball) = (_play.Toy<BasketballHoop>("Hoop"), _play.Toy<EnvObject>("Basketball"));
        _play.LookAt(hoop.Node);
        var (from, to) = (Fingers.PlaceOf(ball.Node), Fingers.PlaceOf(hoop.Destination!));
        // The touch is never ended, so the ball stays in the hand for all sixty moves.
        Game.Touch(TouchPhase.Began, from);
        for (var i = 1; i <= 60; i++)
        {
            Game.Touch(TouchPhase.Moved, Vector2.Lerp(from, to, i / 60f));
            // Only nodes of the hoop count as cover. The point lies half a unit above the ball's
            // position.
            Assert.That(Renderer.Current.IsCovered(_play.Map.EnvCam.Node.Position, ball.MoveTarget.Position + Vector3.UnitY / 2,
                node => node.IsBelow(hoop.Node)), Is.False, $"step {i}");
        }
    }

    [Test]
    public void TheColumnsShowWhatIsCountedAndDealAgainWhenAllAreRight()
    {
        var shapes = _play.Toy<ShapeGame>("ShapeColumns");
        _play.LookAt(shapes.Node);
        shapes.SetGame();
        Game.Advance(0.5f);
        foreach (var (i, piece) in shapes.ColumnPieces.Index())
        {
            // No column may be right from the start, or there would be nothing to do for it.
            Assert.That(shapes.ColumnShapes[i], Is.Not.EqualTo(shapes.TargetShapes[i]));

            // The first taps fall into the spin of the deal.
            for (var taps = 0; taps < 3 && shapes.ColumnShapes[i] != shapes.TargetShapes[i]; taps++)
                Game.Tap(piece.ColumnPiece);
        }

        Game.Advance(1);
        // A shape is a quarter turn: 270 degrees give 3, and 360 give 4, which the remainder
        // brings back to 0.
        Assert.That(shapes.ColumnPieces.Select(piece => (int)MathF.Round(piece.ColumnPiece.WorldAngles.Y / 90) % 4),
            Is.EqualTo(shapes.TargetShapes));
        Game.Tap(shapes.ColumnPieces[0].ColumnPiece);
        Assert.That(shapes.ColumnShapes, Is.EqualTo(shapes.TargetShapes), "a tap during the celebration");
        Game.Advance(3);
        Assert.That((Count("Neighborhood_Complete_Puzzle"), Count("Neighborhood_Lost_Match")), Is.EqualTo((1, 0)));
        // After the celebration the new deal again leaves each column wrong.
        Assert.That(shapes.ColumnShapes.Zip(shapes.TargetShapes).Count(pair => pair.First == pair.Second), Is.Zero);
    }

    [Test]
    public void BlocksAndCyclersAreFoundAsTheyWereLeft()
    {
        foreach (var toy in (string[])["MiddleBlock", "MiddleBlock", "Topiary"])
            Tap(toy);
        // The block has 36 signs, the letters before the digits. 62 is past the end and wraps to
        // 26, the first sign after Z, which is 0.
        Managers.SaveManager.WorldSave.UpdateWorldIntEntry("LawnLeftBlock", 36 + 26);
        // The entry is written before leaving, so it is the return that has to read it.
        _play.LeaveAndReturn();
        Assert.That((_play.Toy<SpaceText>("MiddleBlock").Content, _play.Toy<SpaceText>("LeftBlock").Content),
            Is.EqualTo(("C", "0")));
        Assert.That(_play.Toy<ActiveObjectCycler>("Topiary").Objects.Select(look => look.IsSwitchedOn),
            Is.EqualTo([false, true, false, false]));
    }

    [Test]
    public void OneDoorOfTheCupboardShutsTheOther()
    {
        Tap("Cupboard/LeftDoor");
        Tap("Cupboard/RightDoor");
        Game.Advance(1);
        // The left door was opened first and must be shut again by the right one, which stands at
        // 110 degrees.
        Assert.That(_play.Named("Cupboard").FindAll<Door>()
            .Select(door => MathF.Round(door.Leaf.LocalAngles.Y)), Is.EqualTo([0, 110]));
    }

    [Test]
    public void ThreeOfAKindAreAnnouncedByTheTapThatCompletesThem()
    {
        // Select runs only when ToArray asks for its items, one tap and one look at a time. The
        // third tap completes the match, and the fourth turns one block on and breaks it.
        var announced = ((string[])["Left", "Middle", "Right", "Left"]).Select(block =>
        {
            Tap($"SpinBlocks/{block}");
            return _play.Named("SpinBlocks/Match").IsSwitchedOn;
        });
        Assert.That(announced.ToArray(), Is.EqualTo([false, false, true, false]));
    }

    [Test]
    public void NothingStandsBeforeTheSchoolBell()
    {
        var gong = _play.Named("SchoolBell/Gong").Position + new Vector3(0.4f, 0.6f, 0);
        _play.LookAt(_play.Named("SchoolBell"));
        // Taps the place in the view where the gong appears, so a thing in front of it would catch
        // the tap and the bell would stay silent.
        Game.Tap(Camera.Main!.WorldToViewport(gong).X, Camera.Main.WorldToViewport(gong).Y);
        Game.Advance(0.5f);
        Assert.That(Count("Neighborhood_School_Bell"), Is.EqualTo(1));
    }

    [TestCase(14, 1)]
    [TestCase(15, 0)]
    public void TheSchoolBellRingsAtTheQuarterHour(int minute, int rings)
    {
        _play.LookAt(_play.Named("SchoolBell"));
        // Five seconds from 10:14:58 pass the quarter and ring once. From 10:15:58 they end at
        // 10:16:03 and pass none.
        Game.App.Clock.SetUtc(new(2026, 3, 1, 10, minute, 58));
        Game.Advance(5);
        Assert.That(Count("Neighborhood_School_Bell"), Is.EqualTo(rings));
    }

    [Test]
    public void TheTowerBellRingsOnlyWhileItSwingsWide()
    {
        for (var tap = 0; tap < 6; tap++)
            Tap("TowerBell");
        Game.Advance(5);
        var rings = Count("Neighborhood_Bell_Ring");
        Game.Advance(5);
        // The swinging must have rung at least once, and then add no ring in the second five
        // seconds.
        Assert.That(Count("Neighborhood_Bell_Ring"), Is.EqualTo(rings).And.Positive);
    }

    [Test]
    public void InTheCaveTheEscalatorHandsAPetToTheSlide()
    {
        // The neighbourhood is disposed of before the cave is opened, and End takes care of the
        // second Playtime.
        _play.Dispose();
        _play = new(District.Cave.Scene);
        var slide = _play.Toy<Slide>("Chute");
        _play.LookAt(slide.Node);
        Game.Advance(6);
        var ground = slide.Node.Position + new Vector3(-2, 0, -10);
        var pet = _play.NewPet(ground);
        // The pet is let go 4.2 to the left of the slide and not on it, so something else has to
        // bring it there.
        _play.Carry(ground + Vector3.UnitY, slide.Node.Position + new Vector3(-4.2f, 1.6f, 0));
        Game.Until(() => pet.CurrentlyConstrained, 2);
        // The slide's own sound is the proof that the pet was passed on to it.
        Game.Until(() => Count("Open_Slide") == 1, 8);
        Game.Until(() => pet is { IsBehaviorEnabled: true, Agent.IsOnFloor: true }, 3);
    }

    /// <summary>
    /// Compares only what stands before the first hyphen, so "Open_Slide-2" counts as "Open_Slide",
    /// while a longer name does not.
    /// </summary>
    private int Count(string sound) => Game.Sounds.Count(heard => heard.Split('-')[0] == sound);

    private void Tap(string toy)
    {
        var node = _play.Named(toy);
        _play.LookAt(node);
        // Aims at the middle of the collider below the toy's Reach node. A toy without that node
        // makes the test fail here.
        new Fingers(Game)
            .Tap(Camera.Main!.WorldToScreen(node.FindNode("Reach")!.Get<Collider>().Bounds.Center).AsVector4().AsVector2());
        Game.Advance(0.1f);
    }

    private Character Seat(string holder) => Seat(_play.Toy<Constrainer>(holder));

    /// <summary>
    /// Puts a new pet straight into the holder and fails at once if it is refused, so callers can
    /// rely on having a rider. The view is left on the holder.
    /// </summary>
    private Character Seat(Constrainer holder)
    {
        _play.LookAt(holder.Node);
        var pet = _play.NewPet(holder.Node.Position with { Y = _play.OpenGround.Y, Z = 1 });
        Assert.That(holder.TryConstrainObject(pet));
        return pet;
    }
}
