using Pelmora.Engine.Texts;

namespace Pelmora.Engagement.Videos;

/// <summary>
/// What a film that fills the screen is played with. The controls leave by themselves, and a touch brings them back.
/// </summary>
public abstract class VideoControls : DialogController
{
    private const float SoundVolume = 0.5f;
    private const float SpinnerDegrees = 6;

    private Vector2 _topCtrlsStartPos;
    private Vector2 _bottomCtrlsStartPos;
    private KivTween.Set? _animateCtrls;
    private FrameTask? _autoHideCtrls;
    private float _spinEulers;

    /// <summary>
    /// Where films come from that are not on this computer, up to the slash before their names. The list of films may name
    /// another place.
    /// </summary>
    public string VideosURL { get; set; } = ServiceSettings.Current.Links.Videos;
    public bool AutoHideCtrls { get; set; } = true;
    public float AutoHideCtrlsTime { get; set; } = 5;

    /// <summary>How far the controls leave, those above upwards and those below downwards.</summary>
    public float AnimateCtrlsYAmount { get; set; } = 330;
    public float AnimateCtrlsTime { get; set; } = 0.5f;
    public EaseType AnimateCtrlsEase { get; set; } = EaseType.EaseInOutBack;

    public required Node PlayButton { get; set; }
    public required Node PauseButton { get; set; }
    public required Slider ProgressBar { get; set; }
    public required Node ProgBarRect { get; set; }
    public required Node TopControls { get; set; }
    public required Node BottomControls { get; set; }
    public required Image LoadingSpinner { get; set; }
    public required Text ErrorText { get; set; }

    /// <summary>What the words about a failure stand on.</summary>
    public required Node ErrorSign { get; set; }

    protected abstract IVideoStage? Stage { get; }
    protected bool CtrlsShown { get; private set; }

    private IVideoStage? ReadyStage => Stage is { VidPlayer.IsPrepared: true } stage ? stage : null;

    public void PlayVideo()
    {
        if (ReadyStage is { } stage)
        {
            stage.VidPlayer.Play();
            ShowPlaying(true);
            ErrorSign.IsSwitchedOn = false;
        }

        ResetHideCtrlsTimer();
    }

    public void PauseVideo()
    {
        if (ReadyStage is { } stage)
        {
            stage.VidPlayer.Pause();
            ShowPlaying(false);
        }

        ResetHideCtrlsTimer();
    }

    public void UnpauseVideo()
    {
        if (ReadyStage is { } stage)
        {
            stage.VidPlayer.Play();
            ShowPlaying(true);
        }

        ResetHideCtrlsTimer();
    }

    public void StopVideo()
    {
        if (ReadyStage is { } stage)
        {
            stage.VidPlayer.Stop();
            ProgressBar.SetSilently(0);
            ShowPlaying(false);
        }

        ResetHideCtrlsTimer();
    }

    /// <summary>Goes on from another place of the film, 0 to 1.</summary>
    public void SeekVideo(float fraction)
    {
        if (ReadyStage is { } stage)
        {
            stage.VidPlayer.Frame = (int)MathF.Round(Math.Clamp(fraction, 0, 1) * stage.VidPlayer.FrameCount);
            UpdateProgressBar(force: true);
        }

        ResetHideCtrlsTimer();
    }

    public void ShowControls() => AnimateCtrls(animateOut: false);

    protected override void Update()
    {
        UpdateProgressBar(force: false);
        if (!LoadingSpinner.Node.IsActive)
            return;
        _spinEulers -= SpinnerDegrees;
        if (_spinEulers < -360)
            _spinEulers = 0;
        LoadingSpinner.Node.LocalRotation = Angles.Turn(0, 0, _spinEulers);
    }

    /// <summary>Where the controls are now is where they are seen.</summary>
    protected void KeepCtrlsPositions() =>
        (_topCtrlsStartPos, _bottomCtrlsStartPos) = (TopControls.UseBox().Place, BottomControls.UseBox().Place);

    protected void AnimateCtrls(bool animateOut, bool instant = false)
    {
        _animateCtrls?.Kill();
        var way = new Vector2(0, animateOut ? AnimateCtrlsYAmount : 0);
        var (top, bottom) = (_topCtrlsStartPos + way, _bottomCtrlsStartPos - way);
        if (instant)
        {
            (TopControls.UseBox().Place, BottomControls.UseBox().Place) = (top, bottom);
        }
        else
        {
            _animateCtrls = Tween.CreateSet("AnimateCtrls");
            _animateCtrls.AddTrack(0).AddUIMoveTo(TopControls, top, AnimateCtrlsTime, AnimateCtrlsEase);
            _animateCtrls.AddTrack(1).AddUIMoveTo(BottomControls, bottom, AnimateCtrlsTime, AnimateCtrlsEase);
            _animateCtrls.Play();
        }

        CtrlsShown = !animateOut;
        if (CtrlsShown)
            ResetHideCtrlsTimer();
    }

    protected void ResetHideCtrlsTimer()
    {
        StopHideCtrlsTimer();
        if (AutoHideCtrls)
            _autoHideCtrls = Run(HideLater());

        IEnumerator<Step> HideLater()
        {
            yield return Step.Seconds(AutoHideCtrlsTime);
            // A still picture without any button looks as if the game had stopped.
            yield return Step.Until(() => !PlayButton.IsSwitchedOn);
            AnimateCtrls(animateOut: true);
        }
    }

    protected void StopHideCtrlsTimer() => _autoHideCtrls?.Stop();

    protected void StopCtrls()
    {
        _animateCtrls?.Kill();
        StopHideCtrlsTimer();
    }

    /// <summary>Hands a film to the player; its events tell how that has ended.</summary>
    protected void Prepare(IVideoStage stage, string address)
    {
        stage.VidPlayer.Address = address;
        stage.VidPlayer.SoundSource = stage.VidAudio;
        stage.VidAudio.Volume = SoundVolume;
        stage.VidPlayer.Prepare();
        ProgressBar.SetSilently(0);
        (PauseButton.IsSwitchedOn, PlayButton.IsSwitchedOn) = (false, false);
    }

    protected void UpdateProgressBar(bool force)
    {
        if (ReadyStage is { VidPlayer: var player } && (force || player.IsPlaying))
            ProgressBar.SetSilently(player.Frame / (float)player.FrameCount);
    }

    protected void ShowError(string words)
    {
        ErrorText.Content = words;
        ErrorSign.IsSwitchedOn = true;
    }

    private void ShowPlaying(bool isPlaying) => (PauseButton.IsSwitchedOn, PlayButton.IsSwitchedOn) = (isPlaying, !isPlaying);
}
