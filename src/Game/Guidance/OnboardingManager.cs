using Pelmora.Engine.Interface.Pointers;

namespace Pelmora.Guidance;

/// <summary>
/// Shows with a moving hand what can be done, and remembers for good what the child has learnt. A location asks
/// <see cref="CheckStep"/>, lets the hand <see cref="Play(Camera?, OnboardingGesturePrompt, string?)"/>, and calls
/// <see cref="CompleteStep"/> when the child has done it.
/// </summary>
public sealed class OnboardingManager : ManagerBase
{
    [NamesDialog] private const string PlayerDialog = "OnboardingGesturePlayer";
    private const string StandardCanvas = "Standard";

    private OnboardingGesturePlayer_Ctrl? _gesturePlayer;
    private FrameTask? _loading;
    private (Camera? Camera, IReadOnlyList<OnboardingGesturePrompt> Prompts)? _waitingHint;

    /// <summary>Makes every step due, in a debug build.</summary>
    public bool EditorAlwaysPlayOnboarding { get; set; }

    /// <summary>The keys of the steps that are done, such as "ColorBotsGame_DragDrop".</summary>
    public HashSet<string> Viewed { get; private set; } = [];

    public bool IsPlaying => _gesturePlayer.Exists() && _gesturePlayer.IsPlaying;

    /// <summary>It plays, and no question or tool box hides it.</summary>
    public bool IsSeen => IsPlaying && _gesturePlayer!.CanvasGrp.Alpha > 0;

    /// <summary>
    /// The child had learnt something in the current location when it came, or when it last finished a round. A step that was
    /// done just now is only a beginning.
    /// </summary>
    public bool KnowsLocation { get; private set; }

    private static OnboardingRecord? Record => Managers.SaveManager.SaveFile?.Onboarding;

    /// <summary>Something else is open over it, such as a tool box, and would take the touch.</summary>
    public static bool IsCovered(Node target)
    {
        if ((target.FindInParents<Canvas>()?.ShownBy ?? Camera.Main) is not { } camera)
            return false;
        var cover =
            PointerRouter.Current.Find(camera.WorldToScreen(target.Position).AsVector2())?.Node.FindInParents<DialogController>();
        return cover != null && cover != target.FindInParents<DialogController>();
    }

    public override IEnumerator<Step> RunInitialization()
    {
        LoadViewed();
        Listen(SignalType.LocationInitialized, _ => LookWhatIsKnown());
        Listen(SignalType.MiniGameRoundFinished, _ => LookWhatIsKnown());
        InitState = InitState.Initialized;
        yield return Step.NextFrame;
    }

    public override IEnumerator<Step> RunSetup()
    {
        InitState = InitState.Complete;
        yield return Step.NextFrame;
    }

    /// <summary>Takes in what a merge with the cloud copy has brought.</summary>
    public IEnumerator<Step> RefreshSaveData()
    {
        LoadViewed();
        yield return Step.NextFrame;
    }

    /// <summary>Whether the child has yet to do this step in the current location. A step without a name is always due.</summary>
    public bool CheckStep(string stepId) =>
        stepId.Length == 0 || EditorAlwaysPlayOnboarding && App.Current.Settings.IsDevelopment || !Viewed.Contains(KeyOf(stepId));

    public void CompleteStep(string stepId, bool stopPlaying = true)
    {
        if (stepId.Length > 0 && CheckStep(stepId))
        {
            var key = KeyOf(stepId);
            Viewed.Add(key);
            Record?.AddViewed(key);
            Save();
            Log.Message($"{this}: Completed onboarding step : {key}");
        }

        if (stopPlaying)
            Stop();
    }

    /// <summary>Makes a step due again. It is named by its whole key, as in <see cref="Viewed"/>.</summary>
    public void ResetStep(string key)
    {
        if (key.Length == 0)
            return;
        Viewed.Remove(key);
        Record?.RemoveViewed(key);
        Save();
    }

    /// <summary>Shows hints one after the other, over and over, until <see cref="Stop"/> or the end of the location.</summary>
    /// <param name="camera">sees the places that the hints name; none is the main camera</param>
    /// <param name="canvas">the hand lies over all that is on it</param>
    public void Play(Camera? camera, IReadOnlyList<OnboardingGesturePrompt> prompts, string? canvas = StandardCanvas)
    {
        canvas = string.IsNullOrEmpty(canvas) ? StandardCanvas : canvas;
        // A hand that stayed on the canvas of its first hint would point from behind the dialog that it explains.
        if (_gesturePlayer.Exists() && _gesturePlayer.Canvas != canvas)
            UnloadGesturePlayer();

        _waitingHint ??= (camera, prompts);
        if (_gesturePlayer.Exists())
            PlayWaitingHint();
        else if (_loading is not { Running: true })
            _loading = Run(LoadGesturePlayer(canvas));
    }

    /// <inheritdoc cref="Play(Camera?, IReadOnlyList{OnboardingGesturePrompt}, string?)"/>
    public void Play(Camera? camera, OnboardingGesturePrompt prompt, string? canvas = StandardCanvas) =>
        Play(camera, [prompt], canvas);

    /// <summary>Takes the hand away, also one that is still on its way.</summary>
    public void Stop()
    {
        _waitingHint = null;
        if (!_gesturePlayer.Exists())
            return;
        _gesturePlayer.StopSequence();
        _gesturePlayer.ToggleShow(false);
    }

    protected override void OnDestroyed() => UnloadGesturePlayer();

    private static string KeyOf(string stepId) => $"{Managers.LocationManager.CurrentLocationName}_{stepId}";
    private static void Save() => Managers.SaveManager.StartSavePlayerRecordCoroutine(SaveRecordType.Onboarding, force: false);

    private void LookWhatIsKnown() =>
        KnowsLocation = Viewed.Any(key => key.StartsWith(KeyOf(""), StringComparison.Ordinal));

    private void LoadViewed() => Viewed = Record?.LoadViewed() ?? [];

    private IEnumerator<Step> LoadGesturePlayer(string canvas)
    {
        yield return Step.After(
            Managers.DialogManager.ShowAsync<OnboardingGesturePlayer_Ctrl>(PlayerDialog, canvas, loaded: Hold));
        PlayWaitingHint();
    }

    private void Hold(OnboardingGesturePlayer_Ctrl? player)
    {
        _gesturePlayer = player;
        player?.CanvasRef = Managers.DialogManager.GetCanvasType(StandardCanvas);
        player?.ToggleShow(false);
        // A button that it points at has moved with the edge of the window.
        player?.Listen(App.Current.Get<Screen>().Resized, () =>
        {
            if (player.Prompts.Any(prompt => prompt.Target != null))
                Stop();
        });
    }

    private void PlayWaitingHint()
    {
        var hint = _waitingHint;
        _waitingHint = null;
        if (hint is not var (camera, prompts) || !_gesturePlayer.Exists())
            return;
        Managers.DialogManager.MoveToFront(PlayerDialog);
        _gesturePlayer.CameraRef = camera;
        _gesturePlayer.PlaySequence(prompts);
    }

    private void UnloadGesturePlayer()
    {
        if (_gesturePlayer.Exists())
            Managers.DialogManager.Remove(PlayerDialog);
        _gesturePlayer = null;
    }
}
