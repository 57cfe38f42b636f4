namespace Pelmora.World;

// What the world does for the things that stand in it.
public sealed partial class WorldEnvironment
{
    public ExplorePrompt? ExplorePrompt { get; set; }
    public bool IsDialogShowing { get; private set; }

    public static void RemoveDialog(string name) => Managers.DialogManager.Remove(name);
    public static void StopSoundEffects() => Managers.SoundManager.StopAllSoundEffects();

    public void EnterCanvas(WorldCanvas canvas) => Managers.LocationManager.GoTo("BookBrowser");
    public void EnterGlowCanvas(WorldCanvas canvas) => Managers.LocationManager.GoTo("GlowBrowser");
    public void SetDialogShowing(bool showing, bool toggleAudio) => (IsDialogShowing, ZoomEnabled) = (showing, !showing);

    private static IEnumerator<Step> PromptToExplore()
    {
        yield break;
    }
}
