/*
 * Tests pets as things that can be carried: lifted, dropped, put onto holders and into toys, and
 * sent to activities. The base class supplies the yard, its map and the finger helpers, and before
 * each test one pet is invited to Home. Most checks pair the pet's place with IsBehaviorEnabled,
 * which is off while something else has hold of the pet and must come on again when that ends.
 * Small nested classes play the toys and holders that the yard lacks.
 */
using System.Numerics;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.World.Maps;

public sealed class CarriedPetTests : InTheYard
{
    private static readonly Vector3 Home = new(-0.6f, 0, -2);
    private static readonly Vector3 OverTheTub = new(-4.4f, 0.4f, -0.6f);

    private Character _pet = null!;

    private EnvObject Handle => _pet.DragEnvObject!;
    /// <summary>
    /// The controller may have had no request yet; the empty string then lets comparisons fail
    /// plainly instead of on null.
    /// </summary>
    private string State => _pet.AnimationController.GetLastRequestedState() ?? "";

    [SetUp]
    public void InviteAPet()
    {
        _pet = Invite(Home);
        Yard.Step(2);
    }

    [Test]
    public void APetHangsStillInTheFingerEvenWhenItWasTakenAsItLanded()
    {
        PickUp(Handle);
        MoveTo(new(-2, 0, -2.2f));
        // After 0.3 seconds the pet is still on its way down, as the next line makes sure, so the
        // second lift interrupts a landing.
        LetGo(0.3f);
        Assert.That(Handle.IsFalling);
        PickUp(Handle);
        MoveTo(new(1, 0, -2), restSteps: 90);
        // What is held hangs one unit above the point under the finger, so y is 1 here and 0 again
        // after the release.
        AssertNear(_pet.Node.Position, new(1, 1, -2));
        Assert.That((State, _pet.IsBehaviorEnabled), Is.EqualTo(("PickedUp", false)));

        LetGo(0.5f);
        AssertNear(_pet.Node.Position, new(1, 0, -2), within: 0.1f);
        // 1.2 is the pet's own size, so neither the lift nor the landing may leave a stretch or a
        // squash behind.
        AssertNear(_pet.Node.LocalScale, new(1.2f));
        Assert.That((_pet.IsBehaviorEnabled, Managers.SaveManager.DeviceSave.RecentPets[0]), Is.EqualTo((true, _pet.Id)));
    }

    [TestCase(15, false)]
    [TestCase(30, true)]
    public void FromHighUpItGlides(float height, bool glides)
    {
        _pet.Node.YPositionSet(height);
        Map.ForceDropObject(Handle);
        Yard.Advance(1.2f);
        // One flag stands for both values: after 1.2 seconds the glider is in its flying state and
        // still above 1, while the pet dropped from 15 is neither.
        Assert.That((State == "CannonFly", _pet.Node.Position.Y > 1), Is.EqualTo((glides, glides)));
        Yard.Until(() => _pet.IsBehaviorEnabled, 4);
        AssertNear(_pet.Node.Position, Home, within: 0.1f);
    }

    [TestCase("Pond", "FloatOnBack")]
    [TestCase("Seat", "Idle")]
    public void ItStaysWhereItIsPutUntilThatGoes(string holder, string state)
    {
        // The target is 0.4 to the side of the holder on purpose. In the pond the pet stays at
        // that spot, but the seat draws it to its cushion, and the check below tells the two
        // apart.
        var place = Find(holder).Position - new Vector3(0.4f, 0, 0);
        Map.EnvCam.Node.XPositionSet(2);
        Carry(Handle, place);
        Yard.Advance(3);
        Assert.That((_pet.CurrentlyConstrained, State, Handle.ShadowManager!.Sprite.Node.IsActive),
            Is.EqualTo((true, state, false)));
        AssertNear(_pet.Node.Position, holder == "Pond" ? place : Find("Cushion").Position, within: 0.1f);

        // A holder that disappears must not keep its pet: the constraint ends, the pet acts for
        // itself again and its shadow returns.
        Find(holder).Destroy();
        Yard.Advance(0.5f);
        Assert.That((_pet.CurrentlyConstrained, _pet.IsBehaviorEnabled, Handle.ShadowManager.Sprite.Node.IsActive),
            Is.EqualTo((false, true, true)));
    }

    [Test]
    public void ItsPlaceIsKeptUnlessItHasJustArrived()
    {
        SceneTree.Current.Create("World");
        var newcomer = Invite(Home);
        // Both pets get the same stored place, but the one named here as the target has just
        // arrived and must stay at Home instead of being moved to x 3.
        Habitat_Environment.S_TargetPetId = newcomer.Id;
        foreach (var pet in Map.Characters)
        {
            Managers.SaveManager.WorldMemory.AddWorldVectorEntry(pet.Id, new(3, 0, 0));
            pet.Node.Add(new CharacterPersistentWorldPosition { Character = pet });
        }

        Yard.Step(3);
        AssertNear(_pet.Node.Position, new(3, 0, 0));
        AssertNear(newcomer.Node.Position, Home);
    }

    [TestCase(0.5f, TestName = "A pet that is let go of at once is not frozen later")]
    [TestCase(1.5f, TestName = "A chosen pet waits until the child goes on")]
    public void Focus(float seconds)
    {
        Managers.DialogManager.ShowAsync("PetActivityDialog", "Standard");
        Yard.Advance(1);
        // Behaviour is switched on first, so that a pet found still afterwards was stilled by
        // being chosen.
        _pet.SetBehaviorEnabled(true);
        Handle.Node.Get<PetTickleInteraction>().Enabled = false;
        ((PetDrag)Handle).SelectPet();
        Yard.Advance(seconds);
        var menu = Map.ActivityDialog!;
        Assert.That((menu.IsOpen || menu.IsBusy, _pet.IsBehaviorEnabled), Is.EqualTo((true, seconds < 1)));

        // At 0.5 seconds the menu is still opening: the drag lets go of the pet, which was not yet
        // stilled, and the menu goes on to open. At 1.5 seconds the pet is waiting, and the same
        // drag closes the menu and frees it.
        Yard.Drag(0.2f, new(0.5f, 0.8f), new(0.55f, 0.8f));
        Yard.Advance(2);
        Assert.That((menu.IsOpen, _pet.IsBehaviorEnabled, Map.GetFocusedPet()), Is.EqualTo((seconds < 1, true, (Character?)null)),
            "a menu closes only once it is open");
    }

    [Test]
    public void WithoutAMenuTheMapIsEnteredAllTheSame()
    {
        var isEntered = false;
        Map.SetIntroCameraTarget(new(5, 0, 0), _pet);
        Map.Enter(() => isEntered = true);
        Yard.Advance(1.3f);
        Assert.That((isEntered, CameraX), Is.EqualTo((true, 5f)));
    }

    [Test]
    public void TheNearestPetGoesToAnActivity()
    {
        var near = Invite(new(0, 0, -3));
        // The new pet stands 2 away from the point, just at the limit, while the first at Home is
        // about 3.1 away and out of reach.
        Assert.That(Map.GetClosestCharacter(new(0, 0, -5), 2), Is.SameAs(near));
        near.EngagedWithObject = Ball;
        // A reach of 9 takes in both pets, so it is the filter alone that passes over the nearer,
        // engaged one.
        Assert.That(Map.GetClosestCharacter(new(0, 0, -5), 9, filterEngaged: true), Is.SameAs(_pet));

        // An empty scene is written where the activity will be looked for, so that selecting it
        // has something to load. The nearer pet is still engaged at this point and is chosen even
        // so.
        Yard.Write(Managers.ActivityLauncher.ActivityMap.GetLocation(ActivityLauncherType.PetFeed) + ".xml", "<Scene />");
        Map.SelectActivity(PetActivityType.Feed);
        Assert.That(Habitat_Environment.S_TargetPetId, Is.EqualTo(near.Id));
    }

    [TestCase("time")]
    [TestCase("finger")]
    [TestCase("district")]
    public void PutIntoAToyItPlaysThereUntilThatIsEndedBy(string end)
    {
        var tub = Find("Tub").Get<DragIntercept>();
        // Equal bounds take the chance out of the length of the stay: it lasts exactly 3 seconds,
        // part of which has passed by the time Carry returns.
        tub.Parent = new Node("Toy").Add(new Bath { AllowPetDisengage = true, MinDisengageTime = 3, MaxDisengageTime = 3 });
        tub.AcceptPets = true;
        Map.EnvCam.Node.XPositionSet(-2.5f);
        Carry(Handle, OverTheTub);
        Assert.That((_pet.EngagedWithObject, _pet.IsBehaviorEnabled), Is.EqualTo((tub.Parent, false)));

        // When time is to end the play, nothing is done here and only the longer wait follows. For
        // the district, tub and toy are destroyed together, as when a part of the world goes away.
        if (end == "finger")
            Carry(Handle, Home);
        else if (end == "district")
            Array.ForEach([tub.Node, tub.Parent.Node], node => node.Destroy());
        Yard.Advance(end == "time" ? 2.5f : 0.5f);
        Assert.That((_pet.EngagedWithObject, _pet.IsBehaviorEnabled, Handle.IsIntercepted),
            Is.EqualTo(((EnvObject?)null, true, false)));
        Assert.That(Handle.ShadowManager!.Sprite.Color.A, Is.Positive);
    }

    [Test]
    public void APetThatIsDeletedLeavesItsInterceptToOthers()
    {
        var tub = Find("Tub").Get<DragIntercept>();
        tub.InterceptObject(Handle);
        Signal.Send(SignalType.PetDeleted, _pet.Id);
        Yard.Advance(1);
        // The deleted pet must leave the tub free and must no longer be found, even with a reach
        // of 99.
        Assert.That((tub.IsFull, tub.CanAcceptIntercept, Map.GetClosestCharacter(Home, 99)),
            Is.EqualTo((false, true, (Character?)null)));
    }

    [TestCase("cannon", 1, "up back")]
    [TestCase("cannon", 0.1f, "up back")]
    [TestCase("chest", 1, "eat")]
    [TestCase("spout", 1, "off on gone")]
    public void ToysHearOfWhatIsPutIntoThem(string kind, float secondsUntilTakenOut, string heard)
    {
        var toy = new Node("Toy").Add<Toys>();
        // One recording component serves as cannon, chest and spout, so that only the kind of
        // intercept differs between the cases.
        var intercept = toy.Node.Add<DragIntercept>(kind switch
        {
            "cannon" => new InterceptCannon { Cannon = toy, TargetPlatform = toy.Node },
            "chest" => new InterceptMagicChest { Chest = toy, TargetPlatform = toy.Node },
            _ => new InterceptSpout { Spout = toy, TargetPlatform = toy.Node },
        });
        intercept.InterceptObject(Handle);
        Yard.Advance(secondsUntilTakenOut);
        Assert.That(_pet.Node.IsActive, Is.EqualTo(kind != "cannon" || secondsUntilTakenOut < 0.5f),
            "it is gone only once it is inside a cannon");
        // In the cannon case of one second the node is inactive by now, so it is switched on
        // before the release.
        _pet.Node.IsSwitchedOn = true;
        intercept.ReleaseObject();
        Yard.Advance(1);
        Assert.That(_pet.Node.IsActive);
        // The words are joined in the order of the calls, so a toy that is told the right things
        // in the wrong order fails too.
        Assert.That((string.Join(' ', toy.Heard), intercept.IsFull), Is.EqualTo((heard, false)));
        Assert.That(Handle.IsIntercepted, Is.False);
        Assert.That(_pet.IsBehaviorEnabled, Is.EqualTo(kind != "spout" && secondsUntilTakenOut > 0.5f),
            "who is thrown out walks on");
    }

    [Test]
    public void TwoPetsAtOneToyBothLeaveInTheirTime()
    {
        var (friend, toy) = (Invite(new(2, 0, 0)), new Node("Toy")
            .Add(new Bath { AllowPetDisengage = true, MinDisengageTime = 2, MaxDisengageTime = 2 }));
        // The stays last 2 seconds and begin one second apart. After 2.5 seconds the first pet has
        // left while the friend has had only 1.5, so each needs a clock of its own.
        toy.Engage(_pet, immediate: false);
        Yard.Advance(1);
        toy.Engage(friend, immediate: false);
        Yard.Advance(1.5f);
        Assert.That((_pet.IsBehaviorEnabled, friend.IsBehaviorEnabled), Is.EqualTo((true, false)));
        Yard.Advance(1);
        Assert.That(friend.IsBehaviorEnabled);
    }

    [Test]
    public void CaughtInTheMiddleOfASquashItKeepsItsSizeAndShrinksWithItsHolder()
    {
        var node = new Node("Bubble");
        var bubble = node.Add(new Bubble { AttachPoints = [node], ConstrainType = ConstrainType.Pet });
        PickUp(Handle);
        Yard.Advance(0.1f);
        // No time passes after the release, so the bubble catches the pet before the landing has
        // given it back its size.
        LetGo(0);
        Assert.That(bubble.TryConstrainObject(_pet));
        Yard.Advance(1);
        AssertNear(_pet.Node.LocalScale, new(1.2f));
        node.LocalScale = new(0.5f);
        Yard.Step();
        // The size follows the holder within one step: 1.2 times 0.5 is 0.6.
        AssertNear(_pet.Node.LocalScale, new(0.6f));
    }

    private static Character Invite(Vector3 place) => Managers.LocationManager.GetCurrentLocation<YardLocation>()!.Invite(place);

    private sealed class Bath : EnvObject
    {
        public override bool Engageable => true;
    }

    private sealed class Bubble : Constrainer
    {
        public override bool ConstrainScale => true;
    }

    /// <summary>
    /// Writes one word for each call and ignores the arguments; the words and their order are what
    /// the test of the intercepts compares.
    /// </summary>
    private sealed class Toys : Component, IHabitatCannon, IHabitatMagicChest, IHabitatSpout
    {
        public List<string> Heard { get; } = [];
        public Node Pivot => Node;
        public SkeletonUtil? Cannon => null;
        public bool On => true;

        public void TiltUp() => Heard.Add("up");
        public void TiltTo(Vector3 angles) => Heard.Add("back");
        public void EatObject(EnvObject obj) => Heard.Add("eat");
        public void TurnOff(bool hopOff, Action? offAction) => Heard.Add("off");
        public void DropOn(EnvObject obj, bool isPet) => Heard.Add("on");
        public void DragOff(bool isPet) => Heard.Add("gone");
    }
}
