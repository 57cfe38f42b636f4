using System.Numerics;
using System.Text.Json.Nodes;
using Pelmora.Activities;
using Pelmora.Engine.Files;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Activities;

public sealed class ActivityLocationTests
{
    private HeadlessGame _game = null!;

    public enum Steps
    {
        Tap,
        Drag,
    }

    /// <summary>
    /// Looked up at each use, because a test may leave and come back, and hints belong to the
    /// visit.
    /// </summary>
    private static Playroom Room => Managers.LocationManager.GetCurrentLocation<Playroom>()!;

    [SetUp]
    public void Begin()
    {
        _game = new();
        _game.Write("Playroom.xml", """
            <Scene><Node name="Room"><Playroom><ActivityAnalytics activityType="Caretaker" /></Playroom></Node></Scene>
            """);
        _game.Write("Hall.xml", """<Scene><Node name="Hall"><Hall /></Node></Scene>""");
        _game.Write("Toolbar.xml", "<Node><Toolbar /></Node>");
        // The scenes have to be written before this, since the Hall is shown from them.
        Launch.Begin("Hall");
        _game.Until(() => Launch.IsShowing("Hall") && Launch.IsIdle);
        Visit("Playroom");
    }

    [TearDown]
    public void End() => _game.Dispose();

    [Test]
    public void AVisitLeavesNothingBehindButItsTime()
    {
        // PetTreat is among the Playroom's ItemKinds, so its items are listed during the visit and
        // gone after it.
        Assert.That(Managers.Inventory.GetInventoryKeyList(InvType.PetTreat), Is.Not.Empty);
        Assert.That(Launch.IsShowing("Toolbar"));
        Managers.SoundManager.PlaySound("Coloring_OnLoad");
        _game.Advance(5);
        Assert.That(_game.Sounds, Has.Some.StartsWith("Coloring_OnLoad"));
        Visit("Hall");

        Assert.That(Managers.Inventory.GetInventoryKeyList(InvType.PetTreat), Is.Empty);
        Assert.That(Managers.DialogManager.GetDialog("Toolbar"), Is.Null);
        // The activity type Caretaker in the scene decides which time is counted. Five seconds
        // were advanced, and the range leaves two for the changes of scene.
        Assert.That((float?)JsonNode.Parse(RecordJson.Write(SaveUtil.Lifetime))!["_caretakerActivityTime"], Is.InRange(5, 7));
        // The same call was heard during the visit. With the bundle from SoundBundles gone, it
        // ends in a warning.
        Managers.SoundManager.PlaySound("Coloring_OnLoad");
        _game.ExpectWarning("Coloring_OnLoad");
    }

    [Test]
    public void AHintWaitsForAChildWhoHesitatesAndEndsWithItsStep()
    {
        List<Steps> shown = [];
        Ask(Steps.Tap);
        Ask(Steps.Drag);
        // Both hints wait 3 seconds. Tap is asked for again at 2 and so falls due at 5, while Drag
        // comes at 3, and the check is made at 4.
        _game.Advance(2);
        Ask(Steps.Tap);
        _game.Advance(2);
        Assert.That(shown, Is.EqualTo(new[] { Steps.Drag }), "asking again begins the wait anew");

        Room.Hints.Complete(Steps.Tap);
        Visit("Hall");
        Visit("Playroom");
        Ask(Steps.Tap);
        _game.Advance(4);
        Assert.That(shown, Has.Count.EqualTo(1), "what was done is not shown on a later visit");

        // Exit takes 4 seconds and the hint waits 3, so it would fall due before the Hall shows if
        // leaving did not stop it.
        Ask(Steps.Drag);
        Room.LeaveBack();
        _game.Until(() => Launch.IsShowing("Hall"));
        Assert.That(shown, Has.Count.EqualTo(1), "nor is anything during a long goodbye");

        void Ask(Steps step) => Room.Hints.Start(step, 3, () => shown.Add(step));
    }

    [Test]
    public void WhatIsStillDueIsShownAgainToAChildWhoRests()
    {
        var shown = 0;
        Room.Hints.Start(Steps.Tap, 2, () => shown++);
        // The drag lasts 4 seconds, twice the hint's wait, so only the touch can have held it
        // back.
        _game.Drag(4, new Vector2(0.5f), new Vector2(0.6f));
        Assert.That(shown, Is.Zero, "it was busy");
        _game.Advance(6);
        Assert.That(shown, Is.EqualTo(1));
        // A hint that is not completed comes back: once within 6 seconds of rest, twice within 12.
        _game.Advance(6);
        Assert.That(shown, Is.EqualTo(2));
        Room.Hints.Complete(Steps.Tap);
        _game.Advance(6);
        Assert.That(shown, Is.EqualTo(2));
    }

    [Test]
    public void WhoeverOnlyLooksAtTheHandIsToldAgain()
    {
        var told = 0;
        Room.Hints.Start(Steps.Tap, 2, () =>
        {
            told++;
            // The hand stays on the screen from here on. While it plays, the hint holds back its
            // repeat for more than 20 seconds, but it does come within 35.
            Managers.OnboardingManager.Play(null, new OnboardingGesturePrompt(OnboardingGesture.TAP, [default]));
        });
        _game.Advance(20);
        Assert.That(told, Is.EqualTo(1));
        _game.Advance(15);
        Assert.That(told, Is.EqualTo(2));
    }

    [Test]
    public void OnlyTheFirstWishToLeaveCounts()
    {
        var room = Room;
        // The override removes itself when called, so it takes the first wish and the second one
        // really leaves.
        room.BackOverride = () => room.BackOverride = null;
        room.LeaveBack();
        Assert.That(room.IsLeaving, Is.False, "a dialog has taken this one");

        room.LeaveBack();
        // The room is already on its way to its Parent, the Hall, so this later wish must change
        // nothing.
        room.LeaveTo("Playroom");
        _game.Until(() => Launch.IsIdle);
        Assert.That(Managers.LocationManager.CurrentLocationName, Is.EqualTo("Hall"));
    }

    [Test]
    public void ThePetThatWasBroughtAlongComes()
    {
        Assert.That(Room.SpawnPet(), Is.Null);
        Visit("Hall");
        var pet = Managers.PetBuilder.GenerateRandomPet();
        Managers.PetBuilder.AddUserPet(pet, save: false);
        // The pet's id travels as destination data and has to be set before the visit that uses
        // it. Without it SpawnPet gives null, as checked above.
        Managers.LocationManager.SetDestinationData(DestinationKey.PetId, pet.Id);
        Visit("Playroom");
        Assert.That(Room.SpawnPet()?.Node.Parent, Is.SameAs(Room.Node));
    }

    private void Visit(string location)
    {
        Managers.LocationManager.GoTo(location);
        _game.Until(() => Launch.IsShowing(location) && Launch.IsIdle);
    }

    public sealed class Toolbar : DialogController;

    public sealed class Hall : ActivityLocation;

    public sealed class Playroom : ActivityLocation
    {
        public override string Parent => "Hall";
        public override IReadOnlyList<string> SoundBundles => ["audio/coloring"];
        protected override IReadOnlyList<InvType> ItemKinds => [InvType.PetTreat, InvType.PetPart];

        /// <summary>
        /// The members marked new only open protected ones of the base class to the tests.
        /// </summary>
        public new Hints Hints => base.Hints;
        public new void LeaveBack() => base.LeaveBack();
        public new void LeaveTo(string location) => base.LeaveTo(location);
        public Component? SpawnPet() => SpawnPet(Node);

        protected override void Enter() => ShowDialog("Toolbar", success => Entered(success));
        /// <summary>
        /// The goodbye has to stay longer than the 3 seconds of the hints above, or the test of a
        /// hint during leaving proves nothing.
        /// </summary>
        protected override void Exit(bool back) => Tween.Wait(4, () => Exited());
    }
}
