using Pelmora.Engine.Platform;
using static Pelmora.Content.DataFiles.TutorialData;

namespace Pelmora.Guidance;

/// <summary>
/// Leads the child through what is new to it, by the steps of <see cref="TutorialData"/>, and meanwhile swallows the touches that
/// no step has asked for. This file holds a tutorial's run from start to end.
/// </summary>
public sealed partial class TutorialManager : ManagerBase
{
    [NamesSoundBundle] private const string Lines = "audio/world/ftue";
    private const string FirstForcedTutorial = "PetCreation";
    private const string LastForcedTutorial = "PixelArtMoveWorldTutorial";

    private TutorialData? _tutorialConfig;
    private Tutorial? _currentTutorial;
    private FrameTask? _currentTutorialStep;

    /// <summary>The run that a scene has begun.</summary>
    private FrameTask? _tutorialCoroutine;

    /// <summary>The child has been led through all that comes first.</summary>
    public static bool ForcedTutorialComplete => HasSeen(LastForcedTutorial);

    public required Node Canvas { get; set; }
    public required Image BlockerImage { get; set; }

    /// <summary>Without it none begins, seen or not: for trying out something else.</summary>
    public bool ShowsTutorials { get; set; } = true;
    public bool TutorialRunning { get; private set; }

    /// <summary>The game of a school has no first hour.</summary>
    public bool LeadsTheChild => ShowsTutorials && !Managers.AccountManager.IsEducationAccount;

    /// <summary>Of the visible steps, the one that was begun last.</summary>
    public TutorialStep? LatestStep { get; private set; }

    /// <summary>The loading screen has to stay, since a tutorial sets its stage behind it.</summary>
    public bool TutorialInitializing { get; private set; }

    /// <summary>The id of the tutorial that runs, or that was stopped last.</summary>
    public string? CurrentRunningTutorial => _currentTutorial?.Id;

    private static List<string>? Seen => Managers.SaveManager.SaveFile?.SeenTutorials;

    public static bool HasSeen(string tutorialId) => Seen?.Contains(tutorialId) == true;

    /// <summary>For whoever works on the game: all that comes first counts as seen.</summary>
    public static void SkipForcedTutorials()
    {
        if (!ForcedTutorialComplete && Managers.SaveManager.SaveFile is { } save)
        {
            save.SeenTutorials =
                [FirstForcedTutorial, "CanvasIntro", "ColoringTutorial", "PixelArtWorldTutorial",
                    "PixelArtColoringTutorial", LastForcedTutorial];
        }
    }

    public override IEnumerator<Step> RunInitialization()
    {
        yield return Step.NextFrame;
        _tutorialConfig = Managers.DataHub.GetData<TutorialData>();
        Listen(SceneTree.Current.Loaded, OnSceneLoaded);
        Listen(Managers.InputManager.Pinches, this);
        Listen(Lifecycle.Current.Closing, RememberWhatWasLed);
        InitState = InitState.Initialized;
    }

    public override IEnumerator<Step> RunSetup()
    {
        yield return Step.NextFrame;
        InitState = InitState.Complete;
    }

    /// <summary>
    /// Begins a tutorial, also one that was seen. Only <see cref="Stop"/> ends it early. None when there is no such tutorial.
    /// </summary>
    public FrameTask? ShowTutorial(string tutorialId) =>
        _tutorialConfig?.Tutorials.Find(tutorial => tutorial.Id == tutorialId) is { } found
            ? Run(ShowTutorial(found, scene: null))
            : null;

    /// <summary>Ends a tutorial that a scene has begun, once its steps can be seen.</summary>
    public void StopTutorial(string? tutorialId, bool markCompleted)
    {
        if (_currentTutorial is not { } tutorial || tutorial.Id != tutorialId || _currentTutorialStep == null
            || _tutorialCoroutine is not { Running: true })
            return;
        Stop(_tutorialCoroutine);
        if (markCompleted)
            Remember(tutorial);
    }

    /// <summary>Ends a run before its time. The tutorial does not count as seen.</summary>
    public void Stop(FrameTask? run)
    {
        if (run is not { Running: true })
            return;
        FallSilent();
        // The run first: it would go on to its next step as soon as this one has ended.
        run.Stop();
        _currentTutorialStep?.Stop();
        _soundCoroutine?.Stop();
        CleanUpStepState();
        End();
    }

    private static void Remember(Tutorial tutorial)
    {
        if (Managers.SaveManager is not { SaveFile: { } save } saves || save.SeenTutorials.Contains(tutorial.Id))
            return;
        save.SeenTutorials.Add(tutorial.Id);
        save.MarkDirty();
        saves.Run(saves.SaveAllData(force: true));
    }

    private static void InviteBack()
    {
        Managers.NotificationManager.CancelNotification("ContinuePet");
        Managers.NotificationManager.ScheduleNotificationInformation("PostFTUEPreCompanionQuest",
            Managers.TimeManager.LocalNow.Date.AddHours(9).AddDays(2));
    }

    /// <summary>
    /// The last step only invites. Whoever closes the game meanwhile has done all before it, and is not led through that again.
    /// </summary>
    private void RememberWhatWasLed()
    {
        if (!TutorialRunning || _currentTutorial is not { Id: LastForcedTutorial } tutorial || LatestStep != tutorial.Steps[^1])
            return;
        InviteBack();
        Remember(tutorial);
        Lifecycle.Current.StayOpenFor(Run(Managers.SaveManager.SaveAndMoveOn()));
    }

    private void OnSceneLoaded(Scene scene)
    {
        if (!IsInitialized || !LeadsTheChild || Seen is not { } seen || _tutorialConfig == null)
            return;

        Stop(_tutorialCoroutine);
        if (TutorialChoice.For(scene.Name, _tutorialConfig.Tutorials, seen) is { } tutorial)
            _tutorialCoroutine = Run(ShowTutorial(tutorial, scene));
    }

    private IEnumerator<Step> ShowTutorial(Tutorial tutorial, Scene? scene)
    {
        if (!ShowsTutorials || !tutorial.Enabled || !TutorialChoice.PassesPreReq(tutorial))
            yield break;

        Begin(tutorial);
        yield return Step.Through(Managers.SoundManager.LoadAudioBundle(Lines));
        Managers.AnalyticsManager.LogEvent(AnalyticsStrings.TUTORIAL_VIEWED,
            new() { [AnalyticsStrings.tutorial_id] = tutorial.Id }, AnalyticsFlags.ALL);
        if (scene != null)
        {
            yield return Step.NextFrame;
            yield return Step.Until(() => Managers.LocationManager.CurrentLocation is { IsActive: true });
        }

        foreach (var step in tutorial.PreLoadSteps)
        {
            yield return Step.Through(RunTutorialStep(step));
            CleanUpStepState();
        }

        TutorialInitializing = false;
        var stepsLeft = tutorial.Steps.Count;
        // The end of another tutorial, begun beside this one, ends this one too.
        foreach (var step in tutorial.Steps.TakeWhile(_ => TutorialRunning))
        {
            LatestStep = step;
            yield return Step.After(_currentTutorialStep = Run(RunTutorialStep(step)));
            CleanUpStepState();
            stepsLeft--;
        }

        if (tutorial.Id == LastForcedTutorial)
            InviteBack();
        End();
        _currentTutorial = null;
        if (stepsLeft == 0)
            Remember(tutorial);
        if (scene != null)
            _tutorialCoroutine = null;
        yield return Step.NextFrame;
    }

    private void Begin(Tutorial tutorial)
    {
        if (tutorial.Id == FirstForcedTutorial)
            Managers.NotificationManager.CancelNotification("HeadStart");
        (_currentTutorial, TutorialRunning, TutorialInitializing) = (tutorial, true, true);
        BlockerImage.Color = new(0, 0, 0, 0);
        Canvas.IsSwitchedOn = BlockerImage.Node.IsSwitchedOn = true;
        Listen(Managers.InputManager.Downs, OnDownPress);
        Listen(Managers.InputManager.Ups, OnPointerUp);
    }

    private void End()
    {
        StopListening(Managers.InputManager.Downs, OnDownPress);
        StopListening(Managers.InputManager.Ups, OnPointerUp);
        Managers.SoundManager.UnloadAudioBundle(Lines);
        TutorialRunning = TutorialInitializing = Canvas.IsSwitchedOn = BlockerImage.Node.IsSwitchedOn = false;
    }

    private void CleanUpStepState()
    {
        (_lastTappedPosition, _pointerUp, _soundCoroutine, _currentTutorialStep) = (null, false, null, null);
        BlockerImage.Node.IsSwitchedOn = TutorialRunning;
    }
}
