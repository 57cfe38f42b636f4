/*
 * Checks how things in the world introduce themselves to the child, and when they hold back.
 * StandBefore loads the world with one introduction still unseen and the camera near its thing;
 * the tests then put something in the way, such as a prize, a pet or a quest, and wait for the
 * tutorial manager or the hand. Other tests visit the things of whole districts or measure the
 * picture on screen. The waits have limits in game seconds, so an introduction that fails to come
 * ends the test.
 */
using System.Numerics;
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;
using Pelmora.Testing.Watching;

namespace Pelmora.Tests.Guidance;

public sealed class IntroductionTests
{
    /// <summary>
    /// Supplies the scene names for the test that runs once per district.
    /// </summary>
    private static IEnumerable<string> Districts => District.All.Select(district => district.Scene);

    [Test]
    public void TheSlideThatIsShownAtTheWellLeadsToTheCave()
    {
        using var game = new HeadlessGame(320, 200);
        StandBefore(game, "WellIntro", -11.75f);
        game.DoAsShown();
        // A camera below -30 means that the view has gone down into the cave.
        game.Until(() => WorldEnvironment.S_World_Environment!.CameraPosition.Y < -30, seconds: 8);
    }

    /// <summary>An introduction stands until the child taps, which may be never.</summary>
    [Test]
    public void AnIntroductionGivesWayToAPrizeAndComesAgain()
    {
        using var game = new HeadlessGame(320, 200);
        StandBefore(game, "WellIntro", -11.75f);
        // The introduction must already be on show, since the test is about interrupting it.
        game.Until(() => Hands.Shown != null);
        Managers.RewardManager.GiveNextReward(worldChest: true);
        game.Until(() => Managers.DialogManager.IsActiveUI("RewardDialog"), seconds: 2);
        Managers.DialogManager.Remove("RewardDialog");
        Managers.SoundManager.PlaySoundSequence(["TreasureChest_YouGot", "TreasureChest_Reward_PetAccessory",
            "TreasureChest_FindItIn", "TreasureChest_Activity_PetDressUp"]);
        // With the reward dialog gone, only the speech still holds the introduction back. The last
        // line of the sequence must have been played before the hand is awaited again.
        game.Until(() => !Managers.SoundManager.IsSpeaking);
        Assert.That(game.Sounds, Does.Contain("TreasureChest_Activity_PetDressUp"),
            "what is said of the prize is heard to its end");
        game.Until(() => Hands.Shown != null, seconds: 10);
    }

    [Test]
    public void AThingWaitsUntilNobodyStandsBeforeIt()
    {
        using var game = new HeadlessGame(320, 200);
        StandBefore(game, "WellIntro", -11.75f);
        var pet = WorldEnvironment.S_World_Environment!.Characters[0].Node;
        var well = SceneTree.Current.FindAll<ObjectTutorial>().Single(thing => thing.TutorialId == "WellIntro").Node;
        var eye = WorldEnvironment.S_Env_Camera!.Node;
        for (var seconds = 0; seconds < 10; seconds++)
        {
            // Puts the pet three tenths of the way from the well to the camera and one unit lower,
            // so it covers the well. This is repeated each second, so that a pet that walks off
            // does not clear the view.
            pet.Position = Vector3.Lerp(well.Position, eye.Position, 0.3f) - Vector3.UnitY;
            game.Advance(1);
        }

        Assert.That(Managers.TutorialManager.TutorialRunning, Is.False);
        // Eight units to the side free the view, and only then may the introduction begin.
        pet.Position += 8 * Vector3.UnitX;
        game.Until(() => Managers.TutorialManager.TutorialRunning, seconds: 10);
    }

    [Test]
    public void AThingWaitsWhileTheGoalOfAQuestIsInView()
    {
        using var game = new HeadlessGame(320, 200);
        StandBefore(game, "WellIntro", -11.75f);
        // The camera stands at X -11.75, so the goal at -8 is less than four units aside and in
        // view. Moving it to 60 puts it about 72 units away, and the introduction may come.
        PointerDialog? hand = null;
        Managers.DialogManager.ShowAsync<PointerDialog>("PointerDialog",
            setUp: shown => (hand = shown).Setup(new Vector3(-8, 2, 8), "quest"));
        game.Advance(10);
        Assert.That(Managers.TutorialManager.TutorialRunning, Is.False);
        hand!.Setup(new Vector3(60, 2, 8), "quest");
        game.Until(() => Managers.TutorialManager.TutorialRunning, seconds: 10);
    }

    [Test]
    public void NothingLeadsAwayFromWhatTheChildSearchesForWhileItIsInView()
    {
        using var game = new HeadlessGame(320, 200);
        StandBefore(game, "WellIntro", -11.75f);
        var hidingPlace = SceneTree.Current.FindAll<QuestWorldPosition>().First();
        // The hiding place is brought into view before the star is set up in it, while the chest
        // that the pointer shows lies far off at X 60. Three helpers now compete with the search:
        // the introduction, the pointer and the hand at the books.
        hidingPlace.Node.Position = new(-8, 2, 8);
        PointerDialog? hand = null;
        Managers.DialogManager.ShowAsync<PointerDialog>("PointerDialog",
            setUp: shown => (hand = shown).Setup(new Vector3(60, 2, 8), "chest"));
        // The variable is filled by the setup callback, so the test waits until the dialog is
        // really there.
        game.Until(() => hand != null);
        hidingPlace.Setup(Assets.Current.Find<Template>("QuestFindStar")!, "FTUE", "FindStars");
        var books = new Node("Books") { Position = new(-10, 2, 8) };
        books.Add(new BeginnerHand { RestAtFirst = 3 });
        game.Advance(10);
        Assert.That((Managers.TutorialManager.TutorialRunning, hand!.Pointer.IsActive, Managers.OnboardingManager.IsPlaying),
            Is.EqualTo((false, false, false)));
        // The books go first, so that their hand does not come in place of the introduction. With
        // the star out of view the pointer must return almost at once, and the introduction within
        // ten seconds.
        books.Destroy();
        hidingPlace.Node.Position = new(60, 2, 8);
        game.Advance(0.1f);
        Assert.That(hand.Pointer.IsActive);
        game.Until(() => Managers.TutorialManager.TutorialRunning, seconds: 10);
    }

    [TestCase("WellIntro", -13.75f, -1.5f, TestName = "A pet before the well does not take the slide that is shown")]
    [TestCase("SnackBarIntro", -27, 0, TestName = "A pet before a sign does not take the tap that is shown")]
    public void WhoComesByDoesNotTakeTheTouch(string introduction, float x, float above)
    {
        using var game = new HeadlessGame(320, 200);
        StandBefore(game, introduction, x);
        game.Until(() => Hands.Shown != null);
        var thing = SceneTree.Current.FindAll<ObjectTutorial>().Single(thing => thing.TutorialId == introduction).Node;
        // The offset names the spot to be covered, measured from the thing's node: 1.5 units below
        // it for the well, the node itself for the sign.
        game.HideBehindPet(thing.Position + above * Vector3.UnitY);
        game.DoAsShown();
        // One condition serves both cases: the sign opens an activity, while the slide at the well
        // takes the camera below -30.
        game.Until(() => Attention.IsOpening || WorldEnvironment.S_World_Environment!.CameraPosition.Y < -30, seconds: 8);
    }

    [TestCaseSource(nameof(Districts))]
    public void EachThingThatIntroducesItselfIsPointedAt(string scene)
    {
        var district = District.Named(scene)!;
        using var game = new HeadlessGame(320, 200);
        game.Start("ErrorRecovery");
        game.Until(() => Launch.IsIdle);
        FirstDay.Skip();
        // The place is set before the world is entered, so that the camera arrives in this
        // district.
        WorldEnvironment.CameraLocation = district.Landing;
        Managers.LocationManager.GoTo("World");
        game.Until(() => Launch.IsShowing("World") && Launch.IsIdle);
        var manager = Managers.TutorialManager;
        // Switched on only after the arrival, so that no introduction starts while the world is
        // still loading.
        manager.ShowsTutorials = true;

        // Things that wait for a standing train are left out, since their introduction depends on
        // more than where the camera looks.
        var things = SceneTree.Current.FindAll<ObjectTutorial>().Where(thing => !thing.WaitForStationaryTrain).ToList();
        // Without this check a district with nothing to introduce would pass without testing
        // anything.
        Assert.That(things, Is.Not.Empty);
        foreach (var thing in things)
        {
            game.LookAt(district.Landing with { X = thing.Node.Position.X, Z = District.ViewDepth });
            // A neighbour may speak first.
            while (!TutorialManager.HasSeen(thing.TutorialId))
            {
                // Whichever introduction comes is tapped away, and the loop goes on until this
                // thing's own id counts as seen. The taps at 0.02 lie near the lower edge of the
                // screen.
                game.Until(() => manager.TutorialRunning && Managers.OnboardingManager.IsPlaying, seconds: 10);
                game.Tap(0.5f, 0.02f);
                game.Tap(0.5f, 0.02f);
                game.Until(() => !manager.TutorialRunning, seconds: 5);
            }
        }
    }

    /// <summary>
    /// One window is 4 to 3 and the other 21 to 9, because the room beside the picture depends on
    /// the shape of the window.
    /// </summary>
    [TestCase(1024, 768)]
    [TestCase(1680, 720)]
    public void TheChildsPetStandsBesideTheFirstEasel(int width, int height)
    {
        using var game = new HeadlessGame(width, height);
        game.Start("ErrorRecovery");
        game.Until(() => Launch.IsIdle);
        FirstDay.Hatch(pets: 1);
        // Only the creation of the pet counts as seen, so the steps that lead to the easel are
        // still to come.
        Managers.SaveManager.SaveFile!.SeenTutorials = ["PetCreation"];
        Managers.TutorialManager.ShowsTutorials = true;
        Managers.LocationManager.GoTo("World");
        game.Until(() => Launch.IsShowing("World") && Launch.IsIdle);
        game.DoAsShown();
        // The first shown gesture has been done by now; the measuring has to wait for the step at
        // the easel and its hand.
        game.Until(() => Managers.TutorialManager.LatestStep?.StringData == "FirstEasel" && Hands.Shown != null, seconds: 10);
        var pet = WorldEnvironment.S_World_Environment!.Characters[0];
        var picture = SceneTree.Current.FindAll<WorldCanvas>().Single(canvas => canvas.CanvasId == "Easel2").Node;
        game.Advance(2);
        // Measured at once and again 20 seconds later, so the pet must also stay in its place.
        foreach (var later in new[] { 0, 20 })
        {
            game.Advance(later);
            game.Until(() => Hands.Shown != null);
            // The hand is drawn by the camera of its canvas, the pet and the picture by the main
            // camera. Both are turned into viewport shares from 0 to 1, which can be compared.
            var (hand, eye) = (Hands.Shown!, Hands.Shown!.CanvasRef!.ShownBy!);
            var shape = hand.SpineSkeleton.Bounds;
            // What is drawn fills no more than the middle of it.
            var covered = Rect.Around(OnScreen(eye, shape.Center), (OnScreen(eye, shape.Max) - OnScreen(eye, shape.Min)) / 2);
            var friend = OnScreen(Camera.Main!, pet.Node.Position + Vector3.UnitY);
            var middle = OnScreen(Camera.Main!, picture.Position);
            Assert.That(middle.X, Is.EqualTo(0.5).Within(0.05), "the picture is in the middle");
            // Viewport Y grows upwards, so the finger is lower when its value is smaller.
            Assert.That(OnScreen(eye, hand.Node.Position).Y, Is.LessThan(middle.Y - 0.05), "and the finger below it");
            Assert.That(friend.X, Is.InRange(0.6, 0.95));
            Assert.That(covered.Contains(friend), Is.False, $"the pet is at {friend}, the hand at {covered}");
            // The pet must face 180 degrees, give or take 5; the difference of angles is used
            // because the same direction can be written as -180.
            Assert.That(Angles.Difference(180, pet.Node.WorldAngles.Y), Is.Zero.Within(5));
        }

        game.DoAsShown();
        game.Until(() => Launch.IsShowing("Coloring") && Launch.IsIdle, seconds: 20);

        static Vector2 OnScreen(Camera camera, Vector3 place) => camera.WorldToViewport(place).AsVector2();
    }

    /// <summary>Only the well has yet to introduce itself.</summary>
    private static void StandBefore(HeadlessGame game, string introduction, float x)
    {
        // Starts in a location other than the world, so that the save data and the camera place
        // can be set before the world loads.
        game.Start("ErrorRecovery");
        game.Until(() => Launch.IsIdle);
        FirstDay.Skip();
        var others = Managers.DataHub.GetData<TutorialData>()!.Tutorials.Select(tutorial => tutorial.Id)
            .Where(id => id != introduction);
        // All tutorials except the given one are marked as seen, which leaves that one alone to
        // come.
        Managers.SaveManager.SaveFile!.SeenTutorials = [.. others];
        WorldEnvironment.CameraLocation = new(x, District.MainStreet.Landing.Y, District.ViewDepth);
        Managers.LocationManager.GoTo("World");
        game.Until(() => Launch.IsShowing("World") && Launch.IsIdle);
        // Comes last, so that the introduction cannot start before the world is idle and the test
        // is ready to watch.
        Managers.TutorialManager.ShowsTutorials = true;
    }
}
