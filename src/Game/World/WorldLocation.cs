namespace Pelmora.World;

/// <summary>The location "World", where the child is at home. All ways out of the activities lead here.</summary>
public sealed class WorldLocation : LocationController
{
    /// <summary>What stands nearer to the middle is seen without moving the camera, and so are its neighbours.</summary>
    private const float FirstViewReach = 4;

    private readonly List<Entrance> _toRemindOf = [];

    public required WorldEnvironment Environment { get; set; }

    public override bool ShowBars => false;
    public override IReadOnlyList<string> SoundBundles => ["audio/pets", "audio/activities", "audio/world/shared_world_sounds"];
    public override string Parent => "TitleSplash";

    protected override void Enter()
    {
        var place = WorldEnvironment.S_WorldFocusPointID is { Length: > 0 } wanted ? wanted : Managers.LocationManager.PreviousLocationName;
        WorldEnvironment.S_WorldFocusPointID = "";
        foreach (var entrance in Node.Scene.Roots.SelectMany(root => root.FindAll<Entrance>()))
        {
            _toRemindOf.Add(entrance);
            if (entrance.Location == place && MathF.Abs(entrance.Node.Position.X) > FirstViewReach)
                Environment.ShowPlace(entrance.Node.Position.X * 0.7f);
        }

        Listen(SignalType.GameInactvity, Remind);
        Environment.LineUpForNewPet();
        Run(Greet());
        Entered();
    }

    protected override void Exit(bool back)
    {
        StopListening(SignalType.GameInactvity, Remind);
        Exited();
    }

    public override void Terminate()
    {
        Managers.DialogManager.Remove("PetSelectionDialog");
        if (Environment.IsDialogShowing)
            Environment.SetDialogShowing(false, toggleAudio: true);
        foreach (var bundle in SoundBundles)
            Managers.SoundManager.UnloadAudioBundle(bundle);
        Managers.Inventory.UnloadType(InvType.PetPart);
        Managers.DialogManager.Remove("PointerDialog");
        Managers.DialogManager.Remove("VoiceOverDialog");
        base.Terminate();
    }

    /// <summary>Tells a child who does not know what to do, once for each way into an activity.</summary>
    private void Remind(float secondsWithoutTouch)
    {
        if (Environment.IsNight || Environment.IsDialogShowing
            || _toRemindOf.Find(entrance => Environment.EnvCam.WorldToViewport(entrance.Node.Position).X is > 0 and < 1) is not { } entrance)
            return;
        _toRemindOf.Remove(entrance);
        entrance.Remind();
    }

    private IEnumerator<Step> Greet()
    {
        // Nothing is missed behind the curtain, or behind a question.
        yield return Step.Until(() => Managers.LocationManager.IsReady && !Environment.IsDialogShowing);
        Managers.SoundManager.PlaySound(Environment switch
        {
            { } world when world.WelcomeNewPet() => "World_NewFriend",
            { IsNight: true } => "World_Night",
            { Daylight.IsDark: true } => "World_Evening",
            _ => "World_Welcome",
        });
    }

    protected override IEnumerator<Step> InitializeAsync()
    {
        Managers.SaveManager.StartWorldSaving();
        yield return Step.Through(Managers.Inventory.LoadType(InvType.PetPart));
        foreach (var bundle in SoundBundles)
            yield return Step.Through(Managers.SoundManager.LoadAudioBundle(bundle));

        yield return Step.Through(Environment.Initialize());
    }
}
