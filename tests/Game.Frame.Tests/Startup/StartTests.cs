/*
 * Starts the whole game without a screen and follows it through its title, restarts, failures and
 * sessions. Most tests wait until a node, dialog or location is there, act on it, and wait again
 * for what should follow. Some start at the ErrorRecovery screen instead of the title.
 * MoodyManager, at the end, is a manager that fails once and serves the test of a second try.
 */
namespace Pelmora.Tests.Startup;

public sealed class StartTests
{
    [Test]
    public void TheGameStartsAndComesBackToItsTitle()
    {
        using var game = new HeadlessGame();
        game.Start();
        // P is there first; 0.3 seconds later A must still have no size, which shows that the
        // letters do not come together.
        game.Until(() => HeadlessGame.Find("Letters/P") is { IsActive: true });
        game.Advance(0.3f);
        Assert.That(HeadlessGame.Find("Letters/A")!.LocalScale.X, Is.Zero, "the letters come one after another");
        game.Until(() => HeadlessGame.Find("Play") is { IsActive: true });
        Assert.That(game.App.Clock.Seconds, Is.LessThan(4.5));
        game.Advance(1);
        Assert.That(game.Sounds, Does.Contain("Title_Welcome").And.Contain("Music_World_Main_Street"));
        Assert.That(Managers.Game.IsFirstSession, Is.True);

        var isBack = false;
        Managers.Game.ReturnToTitleSplash(() => isBack = true);
        // All three are awaited, as the callback alone does not tell that the launch has settled
        // and the title can be used.
        game.Until(() => isBack && Launch.IsIdle && HeadlessGame.Find("Play") is { IsActive: true });
        Assert.That(Managers.DialogManager.IsActiveUI("LoadingScreen"), Is.False);

        Managers.RestartApp();
        // The old title must go first, or the next wait would be met at once by the button that is
        // still there.
        game.Until(() => HeadlessGame.Find("Play") is not { IsActive: true });
        game.Until(() => Launch.IsIdle && HeadlessGame.Find("Play") is { IsActive: true });
    }

    [Test]
    public void TheTitleBeginsAnewForNewContentAndItsLogoSkipsTheFirstHour()
    {
        using var game = new HeadlessGame();
        game.Start();
        game.Until(() => HeadlessGame.Find("Play") is { IsActive: true });
        game.Advance(3);
        var title = Managers.LocationManager.GetCurrentLocation<Pelmora.Startup.TitleSplashLocation>()!;
        title.Run(title.ReInitailize());
        // The button is hidden as soon as the steps are run, before the game has moved on by a
        // frame.
        Assert.That(HeadlessGame.Find("Play")!.IsActive, Is.False);
        game.Until(() => HeadlessGame.Find("Play") is { IsActive: true });
        // One welcome comes from the start and one from the title beginning anew.
        Assert.That(game.Sounds.Count(sound => sound == "Title_Welcome"), Is.EqualTo(2));

        game.Advance(1);
        // The key is never let go, so it is held for both taps on the letter; between them only
        // HiddenTools.AreOpen changes.
        Engine.Input.InputState.Current.FeedKey("Left Shift", isDown: true);
        game.Tap("Letters/O");
        Assert.That(Managers.PetBuilder.HasNonCompanionPet, Is.False, "a child skips nothing");
        HiddenTools.AreOpen = true;
        game.Advance(1);
        game.Tap("Letters/O");
        // Now the same tap finishes the forced tutorial and gives the child a pet.
        Assert.That((TutorialManager.ForcedTutorialComplete, Managers.PetBuilder.HasNonCompanionPet), Is.EqualTo((true, true)));
    }

    [Test]
    public void AQuestionEndsTheWelcome()
    {
        using var game = new HeadlessGame();
        game.Start();
        game.Until(() => HeadlessGame.Find("Play") is { IsActive: true });
        var title = Managers.LocationManager.GetCurrentLocation<Pelmora.Startup.TitleSplashLocation>()!;
        // Started by hand, so that the welcome surely plays when Escape brings up the question.
        title.WelcomeClip.Play();
        game.Press("Escape");
        game.Until(() => game.Sounds.Last() == "Exit_Question", 2);
        Assert.That(title.WelcomeClip.IsPlaying, Is.False);
    }

    [Test]
    public void ABrokenManagerMayBeTriedAgain()
    {
        using var game = new HeadlessGame();
        // Replaces the main scene with two managers only. The dialogs are in the first layer,
        // since the message about the second layer's failure needs them.
        game.Write("Main.xml", """
            <Scene>
              <Node name="UI"><Node name="Dialog"><Canvas /><CanvasControl /></Node></Node>
              <Node name="Dialogs"><DialogManager /></Node>
              <Node name="Moody"><MoodyManager /></Node>
              <Node name="Director"><ManagerDirector><ManagerPreInitLayers>
                <ManagerInitLayer managers="#Dialogs" />
                <ManagerInitLayer managers="#Moody" />
              </ManagerPreInitLayers></ManagerDirector></Node>
            </Scene>
            """);
        game.Start();
        game.Until(() => Launch.IsShowing("GenericMessageDialog"));
        game.ExpectError("Initialization Failed: MoodyManager");
        // Ok asks for another try, and MoodyManager succeeds on its second run.
        game.Tap("Ok");
        game.Until(() => Managers.GetManager<MoodyManager>()!.IsInitialized);
    }

    [Test]
    public void TheManagersMayStartAnewBehindTheFirstScreen()
    {
        using var game = new HeadlessGame();
        game.Start("ErrorRecovery");
        game.Until(() => Launch.IsShowing("ErrorRecovery"));
        // The wish to begin anew has to be set before the move, as it travels with the
        // destination.
        Managers.LocationManager.SetDestinationData(DestinationKey.ReInit, true);
        Managers.LocationManager.GoTo("InitialSetup");
        game.Until(() => Launch.IsShowing("InitialSetup"));
        game.ExpectError("Game Needs to reinitialize.");
        game.Until(() => HeadlessGame.Find("Play") is { IsActive: true });

        Assert.That(Managers.LocationManager.PreviousLocationName, Is.EqualTo("InitialSetup"));
        // Setup and title together must leave one scene; two would mean that the old one was kept
        // beside the new.
        Assert.That(Pelmora.Engine.Scenes.SceneTree.Current.Scenes.Count(scene => scene.Name is "InitialSetup" or "TitleSplash"),
            Is.EqualTo(1));
    }

    [Test]
    public void EverythingThatAChildMadeCanBeThrownAway()
    {
        using var game = new HeadlessGame();
        game.Start("ErrorRecovery");
        game.Until(() => Launch.IsShowing("ErrorRecovery"));
        // Puts something into two separate stores, the pets and the miscellaneous data, as both
        // have to be emptied.
        Managers.PetBuilder.AddUserPet(Managers.PetBuilder.GenerateRandomPet(), save: true);
        Pelmora.Save.SaveUtil.Misc.DataSet.SetValue("beach", "a shell");
        var isDone = false;
        Managers.Game.Run(Pelmora.Frame.Game.ClearAllUserGeneratedContent(() => isDone = true));
        game.Until(() => isDone);

        Assert.That((Managers.PetBuilder.PetsList.Count, Pelmora.Save.SaveUtil.Misc.DataSet.GetValue("beach")),
            Is.EqualTo((0, (string?)null)));
    }

    [Test]
    public void ABreakOfThreeMinutesEndsASession()
    {
        using var game = new HeadlessGame();
        game.Start("ErrorRecovery");
        // The id is empty until a session has begun, and the manager itself may not be there yet.
        game.Until(() => Managers.Game is { SessionId.Length: > 0 } && Launch.IsShowing("ErrorRecovery"));
        var first = Managers.Game.SessionId;
        // The limit belongs to the longer side: 2.9 minutes keep the id, exactly 3 give a new one.
        Assert.That(IdAfterBreak(game, minutes: 2.9), Is.EqualTo(first));
        Assert.That(IdAfterBreak(game, minutes: 3), Is.Not.EqualTo(first));
        Assert.That(Managers.Game.IsFirstSession, Is.False);

        var second = Managers.Game.SessionId;
        Managers.Game.ShutDown();
        Assert.That(IdAfterBreak(game, minutes: 3), Is.Not.EqualTo(second), "also after the game has begun again at its title");
    }

    /// <summary>
    /// Moves the clock while the game is paused and reads the id right after it resumes, without a
    /// step between. Each call starts from the current time, so breaks do not add up.
    /// </summary>
    private static string IdAfterBreak(HeadlessGame game, double minutes)
    {
        Pelmora.Engine.Scenes.SceneTree.Current.Pause(true);
        game.App.Clock.SetUtc(game.App.Clock.UtcNow.AddMinutes(minutes));
        Pelmora.Engine.Scenes.SceneTree.Current.Pause(false);
        return Managers.Game.SessionId;
    }
}

/// <summary>Does not come up the first time.</summary>
public sealed class MoodyManager : ManagerBase
{
    /// <summary>
    /// Kept in the instance, so the second try works only if the same manager is initialized again.
    /// </summary>
    private bool _hasFailed;

    public override IEnumerator<Pelmora.Engine.Running.Step> RunInitialization()
    {
        InitState = _hasFailed ? InitState.Initialized : InitState.Failed;
        _hasFailed = true;
        yield break;
    }
}
