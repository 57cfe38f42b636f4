using Pelmora.Engine.Platform;

namespace Pelmora.Navigation.Studio;

/// <summary>
/// The base of the studio's rooms, whose stations lead to the activities. Each opens where the child has left it.
/// </summary>
public abstract class StudioLocation : LocationController
{
    /// <summary>What the stations say.</summary>
    protected const string StationSounds = "audio/activities";

    /// <summary>Heard when the child is asked for a pet.</summary>
    protected const string PickerSounds = "audio/pets";

    /// <summary>The entry that leads to the films, in a room that has some.</summary>
    private const int VideosEntry = 5;
    private const int OldestApiLevelForVideos = 21;

    private FrameTask? _delayedSound;

    public required EnvironmentMap Env { get; set; }

    public override bool BeginsJourneys => true;
    public override bool ShowBars => false;
    public override string Parent => "ActivityMap";

    /// <summary>A station or an event may ask for a pet, and shows them all.</summary>
    protected override IReadOnlyList<InvType> ItemKinds => [InvType.PetPart];

    protected static bool CanPlayVideos => Device.Current.ApiLevel is not < OldestApiLevelForVideos;

    public override void SaveReturnData(SaveFile saveTo, string returnFrom)
    {
        if (returnFrom == Parent)
            return;
        saveTo.Set(DestinationKey.CameraPos, Env.EnvCam.Node.Position.X);
        saveTo.Set(DestinationKey.CameraRoom, Name);
    }

    protected override void Initialize()
    {
        // Who goes from room to room brings along what a third one has noted for its own return.
        if (LocationStateInfo.Get(DestinationKey.CameraRoom, Name) != Name)
            SaveReturnData(LocationStateInfo, returnFrom: "");
        // A toy that was built in the workshop waits at its sign.
        if (WorldEnvironment.S_ReturnActivity != PetActivityType.Crafting)
            WorldEnvironment.ForgetStation();
        base.Initialize();
    }

    protected override IEnumerator<Step> InitializeAsync()
    {
        yield return Step.Through(Env.Initialize());
        yield return Step.Through(LoadContent());
        yield return Step.NextFrame;
    }

    protected override void Enter() => Env.Enter(() => Entered());

    protected override void Exit(bool back) => Env.Exit(() =>
    {
        Env.Terminate();
        Exited();
    });

    /// <summary>Says hello a moment after the camera has arrived, unless the lockers are speaking.</summary>
    protected void EnterAndSay(SoundId intro) => Env.Enter(() =>
    {
        Entered();
        if (!Managers.DialogManager.IsActiveUI("LockerRockerDialog"))
            _delayedSound = this.DelayPlaySound(0.5f, intro, isPolite: true);
    });

    /// <summary>Also one that is only about to be said.</summary>
    protected void StopIntro(SoundId intro)
    {
        _delayedSound?.Stop();
        Managers.SoundManager.StopSounds(intro);
    }

    protected void SelectVideos(LocationNav nav, string tags)
    {
        Managers.LocationManager.SetDestinationData(DestinationKey.VideoTags, tags);
        Managers.LocationManager.SetDestinationData(DestinationKey.ReturnLocation, Name);
        nav.OnSelectNav(VideosEntry);
    }
}
