/*
 * Fills the cinema's list with thumbs and takes a chosen film from loading through playing to the
 * next film or back to the list. Load builds the thumbs; a click goes through OnClickedVideo to
 * LoadVideo, which finds the film and hands it to the player. The player's events then lead on:
 * ready shows the film, the end starts another one, and a failure returns to the list. _loading is
 * set from LoadVideo until EndLoading, and no other film is accepted in between.
 */
namespace Pelmora.Engagement.Videos;

/// <summary>The list of films in the cinema, and the player that a film fills the screen with.</summary>
public sealed partial class Videos_Ctrl : VideoControls
{
    private const string Featured = "Featured";
    private const int LeastWordsOfTwoLines = 6;
    private const float BackgroundFadeSeconds = 0.5f;
    private const float MusicFadeSeconds = 0.5f;
    private const float LoadingFadePerSecond = 10;

    private readonly List<VideosThumb> _videos = [];
    private VideosLocation? _location;
    private HashSet<string> _videoTags = [];
    private string _videoFocus = "";
    private int _videoFrame;
    private VideosThumb? _currentVideo;
    /// <summary>
    /// The film that the child chose. PlayNextVideo moves only _currentVideo on, so CloseVideo
    /// counts the view for this one.
    /// </summary>
    private VideosThumb? _activeVideo;
    private bool _activeVideoCompleted;
    private bool _setup;
    private bool _loading;
    private FrameTask? _loadingFade;
    private KivTween.Set? _animateBG;

    /// <summary>A film begins when it has been chosen. Otherwise it waits for the button.</summary>
    public bool AutoPlayOnSelect { get; set; } = true;
    public Color VideoTextColor { get; set; } = new(89 / 255f, 38 / 255f, 116 / 255f, 1);

    /// <summary>The frames around the thumbnails, which take turns.</summary>
    public required IReadOnlyList<Picture> VideoFrames { get; set; }
    public required CanvasGroup VideosGrp { get; set; }
    public required Template VideoPrefab { get; set; }
    public required Node VideosContent { get; set; }
    public required CanvasGroup VideoPlayerGrp { get; set; }

    /// <summary>Covers everything while a film is fetched.</summary>
    public required CanvasGroup LoadingGroup { get; set; }
    public required Node FeaturedVideoParent { get; set; }
    public required VideoDownloadButton DownloadButton { get; set; }
    public ActivityAnalytics ActivityAnalytics { get; set; } = new();

    protected override IVideoStage? Stage => _location;

    /// <summary>A title of this many words or more is broken after its first quarter.</summary>
    public static string SplitTextIntoTwoLines(string text, int minimumWords)
    {
        var words = text.Split(' ');
        if (words.Length < minimumWords)
            return text;
        // Six words give 1, so two words stand before the break and four after it; eight words
        // give 2, and three stand before it. A broken title also keeps a space after its last
        // word.
        var last = words.Length / 4;
        return string.Concat(words.Select((word, i) => i == last ? word + " \n" : word + " "));
    }

    public static string GetStreamingPath(string relativePath) => Path.Combine(App.Current.Settings.ContentFolder, relativePath);

    public static Color SetColorAlpha(Color color, float alpha) => color.WithAlpha(alpha);

    /// <param name="tags">tell where the child comes from; the list is the same for all</param>
    /// <param name="focus">the film to show first; any of the best when it is empty</param>
    public void Setup(VideosLocation location, HashSet<string> tags, string focus) =>
        (_location, _videoTags, _videoFocus) = (location, tags, focus);

    public void OnClickedVideo(VideosThumb thumb)
    {
        // LoadVideo would turn a second film down as well, but by then _activeVideo would already
        // name the wrong one.
        if (_loading)
            return;
        _currentVideo = _activeVideo = thumb;
        _activeVideoCompleted = false;
        thumb.PlayButton.IsSwitchedOn = false;
        LoadingSpinner.Node.IsSwitchedOn = true;
        ErrorSign.IsSwitchedOn = false;
        VideosGrp.IsInteractable = false;
        LoadVideo(thumb.VidData.Video);
    }

    public void CloseVideo()
    {
        StopVideo();
        // The next film may be on its way, and must not begin over the list.
        _location?.VidPlayer.Stop();
        // A film closed before it was ready has left _loading set, and without this OnClickedVideo
        // would ignore the next choice.
        EndLoading();
        ToggleVideoPlayer(show: false);
        StopHideCtrlsTimer();
        if (_activeVideo is not { VidData: var video })
            return;

        SaveUtil.Lifetime.IncreaseVideoViewCount(video.Id);
        VideoViews.Report(video.Id, video.Name, countedBy: video.Id);
        Log.Warning($"Logged Event Video Watched: {video.Id} - {(_activeVideoCompleted ? "Completed" : "Partial Viewing")}",
            isRoutine: true);
        ActivityAnalytics.EndActivity();
    }

    /// <summary>For content that asks for it; the bar itself says where to go on.</summary>
    public void OnSeekVideo() { }

    protected override void OnInitialize()
    {
        // Setup has to come before this, since Load reads the focus and asks the location for the
        // wished section.
        Load();
        // _hasInternet stays false until the answer comes, and a film loaded before that offers no
        // download.
        Run(Managers.RemoteManager.TestInternetConnection(hasInternet => _hasInternet = hasInternet));
    }

    protected override void OnTerminate()
    {
        StopCtrls();
        // The check runs right before each unload, not once for the whole list, because Where is
        // lazy. So a picture shared by two thumbs of one film is looked up again after its first
        // unload.
        foreach (var name in _videos.Select(thumb => thumb.VidData.Thumb).Where(Assets.Current.Has<Texture>))
            Managers.AssetBundleHelperManager.UnloadAssetFromMap<Texture>(name);
    }

    protected override void Update()
    {
        base.Update();
        FollowTouches();
    }

    private void Load()
    {
        // Comes first because both the filling of the rows and SelectSection look sections up in
        // it.
        _sectionMap = MapSections();
        if (Managers.DataHub.GetData<VideosData>() is not { } data)
        {
            Log.Error("VideosData is not found.");
            return;
        }

        if (data.VideoUrl.Length > 0)
            VideosURL = data.VideoUrl;
        // A given focus wins over the random pick. The featured place does not ask whether the
        // film is unlocked.
        var featured = _videoFocus.Length > 0 || data.FeaturedVideos.Count == 0 ? _videoFocus : Chance.Pick(data.FeaturedVideos);
        foreach (var video in data.Videos.Where(video => video.Id == featured))
            CreateVideoThumb(video, FeaturedVideoParent, Color.White);
        // Locked films are left out, and so are films whose Type names no section. A featured film
        // that is unlocked gets its second thumb here.
        foreach (var video in data.Videos.Where(video => Managers.UnlocksManager.IsUnlocked(InvType.Video, video.Id)))
        {
            if (FindSection(video.Type)?.Row is { } row)
                CreateVideoThumb(video, row.ContentParent, VideoTextColor);
        }

        SelectSection(_location?.TakeSection() ?? "");
        KeepCtrlsPositions();
    }

    private void CreateVideoThumb(VideoData video, Node parent, Color titleColor)
    {
        var thumb = VideoPrefab.Spawn(parent).Find<VideosThumb>();
        if (thumb == null)
            return;
        thumb.TitleText.Content =
            SplitTextIntoTwoLines(Managers.LocalizationManager.GetText("video-title-" + video.Id), LeastWordsOfTwoLines);
        thumb.TitleText.Color = titleColor;
        thumb.VidData = video;
        thumb.OnClickedEvent += OnClickedVideo;
        Run(Managers.AssetBundleHelperManager.LoadAssetAsyncFromMap<Texture>(video.Thumb, false, picture =>
        {
            // The picture comes later, when the list may already be gone, so the thumb is checked
            // again before it is touched.
            if (picture != null && thumb.Exists())
                thumb.Thumbnail.Texture = picture;
        }));
        thumb.Frame.Picture = VideoFrames[_videoFrame];
        // The count runs on across the featured place and all rows: three frames give 0, 1, 2, 0.
        // VideoFrames must hold at least one picture, or the index above fails.
        _videoFrame = (_videoFrame + 1) % VideoFrames.Count;
        _videos.Add(thumb);
    }

    /// <summary>
    /// Looks for a downloaded copy first, then a packaged one, then the web. The method returns
    /// before the film is ready; OnVideoReady or OnVideoError carries on from the player's events.
    /// </summary>
    private void LoadVideo(string fileName)
    {
        if (_loading || _location is not { } location)
            return;
        (_loading, _mayTakeAwayAt) = (true, 0);
        _loadingFade?.Stop();
        _loadingFade = Run(FadeLoading());
        // The same player serves film after film, so its events are hooked up once; doing it for
        // each film would run every handler several times.
        if (!_setup)
        {
            _setup = true;
            Listen(location.VidPlayer.Prepared, OnVideoReady);
            Listen(location.VidPlayer.SeekCompleted, OnVideoSeekComplete);
            Listen(location.VidPlayer.Ended, OnVideoComplete);
            Listen(location.VidPlayer.Failed, OnVideoError);
        }

        DownloadButton.Node.IsSwitchedOn = true;
        DownloadButton.SetButtonState(DownloadButtonState.ReadyToDownload);
        var address = VideoFolders.Find(VideoFolders.Downloaded, fileName);
        if (address != null)
        {
            DownloadButton.SetButtonState(DownloadButtonState.Downloaded);
        }
        else
        {
            address = VideoFolders.PackagedOrRemote(fileName, VideosURL);
            // A packaged film has a path and no web address, so there is nothing to download and
            // the button is hidden.
            DownloadButton.Node.IsSwitchedOn = _hasInternet && VideoFolders.IsOnWeb(address);
        }

        Prepare(location, address);
    }

    private IEnumerator<Step> FadeLoading()
    {
        // Happens at the call itself and not at the routine's first step, because this method has
        // no yield and only hands on another routine.
        LoadingGroup.Node.IsSwitchedOn = true;
        return Gradually.Towards(0, 1, LoadingFadePerSecond, alpha => LoadingGroup.Alpha = alpha);
    }

    private void EndLoading()
    {
        _loading = false;
        _loadingFade?.Stop();
        LoadingGroup.Node.IsSwitchedOn = false;
        LoadingSpinner.Node.IsSwitchedOn = false;
    }

    private void OnVideoReady()
    {
        EndLoading();
        ToggleVideoPlayer(show: true);
        PlayVideo();
        Log.Message($"Video Ready: {_activeVideo?.VidData.Id}");
        ActivityAnalytics.StartActivity();
        if (!AutoPlayOnSelect)
            PauseVideo();
    }

    private void OnVideoSeekComplete() => UpdateProgressBar(force: true);

    private void OnVideoComplete()
    {
        _activeVideoCompleted = true;
        if (_currentVideo != null)
            PlayNextVideo();
        else
            CloseVideo();
    }

    private void PlayNextVideo()
    {
        // The featured film has a second place further down, from where the child may have come.
        var current = _videos.IndexOf(_currentVideo!);
        // The search goes round: with five thumbs and the current one at 2, the order is 3, 4, 0,
        // 1. The other thumb of the same film is passed over, and when no different film is left
        // the player closes.
        var others = _videos.Skip(current + 1).Concat(_videos.Take(current));
        if (others.FirstOrDefault(thumb => thumb.VidData.Video != _currentVideo!.VidData.Video) is not { } next)
        {
            CloseVideo();
            return;
        }

        _currentVideo = next;
        LoadVideo(next.VidData.Video);
    }

    /// <summary>The child gets its list back. The word about what went wrong stays until another film is chosen.</summary>
    private void OnVideoError(string problem)
    {
        EndLoading();
        ToggleVideoPlayer(show: false);
        StopHideCtrlsTimer();
        ShowError(Managers.LocalizationManager.GetText("generic-error"));
        // LoadVideo prefers the downloaded copy, so one that cannot be played would fail again at
        // each new try.
        DeleteDownloadedVideo();
    }

    private void ToggleVideoPlayer(bool show)
    {
        foreach (var thumb in _videos)
            thumb.PlayButton.IsSwitchedOn = !show;
        VideosGrp.ToggleCanvasGrp(!show, alpha: true, gameObj: true);
        VideoPlayerGrp.ToggleCanvasGrp(show, alpha: true, gameObj: true);
        FadeBackground(show);
        _location!.HidesWayBack = show;
        if (show)
        {
            Managers.SoundManager.FallSilent();
            Managers.MusicManager.StopMusic(MusicFadeSeconds);
            // The controls are first put out at once and then moved in, so that the movement
            // starts from the same place each time.
            AnimateCtrls(animateOut: true, instant: true);
            AnimateCtrls(animateOut: false);
        }
        else
        {
            Managers.MusicManager.PlayMusic(_location.MusicId, MusicFadeSeconds);
        }
    }

    private void FadeBackground(bool show)
    {
        // An older fade would write to the same colours, and its ending could switch the
        // background and the hall the wrong way round.
        _animateBG?.Kill();
        var background = _location!.VidBG;
        var graphics = background.Node.FindAll<Graphic>(evenInactive: true).ToArray();
        // Both are on during the fade, because the hall shows through while the background is
        // partly transparent. The ending leaves just one of them on.
        background.Node.IsSwitchedOn = _location.Hall.IsSwitchedOn = true;
        foreach (var graphic in graphics)
            graphic.Color = SetColorAlpha(graphic.Color, show ? 0 : 1);
        _animateBG = Tween.UIFadeTo(graphics, show ? 1 : 0, BackgroundFadeSeconds, EaseType.Linear, () =>
        {
            background.Node.IsSwitchedOn = show;
            _location.Hall.IsSwitchedOn = !show;
        });
    }
}
