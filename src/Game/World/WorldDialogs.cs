using Pelmora.Engine.Audio;

namespace Pelmora.World;

/// <summary>The hand that points to something in the world.</summary>
public interface IWorldPointer
{
    void SetPointerVisibility(bool isVisible);
}

/// <summary>Under the dialogs that lie over it, the world is quiet and points to nothing.</summary>
public sealed class WorldDialogs(WorldEnvironment world, WorldCamera camera)
{
    private const float VolumeUnderDialog = 0.2f;
    private const float MusicFadeSeconds = 0.25f;
    private const float TrackFadeSeconds = 1;
    [NamesDialog] private const string Pointer = "PointerDialog";

    private static readonly SoundId[] WaterSounds = ["Main_Street_Color_Fountain", "Cave_Waterwheel", "Jungle_Waterfall"];

    private int _openDialogs;
    private int _hidingHints;
    private Hold? _underDialogs;

    public bool IsQuiet { get; private set; }

    /// <summary>Until the last of several that lie over each other has closed.</summary>
    public bool IsDialogShowing => _openDialogs > 0;

    /// <summary>Something else has the child's eyes, such as what it searches for.</summary>
    public bool AreHintsHidden => _hidingHints > 0;

    /// <summary>Whether a hint may point the way. It does not while another one does, since two would only confuse.</summary>
    public bool MayShowTheWay =>
        !AreHintsHidden && !Managers.DialogManager.IsActiveUI(Pointer) && world.ExplorePrompt is not { IsShown: true };

    private SoundSource? TrainAudioSource => world.TrainController.AudioSource;

    /// <summary>For each dialog over the world once as it opens, and once as it closes.</summary>
    /// <param name="toggleAudio">the world is quiet from now on, until the last dialog has closed</param>
    public void SetDialogShowing(bool showing, bool toggleAudio)
    {
        var wasShowing = IsDialogShowing;
        _openDialogs = Math.Max(_openDialogs + (showing ? 1 : -1), 0);
        SetQuiet(IsDialogShowing && (IsQuiet || showing && toggleAudio));
        if (IsDialogShowing == wasShowing)
            return;

        world.SlideQuickNavButtons(open: !showing);
        camera.ZoomEnabled = !showing;
        _underDialogs?.End();
        _underDialogs = showing ? HideHints() : null;
    }

    /// <summary>Below a dialog, a new track begins as quietly as the one before was.</summary>
    public void PlayMusic(MusicId music)
    {
        if (music == Managers.MusicManager.CurrMusic)
            return;
        Managers.MusicManager.PlayMusic(music, TrackFadeSeconds);
        if (IsQuiet)
            Managers.MusicManager.SetMusicVolume(VolumeUnderDialog, TrackFadeSeconds);
    }

    /// <summary>
    /// Puts away the hand and the arrows that show the way: something else explains itself, or covers them.
    /// </summary>
    public Hold HideHints()
    {
        if (_hidingHints++ == 0)
            ShowHints(false);
        return new(() =>
        {
            if (--_hidingHints == 0)
                ShowHints(true);
        });
    }

    private void ShowHints(bool areShown)
    {
        (Managers.DialogManager.GetDialog(Pointer) as IWorldPointer)?.SetPointerVisibility(areShown);
        world.ExplorePrompt?.SetVisibility(areShown);
    }

    private void SetQuiet(bool isQuiet)
    {
        if (isQuiet == IsQuiet)
            return;

        IsQuiet = isQuiet;
        var (sounds, volume) = (Managers.SoundManager, isQuiet ? VolumeUnderDialog : 1);
        sounds.MuteAllSpatialSFX(isQuiet);
        Managers.MusicManager.SetMusicVolume(isQuiet ? VolumeUnderDialog : 1 / VolumeUnderDialog, MusicFadeSeconds);
        foreach (var sound in WaterSounds)
            sounds.AdjustVolume(sound, volume);
        world.TrainController.SetVolume(volume);
        TrainAudioSource?.IsMuted = isQuiet;
    }
}
