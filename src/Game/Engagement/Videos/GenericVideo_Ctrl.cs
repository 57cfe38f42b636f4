/*
 * Drives one film from loading to closing on the stage that Setup hands over. Setup connects the
 * player's events, OnEnter starts LoadVideo, and the events carry on from there: ready shows the
 * controls and plays, while the end closes the dialog. Setup has to come before entering, because
 * LoadVideo needs the stage.
 */
namespace Pelmora.Engagement.Videos;

/// <summary>The player of a single film that fills the screen.</summary>
public sealed class GenericVideo_Ctrl : VideoControls
{
    private const string Failure = "Could not play video at this time.\nPlease try again later.";

    private IVideoStage? _location;
    private VideoData _data = new();
    private Action? _closeAction;
    private bool _closeOnError;
    private bool _loading;

    protected override IVideoStage? Stage => _location;

    /// <summary>Once, before it enters.</summary>
    public void Setup(IVideoStage location, VideoData data, bool closeOnError, Action? closeAction)
    {
        // A second call would attach the events twice, so the first stage and film stay.
        if (_location != null)
            return;
        (_location, _data, _closeOnError, _closeAction) = (location, data, closeOnError, closeAction);
        Listen(location.VidPlayer.Prepared, OnVideoReady);
        Listen(location.VidPlayer.SeekCompleted, OnVideoSeekComplete);
        Listen(location.VidPlayer.Ended, OnVideoComplete);
        Listen(location.VidPlayer.Failed, OnVideoError);
    }

    /// <summary>False when no film can be loaded now.</summary>
    public bool LoadVideo()
    {
        if (_loading)
        {
            Log.Error("Video Player is already loading.");
            return false;
        }

        // _loading stays set until the player reports ready or failed, and turns away a second
        // load meanwhile.
        LoadingSpinner.Node.IsSwitchedOn = _loading = true;
        if (_location == null)
        {
            Log.Error("Video Player is not correctly set up.");
            return false;
        }

        var address = VideoFolders.PackagedOrRemote(_data.Video, VideosURL);
        Log.Message($"Playing Video at: {address}");
        Prepare(_location, address);
        return true;
    }

    /// <summary>Goes on from the place of the bar that is touched.</summary>
    public void OnSeekVideo()
    {
        var touch = InputState.Current.Pointer;
        // The touch becomes a fraction of the bar: with a left edge at -200 and a width of 400, a
        // touch at 100 gives 300 / 400 = 0.75. A bar without width is skipped, which avoids
        // dividing by zero.
        if (ProgBarRect.FindInParents<Canvas>()?.PointOn(ProgBarRect, touch) is { } point
            && ProgBarRect.UseBox() is { Rect.Width: > 0 } bar)
            SeekVideo((point.X - bar.Rect.X) / bar.Rect.Width);
    }

    public void CloseVideo()
    {
        StopVideo();
        // Has to follow StopVideo, which starts the hide timer anew.
        StopHideCtrlsTimer();
        Managers.DialogManager.Remove(Name);
        Log.Message("Closing Generic Video Player.");
        if (_closeAction != null)
            _closeAction();
        else
            Managers.LocationManager.GoBack();
    }

    protected override void OnInitialize()
    {
        if (Managers.DataHub.GetData<VideosData>() is not { } data)
        {
            Log.Error("VideosData is not found.");
            return;
        }

        if (data.VideoUrl.Length > 0)
            VideosURL = data.VideoUrl;
        // Must run before the controls are first moved, as their places now are what AnimateCtrls
        // measures from.
        KeepCtrlsPositions();
    }

    protected override void OnEnter()
    {
        Entered();
        LoadVideo();
    }

    private void OnVideoReady()
    {
        LoadingSpinner.Node.IsSwitchedOn = _loading = false;
        // Puts the controls outside at once, so that the next call has them slide in.
        AnimateCtrls(animateOut: true, instant: true);
        AnimateCtrls(animateOut: false);
        Managers.SoundManager.FallSilent();
        PlayVideo();
    }

    private void OnVideoSeekComplete() => UpdateProgressBar(force: true);

    private void OnVideoComplete() => CloseVideo();

    private void OnVideoError(string problem)
    {
        LoadingSpinner.Node.IsSwitchedOn = _loading = false;
        ShowError(Failure);
        if (_closeOnError)
            CloseVideo();
    }
}
