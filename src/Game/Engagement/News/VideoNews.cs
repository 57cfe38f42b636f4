using Pelmora.Engine.Audio;

namespace Pelmora.Engagement.News;

/// <summary>Tells of something with a film. Until its day has come, another film and another line may stand in for it.</summary>
public sealed class VideoNews : NewsFeaturePrefab
{
    [NamesDialog] private const string Player = "SingleVideoDialog";

    private string _clipName = "";

    /// <summary>The file of the film, which comes with the program.</summary>
    public required string Path { get; set; }

    /// <summary>Shown until the day has come; empty for the same film.</summary>
    public string PreviewPath { get; set; } = "";
    public required DateOnly UnlockDate { get; set; }

    /// <summary>From then on it is for everybody; between the two, the early line is spoken.</summary>
    public required DateOnly GeneralAccessDate { get; set; }
    public Sound? PreviewClip { get; set; }
    public Sound? EarlyClip { get; set; }
    public Sound? AvailableNow { get; set; }

    private static DateTime Now => Managers.TimeManager.LocalNow;
    private bool IsUnlocked => UnlockDate.ToDateTime(default) < Now;

    public override void AnimateIn(Action? end = null) => Run(ShowFilm());

    public override void PlayAudio() { }

    protected override void OnDestroyed()
    {
        if (_clipName.Length > 0)
            Managers.SoundManager.StopSound(_clipName);
        base.OnDestroyed();
    }

    private IEnumerator<Step> ShowFilm()
    {
        SingleVideoDialog? player = null;
        yield return Step.After(Managers.DialogManager.ShowAsync<SingleVideoDialog>(Player, "Dialog", dialog =>
        {
            dialog.VideoURL = !IsUnlocked && PreviewPath.Length > 0 ? PreviewPath : Path;
            dialog.PlayButtonAction = () =>
                Managers.DialogManager.GetActiveDialog<NewsDialog_Ctrl>("NewsDialog")?.HandleGoButton();
        }, loaded: dialog => player = dialog));

        if ((!IsUnlocked ? PreviewClip : Now < GeneralAccessDate.ToDateTime(default) ? EarlyClip : AvailableNow) is { } line)
            _clipName = Managers.SoundManager.PlaySoundClip(line);
        yield return Step.Until(() => player is not { IsExited: false });
        Managers.DialogManager.GetActiveDialog<NewsDialog_Ctrl>("NewsDialog")?.SelectClose();
    }
}
