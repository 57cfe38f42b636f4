using Pelmora.Engine.Audio;
using Pelmora.Engine.Video;

namespace Pelmora.Engagement.Videos;

/// <summary>The cinema. Its list of films is a dialog; here stands what they are shown on.</summary>
public sealed class VideosLocation : LocationController, IVideoStage
{
    [NamesDialog] private const string TheatreDialog = "VideosDialog";

    private Videos_Ctrl? _dialog;
    private readonly HashSet<string> _tags = [];
    private string _videoFocus = "";
    private string _goBackLocation = "";

    public required Camera EnvCamera { get; set; }
    public required VideoPlayer VidPlayer { get; set; }
    public required SoundSource VidAudio { get; set; }
    public required Image VidBG { get; set; }

    /// <summary>Not drawn while a film hides it.</summary>
    public required Node Hall { get; set; }

    /// <summary>What the location before has left for this one.</summary>
    public SaveFile SaveState => LocationStateInfo;

    public override bool ShowBars => false;
    public override string Parent => "World";
    public override IReadOnlyList<string> SoundBundles => ["audio/lab"];

    /// <summary>The section that the child wants to see first. A wish holds for one visit.</summary>
    internal string TakeSection() => LocationStateInfo.Take(DestinationKey.SelectorData);

    protected override void Initialize()
    {
        Managers.NotificationManager.ScheduleVideoActivityReminderNotification();
        base.Initialize();
    }

    protected override IEnumerator<Step> InitializeAsync()
    {
        _tags.Clear();
        _tags.UnionWith(LocationStateInfo.Take(DestinationKey.VideoTags).Split(','));
        _videoFocus = LocationStateInfo.Take(DestinationKey.VideoFocus);
        yield return Step.Through(LoadContent());
        _goBackLocation = LocationStateInfo.Take(DestinationKey.ReturnLocation);
        BackOverride = GoBack;
    }

    protected override void Enter()
    {
        Managers.DialogManager.ShowAsync<Videos_Ctrl>(TheatreDialog, "Standard", OnDialogLoaded);
        Entered();
    }

    protected override void Exit(bool back)
    {
        Managers.DialogManager.Remove(TheatreDialog);
        BackOverride = null;
        Exited();
    }

    private void OnDialogLoaded(Videos_Ctrl dialog)
    {
        if (_dialog != null)
            return;
        _dialog = dialog;
        dialog.Setup(this, _tags, _videoFocus);
    }

    private void GoBack()
    {
        if (_goBackLocation.Length == 0)
            _goBackLocation = "World";
        Managers.LocationManager.GoTo(_goBackLocation);
    }
}
