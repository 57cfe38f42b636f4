using Pelmora.Engine.Interface.Layouts;
using Pelmora.Engine.Video;

namespace Pelmora.Engagement.Videos;

/// <summary>Plays one film over whatever is shown, and closes when it ends or cannot be played.</summary>
public sealed class SingleVideoDialog : DialogController
{
    private const float PatienceSeconds = 3;
    private const int FramesBeforeLoader = 3;
    private const float MusicFadeSeconds = 0.5f;
    private const float FadeInSeconds = 0.25f;

    private MusicId _currentMusic;

    public required VideoPlayer VideoPlayer { get; set; }
    public required TextureImage RenderTarget { get; set; }

    /// <summary>Turns while the film is awaited.</summary>
    public required Node Loader { get; set; }
    public required FitAspect Fitter { get; set; }
    public required Node PlayButton { get; set; }
    public required Node CloseButton { get; set; }

    // Set by whoever shows it.

    /// <summary>What the makers are told about, and what the views are counted by.</summary>
    public string VideoId { get; set; } = "";
    public string VideoURL { get; set; } = "";

    /// <summary>Tried once when the first film does not come in time.</summary>
    public string FallbackURL { get; set; } = "";

    /// <summary>The music makes room for the film, and comes back.</summary>
    public bool FadeMusic { get; set; }

    /// <summary>Leads to what the film is about. Without it there is no such button.</summary>
    public Action? PlayButtonAction { get; set; }
    public bool ShowCloseButton { get; set; } = true;

    public void SetFit(AspectMode mode) => Fitter.Mode = mode;

    public void OnPlayButtonPress()
    {
        PlayButtonAction?.Invoke();
        Exit();
    }

    public void Exit() => Managers.DialogManager.Remove(Name);

    protected override void OnInitialize()
    {
        RenderTarget.Color = Color.Black;
        CloseButton.IsSwitchedOn = ShowCloseButton;
        Loader.IsSwitchedOn = false;
        if (FadeMusic)
        {
            _currentMusic = Managers.MusicManager.CurrMusic;
            Managers.MusicManager.StopMusic(MusicFadeSeconds);
        }

        Managers.SoundManager.FallSilent();
        PlayButton.IsSwitchedOn = PlayButtonAction != null;
        // A film that is still on would cover the next place, and then bring back the music of this one.
        Listen(SignalType.LocationLeaving, _ => Exit());
        Run(Play());
    }

    protected override void OnExit()
    {
        if (FadeMusic)
            Managers.MusicManager.PlayMusic(_currentMusic);
        RenderTarget.Color = Color.Black;
        VideoPlayer.Stop();
        Exited();
    }

    protected override void OnPaused(bool isPaused)
    {
        if (!isPaused && IsActive && VideoPlayer.IsPrepared)
            Exit();
    }

    private IEnumerator<Step> Play()
    {
        yield return Step.NextFrame;
        this.CoverWorld(toggleAudio: true);
        foreach (var address in new[] { VideoURL, FallbackURL })
        {
            if (address.Length == 0)
                break;
            VideoPlayer.Address = address;
            VideoPlayer.Prepare();
            yield return Step.Through(AwaitFilm());
            if (VideoPlayer.IsPrepared)
                break;
        }

        Loader.IsSwitchedOn = false;
        if (VideoPlayer.IsPrepared)
        {
            VideoPlayer.Play();
            VideoViews.Report("SingleVideoPlayer", VideoId, countedBy: VideoId);
            yield return Step.Through(Gradually.Over(FadeInSeconds, light => RenderTarget.Color = new(light, light, light, 1)));
            yield return Step.Until(() => !VideoPlayer.IsPlaying);
        }

        Exit();
    }

    private IEnumerator<Step> AwaitFilm()
    {
        var frames = 0;
        for (var timeLeft = PatienceSeconds; timeLeft >= 0 && !VideoPlayer.IsPrepared; timeLeft -= Clock.DeltaSeconds)
        {
            if (++frames > FramesBeforeLoader)
                Loader.IsSwitchedOn = true;
            yield return Step.NextFrame;
        }
    }
}
