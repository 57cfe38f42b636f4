using Pelmora.Engine.Audio;

namespace Pelmora.World;

/// <summary>A library in which the child chooses the picture for a canvas of the world.</summary>
public interface ICanvasLibrary
{
    string DefaultPage { set; }
    string CanvasId { set; }
    bool FromWorld { set; }
}

/// <summary>The hand that points to something in the world.</summary>
public interface IWorldPointer
{
    void SetPointerVisibility(bool isVisible);
}

// What the world does for the things that stand in it, and for the dialogs that lie over it.
public sealed partial class WorldEnvironment
{
    private const float VolumeUnderDialog = 0.2f;
    private const float MusicFadeSeconds = 0.25f;
    private const float QuickNavSlideSeconds = 0.3f;
    private const int SecondsUntilExplorePrompt = 60;
    [NamesDialog] private const string Pointer = "PointerDialog";

    /// <summary>
    /// They go on while one district gives way to another; the last one, said of a picture that is finished, while the child comes here.
    /// </summary>
    private static readonly SoundId[] LastingSounds =
    [
        "Cloud_Snow_Loop", "Cloud_Thunder_Lightning", "Cloud_Sun_Rays", "Cloud_Rain", "Cloud_Rainbow", "Elevator_Travelling_Loop", "Elevator",
        "Elevator_Prompt", "Elevator_Space", "Elevator_Clouds", "Elevator_MainStreet", "Elevator_Neighborhood", "Elevator_Caves",
        "Space_Screen_Transition", "Open_Transition_To_Clouds", "Open_Transition_To_Cave", "Coloring_Finished",
    ];

    private static readonly SoundId[] WaterSounds = ["Main_Street_Color_Fountain", "Cave_Waterwheel", "Jungle_Waterfall"];

    private int _openDialogs;
    private int _hidingHints;
    private IDisposable? _underDialogs;
    private bool _isQuiet;

    public ExplorePrompt? ExplorePrompt { get; set; }

    /// <summary>Until the last of several that lie over each other has closed.</summary>
    public bool IsDialogShowing => _openDialogs > 0;

    /// <summary>No other hint does, since a second one would only confuse, and the child is not in the middle of a search.</summary>
    public bool MayShowTheWay =>
        !Managers.DialogManager.IsActiveUI(Pointer) && ExplorePrompt is not { IsShown: true } && !Managers.QuestManager.IsChildSearching;

    private SoundSource? TrainAudioSource => TrainController.AudioSource;

    /// <summary>Whether a new day has begun since then, in UTC, as for the chests of the world.</summary>
    public static bool IsNextDay(DateTime utcTime) => IsNextDay(utcTime.Ticks);

    /// <summary>The same for a time as records keep it.</summary>
    public static bool IsNextDay(long utcTicks) => Waiting.HasBeenDay(utcTicks, Managers.TimeManager.UtcNow);

    public static void StopSoundEffects() => Managers.SoundManager.StopAllSoundEffects(except: LastingSounds);

    public static void RemoveDialog([NamesDialog] string name)
    {
        if (Managers.DialogManager.GetDialog(name) != null)
            Managers.DialogManager.Remove(name);
    }

    public void SelectDebug() => Managers.DialogManager.DebugMenuTap();

    public void EnterCanvas(WorldCanvas canvas) =>
        Managers.DialogManager.ShowAsync<DialogController>("CanvasSelectionDialog", setUp: dialog => (dialog as ICanvasChoice)?.Canvas = canvas);

    public void EnterGlowCanvas(WorldCanvas canvas) =>
        GoToGlowBrowser(canvas.CanvasId, SaveUtil.WorldArt.GetArt(canvas.CanvasId) is { Length: > 0 } saved ? saved : canvas.DefaultPageId);

    public void EnterCameraCanvas(WorldCanvas canvas) => GoToGlowBrowser(canvas.CanvasId, page: "");

    public void HideQuickNavButtons() => SlideQuickNavButtons(open: false);

    public void ShowQuickNavButtons() => SlideQuickNavButtons(open: true);

    /// <summary>Every dialog over the world calls this once as it opens, and once as it closes.</summary>
    /// <param name="toggleAudio">the world is quiet from now on, until the last dialog has closed</param>
    public void SetDialogShowing(bool showing, bool toggleAudio)
    {
        var wasShowing = IsDialogShowing;
        _openDialogs = Math.Max(_openDialogs + (showing ? 1 : -1), 0);
        SetQuiet(IsDialogShowing && (_isQuiet || showing && toggleAudio));
        if (IsDialogShowing == wasShowing)
            return;

        SlideQuickNavButtons(open: !showing);
        ZoomEnabled = !showing;
        _underDialogs?.Dispose();
        _underDialogs = showing ? HideHints() : null;
    }

    /// <summary>Puts away the hand and the arrows that show the way, until this is disposed of: something else explains itself, or covers them.</summary>
    public IDisposable HideHints() => new HiddenHints(this);

    private static void GoToGlowBrowser(string canvasId, string page) => Managers.LocationManager.GoTo("GlowBrowser", hasArrived =>
    {
        if (!hasArrived || Managers.LocationManager.CurrentLocation is not ICanvasLibrary library)
            return;

        if (page.Length > 0)
            library.DefaultPage = page;
        (library.CanvasId, library.FromWorld) = (canvasId, true);
    });

    private void SlideQuickNavButtons(bool open)
    {
        if (QuickNav is Component { IsRunning: true } menu && !IsExiting)
            menu.Run(QuickNav.SlideButtonRoutine(open, QuickNavSlideSeconds, remove: false));
    }

    private void SetQuiet(bool isQuiet)
    {
        if (isQuiet == _isQuiet)
            return;

        _isQuiet = isQuiet;
        var (sounds, volume) = (Managers.SoundManager, isQuiet ? VolumeUnderDialog : 1);
        sounds.MuteAllSpatialSFX(isQuiet);
        Managers.MusicManager.SetMusicVolume(isQuiet ? VolumeUnderDialog : 1 / VolumeUnderDialog, MusicFadeSeconds);
        foreach (var sound in WaterSounds)
            sounds.AdjustVolume(sound, volume);
        TrainController.SetVolume(volume);
        TrainAudioSource?.IsMuted = isQuiet;
    }

    /// <summary>After a minute on the main street, points to the clouds or the cave if the child has never been there.</summary>
    private IEnumerator<Step> PromptToExplore()
    {
        bool IsOnMainStreet() => _loadedScenes.Contains(District.MainStreet.Scene);

        for (var left = SecondsUntilExplorePrompt; left > 0 && IsOnMainStreet(); left--)
            yield return Step.Seconds(1);
        yield return Step.Until(() => Attention.IsFree && MayShowTheWay || !IsOnMainStreet());
        if (!IsOnMainStreet() || IsTutorialRunning)
            yield break;

        var visited = Managers.SaveManager.DeviceSave.VisitedWorlds;
        if (!visited.Contains(District.Clouds.Scene))
            ExplorePrompt?.ShowPrompt(upper: true);
        else if (!visited.Contains(District.Cave.Scene))
            ExplorePrompt?.ShowPrompt(upper: false);
    }

    private sealed class HiddenHints : IDisposable
    {
        private WorldEnvironment? _world;

        public HiddenHints(WorldEnvironment world)
        {
            _world = world;
            if (world._hidingHints++ == 0)
                Show(world, false);
        }

        public void Dispose()
        {
            if (_world is { } world && --world._hidingHints == 0)
                Show(world, true);
            _world = null;
        }

        private static void Show(WorldEnvironment world, bool areShown)
        {
            (Managers.DialogManager.GetDialog(Pointer) as IWorldPointer)?.SetPointerVisibility(areShown);
            world.ExplorePrompt?.SetVisibility(areShown);
        }
    }
}
