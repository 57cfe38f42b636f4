/*
 * Runs tutorials in the world scene and checks how one is chosen, how each kind of step ends, and
 * what is left behind afterwards. Start builds a fresh game for each test and lets tutorials run
 * only after the first day has been skipped. Most tests hand their steps to Show, which puts a
 * tutorial named Test into the live list and returns its running task. They then play the child
 * with taps, drags and camera moves, and look at the task, the blocker and the save. Do is the
 * short way for a step that ends by itself.
 */
using System.Numerics;
using Pelmora.Engine.Input;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;
using static Pelmora.Content.DataFiles.TutorialData;

namespace Pelmora.Tests.Guidance;

/// <summary>In the main street, after the first hour, with tutorials made for the occasion.</summary>
public sealed class TutorialTests
{
    private HeadlessGame _game = null!;
    private WorldEnvironment _world = null!;

    private static TutorialManager Manager => Managers.TutorialManager;
    /// <summary>
    /// The list the manager's data holds, not a list of the tests' own: what is added here can be
    /// started by its id, or by its scene coming into view.
    /// </summary>
    private static List<Tutorial> Tutorials => Managers.DataHub.GetData<TutorialData>()!.Tutorials;
    /// <summary>
    /// True while the blocker over the screen is active. The lookup must succeed, so this can be
    /// asked only once the tutorial canvas exists.
    /// </summary>
    private static bool IsBlocked => HeadlessGame.Find("TutorialCanvas/Blocker")!.IsActive;

    [SetUp]
    public void Start()
    {
        _game = new(320, 200);
        _world = _game.StartInWorld(District.MainStreet, x: 28);
        _game.Advance(1);
        FirstDay.Skip();
        // Comes after the skip, so that tutorials are let in only when the first day is already
        // behind.
        Manager.ShowsTutorials = true;
    }

    [TearDown]
    public void Close() => _game.Dispose();

    [Test]
    public void TheLastOfTheMostUrgentThatAreDueIsChosen()
    {
        Managers.SaveManager.DeviceSave.SessionCount = 5;
        Tutorial[] tutorials =
        [
            Of("First", 5), Of("Chosen", 5, "ThirdToFifthSession"), Of("Lesser", 1), Of("Seen", 9),
            Of("Later", 9, "SixthToEighthSession"),
            Of("MuchLater", 9, "NinthAndAboveSession"), Of("Following", 9, "TutorialComplete"),
            new() { Scene = "Here", Priority = 9 },
        ];
        // Seen drops out through the list of seen ids, Later and MuchLater because the session
        // count is 5, Following because Lesser has not been completed, and the last because it is
        // not enabled. First and Chosen remain at priority 5 above Lesser at 1, and the later of
        // two equals wins.
        Assert.That(TutorialChoice.For("Here", tutorials, ["Seen"])?.Id, Is.EqualTo("Chosen"));
        Assert.That(TutorialChoice.For("There", tutorials, []), Is.Null);

        static Tutorial Of(string id, int priority, string preReq = "") =>
            new() { Id = id, Scene = "Here", Enabled = true, Priority = priority, PreReq = preReq, PreReqDataString = "Lesser" };
    }

    [TestCase(false, TestName = "A tutorial that is stopped leaves nothing behind")]
    [TestCase(true, TestName = "A tutorial that another district ends leaves nothing behind")]
    public void Stopped(bool byAScene)
    {
        TutorialStep tap =
            new() { ActionType = "TapMarker", StringData = "Train", SecondStringData = "Standard", FloatData = 0.01f };
        // Nothing calls ShowTutorial here: the tutorial carries the cave's scene, and looking at
        // the cave is what starts it.
        Tutorials.Add(new() { Id = "Test", Scene = District.Cave.Scene, Enabled = true, Steps = [tap] });
        _game.LookAt(District.Cave.Landing);
        _game.Advance(1);
        Assert.That((IsBlocked, Managers.OnboardingManager.IsPlaying), Is.EqualTo((true, true)));

        if (byAScene)
            _game.LookAt(District.Clouds.Landing);
        else
            Manager.StopTutorial("Test", markCompleted: false);
        _game.Advance(1);
        // A tutorial that is cut short must not count as seen, whichever way it ended.
        Assert.That(
            new[] { IsBlocked, Managers.OnboardingManager.IsPlaying, Manager.TutorialRunning, TutorialManager.HasSeen("Test") },
            Has.All.False);
        // The train's own marker must be the only one left.
        Assert.That(TutorialManager.GetTutorialMarkers("Train"), Has.Length.EqualTo(1));
    }

    [Test]
    public void AStepLastsAsLongAsItsLineAndOnlyTheRightTapEndsTheNext()
    {
        // The step names 1 second but its line lasts 4, and the longer time counts: at 3.5 seconds
        // nothing is blocked yet, and at 4.5 the next step has begun to block.
        Show(new() { ActionType = "Wait", FloatData = 1, SoundName = "FTUE_Welcome", SoundLength = 4, DontBlockInput = true },
            new() { ActionType = "TapMarker", StringData = "FirstEasel", FloatData = 1 });
        _game.Advance(3.5f);
        Assert.That(IsBlocked, Is.False);
        _game.Advance(1);
        // A tap on the wrong easel must neither end the step nor open that easel's dialog, since
        // the blocker is up.
        _game.Tap("Canvas_Easel1");
        Assert.That((IsBlocked, Manager.TutorialRunning, _world.IsDialogShowing), Is.EqualTo((true, true, false)));
        _game.Tap("FirstEasel");
        Assert.That((IsBlocked, TutorialManager.HasSeen("Test")), Is.EqualTo((false, true)));
    }

    [TestCase(2, TestName = "The line is said again while the hand waits")]
    [TestCase(2, "holds", TestName = "Also beside a thumb that holds the screen")]
    [TestCase(2, "taps", TestName = "And to a child that taps elsewhere")]
    [TestCase(1, "may play", TestName = "What only introduces itself says so once")]
    public void SaidAgain(int times, string child = "")
    {
        // The finger is never lifted, so it rests on the screen through all that follows.
        if (child == "holds")
            _game.Touch(TouchPhase.Began, new Vector2(20, 700), finger: 1);
        // Both steps wait for the same easel, but only the first has a line. The tutorial
        // therefore still runs after the first tap, and a repeat that outlived its step would be
        // counted.
        Show(new()
            {
                ActionType = "TapMarker", StringData = "FirstEasel", FloatData = 1, SoundName = "FTUE_Easel", SoundLength = 2.8f,
                DontBlockInput = child == "may play",
            },
            new() { ActionType = "TapMarker", StringData = "FirstEasel", FloatData = 1 });
        // Eight rounds of 5 seconds leave room for many repeats, so the expected 2 is also an
        // upper limit. A step that leaves input free says its line once.
        for (var i = 0; i < 8; i++)
        {
            if (child == "taps")
                _game.Tap(0.1f, 0.9f);
            _game.Advance(5);
        }

        Assert.That(TimesSaid(), Is.EqualTo(times));
        _game.Tap("FirstEasel");
        _game.Advance(40);
        Assert.That(TimesSaid(), Is.EqualTo(times), "what has been done is not asked for again");

        int TimesSaid() => _game.Sounds.Count(sound => sound == "FTUE_Easel");
    }

    [Test]
    public void WhoClosesTheWindowAtTheLastSignIsNotLedThereAgain()
    {
        // The tutorial already counts as seen after the skipped first day, and is taken out so
        // that it can be shown and completed anew.
        Managers.SaveManager.SaveFile!.SeenTutorials.Remove("PixelArtMoveWorldTutorial");
        Manager.ShowTutorial("PixelArtMoveWorldTutorial");
        _game.Until(() => Manager.LatestStep?.StringData == "BooksSign");
        Assert.That(TutorialManager.ForcedTutorialComplete, Is.False);
        Lifecycle.Current.Close();
        _game.Until(() => Lifecycle.Current.HasEnded);
        // Closing must both mark the tutorial as complete and write the save, so nothing may be
        // left unsaved once the game has ended.
        Assert.That((TutorialManager.ForcedTutorialComplete, Managers.SaveManager.SaveFile.IsDirty), Is.EqualTo((true, false)));
    }

    [TestCase(0.2f, false, TestName = "A toy that is carried at once is not asked for again")]
    [TestCase(0, true, TestName = "A child who only touches it, and then something else, is shown on")]
    public void WhatIsDoneCounts(float way, bool isShownOn)
    {
        var toy = HeadlessGame.Find("SunBlock/Figure")!;
        toy.Add(new TutorialMarker { Id = "Toy" });
        // The step ends when the toy has been carried. A drag over 0.2 of the screen does that,
        // while a way of 0 is a mere touch, after which the tap elsewhere must not end the step
        // either.
        var run = Show(new TutorialStep { ActionType = "ShowDragOnMarker", StringData = "Toy", DontBlockInput = true });
        _game.Advance(1);
        var place = _world.EnvCam.WorldToViewport(toy.Position + Vector3.UnitY / 2).AsVector2();
        _game.Drag(1, place, place + new Vector2(way, 0));
        _game.Advance(0.5f);
        _game.Tap(0.5f, 0.9f);
        Assert.That(run.Running, Is.EqualTo(isShownOn));
    }

    [Test]
    public void APetBeforeTheToyIsNotCarriedInItsPlace()
    {
        var toy = HeadlessGame.Find("SunBlock/Figure")!;
        toy.Add(new TutorialMarker { Id = "Toy" });
        var run = Show(new TutorialStep { ActionType = "ShowDragOnMarker", StringData = "Toy", DontBlockInput = true });
        _game.Advance(3);
        var middle = toy.Position + Vector3.UnitY / 2;
        _game.HideBehindPet(middle);
        var place = _world.EnvCam.WorldToViewport(middle).AsVector2();
        _game.Drag(1, place, place + new Vector2(0.2f, 0));
        // The drag begins where the pet covers the toy. The step can end only if the toy was taken
        // all the same, and it gets one second for that.
        _game.Until(() => !run.Running, seconds: 1);
    }

    [Test]
    public void StepsThatWaitForTheChild()
    {
        Waits(new() { ActionType = "WaitForPointerUp" }, () => _game.Tap(0.5f, 0.9f));
        // With UsePinch set, the step is answered by a pinch and not by a tap on the easel.
        Waits(new() { ActionType = "TapMarker", StringData = "FirstEasel", UsePinch = true },
            () => _game.Pinch(0.2f, 0.8f, 1.2f));
        var marker = new Node("Marker", HeadlessGame.Find("Standard")) { LocalPosition = new(0, 700, 0) }
            .Add(new TutorialMarker { Id = "Far" });
        Waits(new() { ActionType = "WaitForItemInCamera", StringData = "Far", SecondStringData = "Standard" },
            () => marker.Node.LocalPosition = new(0, 400, 0));
        // The menu has to be open first, or the next step would have no closing to wait for.
        Do("ShowQuickNav");
        Waits(new() { ActionType = "WaitForQuickNavClose" }, () => ((QuickNav)_world.QuickNav!).AnimateMenu(open: false));
        Waits(new() { ActionType = "WaitForScene", StringData = District.Cave.Scene }, () => _game.LookAt(District.Cave.Landing));

        void Waits(TutorialStep step, Action answer)
        {
            var run = Show(step);
            _game.Advance(2);
            // Two seconds without an answer must not end the step; after the answer it has two
            // seconds to end. The action's name is the message, as all the steps share this check.
            Assert.That(run.Running, step.ActionType);
            answer();
            _game.Until(() => !run.Running, seconds: 2);
        }
    }

    [Test]
    public void StepsThatSetTheStage()
    {
        var pet = _world.Characters[0];
        Do("DisablePets");
        Assert.That(_world.Characters.Select(each => each.Node.IsActive), Has.All.False);
        // Nobody gets there.
        Show(new TutorialStep { ActionType = "PetGoToPosition", Vector3Data = new Vector3(28, 20, 3) });
        _game.Until(() => pet is { Node.IsActive: true, IsBehaviorEnabled: true }, seconds: 20);
        Do("ShowPetActivity", "Feed");
        Assert.That(_world.Requests.Select(request => (request.Character, request.ActivityType)),
            Does.Contain((pet, PetActivityType.Feed)));

        Do("ShowDialog", "FtuePeekDialog");
        // Hiding keeps the dialog in the manager, switched off, and only destroying it makes
        // GetDialog return null.
        Do("HideDialog", "FtuePeekDialog");
        Assert.That(Managers.DialogManager.GetDialog("FtuePeekDialog")?.Node.IsActive, Is.False);
        Do("DestroyDialog", "FtuePeekDialog");
        Assert.That(Managers.DialogManager.GetDialog("FtuePeekDialog"), Is.Null);
        // An unknown action must end by itself like the others, or Do would wait in vain.
        Do("NoSuchAction");
        // Last of all, because it leaves the world for the hatchery and the steps above need the
        // world.
        Do("LaunchPetCreation");
        Assert.That(Managers.LocationManager.CurrentLocationName, Is.EqualTo("Hatchery"));
    }

    [Test]
    public void ThePetGoesAheadAndStaysThereWhileTheChildIsLed()
    {
        var (pet, goal) = (_world.Characters[0], new Vector3(30, 0, 7));
        pet.PutAt(new(34, 0, 4));
        // The closing step waits for a tap that never comes, which keeps the tutorial running for
        // the whole 40 seconds. So long as the camera is held the pet must stay within 0.6 of its
        // goal, and it gets its own behaviour back once the camera is free.
        Show(new TutorialStep { ActionType = "DisableCameraMovement" },
            new() { ActionType = "PetGoToPosition", Vector3Data = goal },
            new() { ActionType = "TapMarker", StringData = "FirstEasel", FloatData = 0.01f });
        _game.Advance(40);
        Assert.That(Vector3.Distance(pet.Node.Position, goal), Is.LessThan(0.6f));
        _world.CameraMovementDisabled = false;
        _game.Until(() => pet.IsBehaviorEnabled, seconds: 1);
    }

    [Test]
    public void AThingIntroducesItselfOnceWhenItIsWellInView()
    {
        _game.LookAt(District.Cave.Landing);
        _game.LookAt(new(42, 5, -15));
        // From X 42 the elevator is not far enough in view, and 7 seconds must pass in silence.
        // From 52 it has to speak within 10.
        _game.Advance(7);
        Assert.That(_game.Sounds, Does.Not.Contain("FTUE_Elevator"));

        _game.LookAt(new(52, 5, -15));
        _game.Until(() => _game.Sounds.Contains("FTUE_Elevator"), seconds: 10);
        Assert.That(IsBlocked, Is.False);
        // After this tap 12 more seconds pass, in which the line must not come again and the
        // introduction must count as seen.
        _game.Tap(0.5f, 0.05f);
        _game.Advance(12);
        Assert.That((_game.Sounds.Count(sound => sound == "FTUE_Elevator"), TutorialManager.HasSeen("ElevatorIntro")),
            Is.EqualTo((1, true)));
    }

    /// <summary>
    /// Puts the tutorial at the front of the list, since a test may show several under the same id
    /// and a search from the start then meets the newest first. It names no scene and is started by
    /// its id. The returned task runs until the last step has ended.
    /// </summary>
    private static FrameTask Show(params TutorialStep[] steps)
    {
        Tutorials.Insert(0, new() { Id = "Test", Enabled = true, Steps = [.. steps] });
        return Manager.ShowTutorial("Test")!;
    }

    /// <summary>
    /// Only for steps that end without the child, as it waits for the whole tutorial to finish. The
    /// further second lets what the step set off take effect before the test looks.
    /// </summary>
    private void Do(string action, string argument = "")
    {
        var run = Show(new TutorialStep { ActionType = action, StringData = argument });
        _game.Until(() => !run.Running);
        _game.Advance(1);
    }
}
