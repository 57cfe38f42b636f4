namespace Pelmora.Guidance;

/// <summary>Shows with a moving hand what can be done.</summary>
public sealed class OnboardingManager : ManagerBase
{
    private const string PlayerDialog = "OnboardingGesturePlayer";

    public bool IsPlaying => Player is { IsPlaying: true };

    private static OnboardingGesturePlayer_Ctrl? Player => Managers.DialogManager.GetDialog(PlayerDialog) as OnboardingGesturePlayer_Ctrl;

    /// <summary>Shows hints one after the other, over and over, until <see cref="Stop"/>.</summary>
    /// <param name="camera">sees the places that the hints name; none is the main camera</param>
    public void Play(Camera? camera, IReadOnlyList<OnboardingGesturePrompt> prompts, string canvas = "Standard")
    {
        Managers.DialogManager.ShowAsync<OnboardingGesturePlayer_Ctrl>(PlayerDialog, canvas);
        Player?.PlaySequence(camera, prompts);
    }

    public void Play(Camera? camera, OnboardingGesturePrompt prompt, string canvas = "Standard") => Play(camera, [prompt], canvas);

    public void Stop() => Player?.StopSequence();

    /// <summary>Takes in what a merge with the cloud copy has brought.</summary>
    public IEnumerator<Step> RefreshSaveData()
    {
        yield break;
    }
}
