using System.Numerics;
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;
using Pelmora.Testing.Watching;

namespace Pelmora.Tests.Guidance;

public sealed class IntroductionTests
{
    private static IEnumerable<string> Districts => District.All.Select(district => district.Scene);

    [Test]
    public void TheSlideThatIsShownAtTheWellLeadsToTheCave()
    {
        using var game = new HeadlessGame(320, 200);
        StandBeforeTheWell(game);
        game.DoAsShown();
        game.Until(() => WorldEnvironment.S_World_Environment!.CameraPosition.Y < -30, seconds: 8);
    }

    /// <summary>An introduction stands until the child taps, which may be never.</summary>
    [Test]
    public void AnIntroductionGivesWayToAPrizeAndComesAgain()
    {
        using var game = new HeadlessGame(320, 200);
        StandBeforeTheWell(game);
        game.Until(() => Hands.Shown != null);
        Managers.RewardManager.GiveNextReward(worldChest: true);
        game.Until(() => Managers.DialogManager.IsActiveUI("RewardDialog"), seconds: 2);
        Managers.DialogManager.Remove("RewardDialog");
        Managers.SoundManager.PlaySoundSequence(["TreasureChest_YouGot", "TreasureChest_Reward_PetAccessory",
            "TreasureChest_FindItIn", "TreasureChest_Activity_PetDressUp"]);
        game.Until(() => !Managers.SoundManager.IsSpeaking);
        Assert.That(game.Sounds, Does.Contain("TreasureChest_Activity_PetDressUp"),
            "what is said of the prize is heard to its end");
        game.Until(() => Hands.Shown != null, seconds: 10);
    }

    [Test]
    public void NothingIntroducesItselfToAChildThatSearches()
    {
        using var game = new HeadlessGame(320, 200);
        game.Start("ErrorRecovery");
        game.Until(() => Launch.IsIdle);
        FirstDay.Skip();
        WorldEnvironment.CameraLocation = new(-11.75f, District.MainStreet.Landing.Y, District.ViewDepth);
        Managers.LocationManager.GoTo("World");
        game.Until(() => Launch.IsShowing("World") && Launch.IsIdle);
        var hidingPlace = SceneTree.Current.FindAll<QuestWorldPosition>().First();
        hidingPlace.Setup(Assets.Current.Find<Template>("QuestFindStar")!, "FTUE", "FindStars");
        Managers.TutorialManager.ShowsTutorials = true;
        game.Advance(10);
        Assert.That(Managers.TutorialManager.TutorialRunning, Is.False);
        hidingPlace.Clear();
        game.Until(() => Managers.TutorialManager.TutorialRunning, seconds: 10);
    }

    [TestCaseSource(nameof(Districts))]
    public void EachThingThatIntroducesItselfIsPointedAt(string scene)
    {
        var district = District.Named(scene)!;
        using var game = new HeadlessGame(320, 200);
        game.Start("ErrorRecovery");
        game.Until(() => Launch.IsIdle);
        FirstDay.Skip();
        WorldEnvironment.CameraLocation = district.Landing;
        Managers.LocationManager.GoTo("World");
        game.Until(() => Launch.IsShowing("World") && Launch.IsIdle);
        var manager = Managers.TutorialManager;
        manager.ShowsTutorials = true;

        var things = SceneTree.Current.FindAll<ObjectTutorial>().Where(thing => !thing.WaitForStationaryTrain).ToList();
        Assert.That(things, Is.Not.Empty);
        foreach (var thing in things)
        {
            game.LookAt(district.Landing with { X = thing.Node.Position.X, Z = District.ViewDepth });
            // A neighbour may speak first.
            while (!TutorialManager.HasSeen(thing.TutorialId))
            {
                game.Until(() => manager.TutorialRunning && Managers.OnboardingManager.IsPlaying, seconds: 10);
                game.Tap(0.5f, 0.02f);
                game.Tap(0.5f, 0.02f);
                game.Until(() => !manager.TutorialRunning, seconds: 5);
            }
        }
    }

    [Test]
    public void TheHandAtTheFirstEaselLeavesTheChildsPetInSight()
    {
        using var game = new HeadlessGame(320, 200);
        game.Start("ErrorRecovery");
        game.Until(() => Launch.IsIdle);
        FirstDay.Hatch(pets: 1);
        Managers.SaveManager.SaveFile!.SeenTutorials = ["PetCreation"];
        Managers.TutorialManager.ShowsTutorials = true;
        Managers.LocationManager.GoTo("World");
        game.Until(() => Launch.IsShowing("World") && Launch.IsIdle);
        game.DoAsShown();
        foreach (var view in new[] { "the whole town", "the easel" })
        {
            game.Until(() => Managers.TutorialManager.LatestStep?.StringData == "FirstEasel", seconds: 10);
            // The pet walks there.
            game.Advance(12);
            game.Until(() => Hands.Shown != null);
            var (hand, pet) = (Hands.Shown!, WorldEnvironment.S_World_Environment!.Characters[0]);
            var (shape, eye) = (hand.SpineSkeleton.Bounds, hand.CanvasRef!.ShownBy!);
            // What is drawn fills no more than the middle of it.
            var covered = Rect.Around(OnScreen(eye, shape.Center), (OnScreen(eye, shape.Max) - OnScreen(eye, shape.Min)) / 2);
            var seen = OnScreen(Camera.Main!, pet.Node.Position + Vector3.UnitY);
            Assert.That(covered.Contains(seen), Is.False, $"{view}: the pet is at {seen}, the hand at {covered}");
            game.DoAsShown();
        }

        static Vector2 OnScreen(Camera camera, Vector3 place) => camera.WorldToViewport(place).AsVector2();
    }

    /// <summary>Only the well has yet to introduce itself.</summary>
    private static void StandBeforeTheWell(HeadlessGame game)
    {
        game.Start("ErrorRecovery");
        game.Until(() => Launch.IsIdle);
        FirstDay.Skip();
        var others = Managers.DataHub.GetData<TutorialData>()!.Tutorials.Select(tutorial => tutorial.Id)
            .Where(id => id != "WellIntro");
        Managers.SaveManager.SaveFile!.SeenTutorials = [.. others];
        WorldEnvironment.CameraLocation = new(-11.75f, District.MainStreet.Landing.Y, District.ViewDepth);
        Managers.LocationManager.GoTo("World");
        game.Until(() => Launch.IsShowing("World") && Launch.IsIdle);
        Managers.TutorialManager.ShowsTutorials = true;
    }
}
