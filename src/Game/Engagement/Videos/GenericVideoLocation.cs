/*
 * Plays one film named through LocationStateInfo and then leaves. InitializeAsync turns the id or
 * address into _data, Enter opens the player dialog, and OnDialogLoaded hands it this stage, the
 * film and LeaveLocation as the action for closing. Initialization has to finish first, since
 * Enter relies on _data and leaves at once when it is null.
 */
using Pelmora.Engine.Audio;
using Pelmora.Engine.Video;

namespace Pelmora.Engagement.Videos;

/// <summary>Shows one film that whoever leads here has named, and goes on to where they want.</summary>
public sealed class GenericVideoLocation : LocationController, IVideoStage
{
    [NamesDialog] private const string PlayerDialog = "GenericVideoDialog";

    private VideoData? _data;
    private string _exitDestination = "";

    public required Camera EnvCamera { get; set; }
    public required VideoPlayer VidPlayer { get; set; }
    public required SoundSource VidAudio { get; set; }
    public required Image VidBG { get; set; }

    public override bool ShowBars => false;
    public override string Parent => "ActivityMap";

    protected override IEnumerator<Step> InitializeAsync()
    {
        yield return Step.NextFrame;
        var (id, url) = (LocationStateInfo.Take(DestinationKey.VideoId), LocationStateInfo.Take(DestinationKey.VideoUrl));
        _exitDestination = LocationStateInfo.Take(DestinationKey.AfterVideo);
        // An address wins over an id and needs no entry in the list of films. An id that is not
        // found there leaves _data null, just as a missing id does.
        if (url.Length > 0)
            _data = new() { Id = "1", Name = url, Video = url };
        else if (id.Length == 0)
            Log.Error("Video Location Initialization Failed. Video Id was not set. Cannot play video.");
        else
            _data = Managers.DataHub.GetData<VideosData>()?.Videos.Find(video => video.Id == id);
    }

    protected override void Enter()
    {
        if (_data == null)
        {
            Entered(false);
            Log.Error("Video Location Initialization Failed. Video data was null.");
            LeaveLocation();
            return;
        }

        Managers.DialogManager.ShowAsync<GenericVideo_Ctrl>(PlayerDialog, "Dialog", OnDialogLoaded, Entered);
    }

    protected override void Exit(bool back)
    {
        // Takes the player down also when the place is left by another way than closing the film.
        Managers.DialogManager.Remove(PlayerDialog);
        Exited();
    }

    private void OnDialogLoaded(GenericVideo_Ctrl dialog) => dialog.Setup(this, _data!, closeOnError: true, LeaveLocation);

    private void LeaveLocation()
    {
        // Without a named destination it goes back to wherever the player came from.
        if (_exitDestination.Length == 0)
            Managers.LocationManager.GoBack();
        else
            Managers.LocationManager.GoTo(_exitDestination, goingBack: true);
    }
}
