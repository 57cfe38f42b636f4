namespace Pelmora.World;

/// <summary>
/// The map of the world: five districts above each other, of which the one at the camera's height is loaded. This file holds its
/// life from start to end.
/// </summary>
public sealed partial class WorldEnvironment : Habitat_Environment
{
    /// <summary>More own pets would be a crowd.</summary>
    public const int PetMaxCount = 14;

    [NamesSoundBundle] private const string ActivitySounds = "audio/activities";

    private const float SecondsToSayHello = 3;

    private static readonly Vector3 NewPetView = new(47, 3.2f, -9.5f);

    /// <summary>What is heard in all districts.</summary>
    [NamesSoundBundle]
    public static IReadOnlyList<string> SoundBundles { get; } = ["audio/world/craftables", "audio/world/shared_world_sounds", ActivitySounds, "audio/pets"];

    /// <summary>None while the world is not loaded.</summary>
    public static WorldEnvironment? S_World_Environment => Kept.World;
    public static Camera? S_Env_Camera => S_World_Environment?.EnvCam;

    public required WorldLocation LocationController { get; set; }
    public required TrainController TrainController { get; set; }
    public required WorldPetDirector WorldPetDirector { get; set; }

    /// <summary>Most visits begin in it, so it is read ahead together with the world.</summary>
    public SceneContent? FirstDistrict { get; set; }

    /// <summary>Where a pet that has just hatched arrives.</summary>
    public required Node NewPetSpawnPoint { get; set; }

    /// <summary>None until the world has been entered.</summary>
    public IWorldQuickNav? QuickNav { get; set; }
    public bool IsExiting { get; private set; }

    protected internal override float RayCastDistance => 200;

    private static Steering Kept => App.Current.Get<Steering>();
    private static bool IsTutorialRunning => Managers.TutorialManager.TutorialRunning;
    private static bool AwaitsNewPet => S_NewPet && !IsTutorialRunning;

    public override IEnumerator<Step> Initialize()
    {
        DisableParticlesForLowEnd();
        StopSoundEffects();
        Managers.SoundManager.MuteAllSpatialSFX(true);
        SetUpCamera();
        Run(KeepForArrival());
        yield return Step.Through(GoToStart());

        var input = Managers.InputManager;
        Listen(input.Updates, OnUpdate);
        Listen(input.Pinches, this);
        input.SetMultiTouchActive(true);
        Managers.SaveManager.StartWorldSaving();
        PlacePixelArt();
        Run(GreetTargetPet());
        yield return Step.Through(base.Initialize());

        // Even without any district there is a sky, and a button that leads out.
        yield return Step.Within(LongestWaitSeconds, () => SubSceneLoaded);
        Run(PromptToExplore());
        Run(PostLoadingRoutine());
    }

    public override void Enter(Action? endAction)
    {
        if (AwaitsNewPet)
            Run(ShowNewPet());
        base.Enter(endAction);
    }

    public override void Terminate()
    {
        IsExiting = true;
        StopSoundEffects();
        if (QuickNav is Component { IsRunning: true } menu)
            menu.Run(QuickNav.SlideButtonRoutine(false, QuickNavSlideSeconds, remove: true));

        var input = Managers.InputManager;
        StopListening(input.Updates, OnUpdate);
        StopListening(input.Pinches, this);
        input.SetMultiTouchActive(false);
        RemoveDialog("PointerDialog");
        RemoveDialog("ElevatorDialog");
        RemoveDialog("VoiceOverDialog");
        CameraMovementDisabled = false;
        Managers.LocationManager.SetDestinationData(DestinationKey.Returning, true);
        BlockBackButton(false);
        base.Terminate();
    }

    /// <summary>Gives back what was seen and heard until the curtain closed.</summary>
    public void Unload()
    {
        RemoveDialog("NavigationDialog");
        UnloadDistricts();
        RemoveDialog("WorldQuickNavDialog");

        var sounds = Managers.SoundManager;
        // The world may have been left under a dialog, or before it was first heard.
        sounds.MuteAllSpatialSFX(false);
        if (_isQuiet)
            Managers.MusicManager.SetMusicVolume(1);
        foreach (var bundle in SoundBundles.Except([ActivitySounds]))
            sounds.UnloadAudioBundle(bundle);
        // The voice that names the chosen activity speaks on behind the curtain.
        sounds.UnloadAudioBundle(ActivitySounds, delaySeconds: 2);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Kept.World = this;
    }

    protected override void LateUpdate()
    {
        if (!Initialized || IsExiting)
            return;
        StreamDistricts();
        UpdateLighting();
        StepCamera();
    }

    protected override void OnDisabled()
    {
        // When the game closes, the managers have gone first, and all scenes follow.
        if (Managers.GetManager<SoundManager>() is { IsRunning: true })
            UnloadDistricts();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (Kept.World == this)
            Kept.World = null;
    }

    private IEnumerator<Step> PostLoadingRoutine()
    {
        DirectionalLight2.Enabled = !Managers.SaveManager.DeviceSave.IsLowEndDevice;
        // A newly hatched pet is the latest one, and has an entrance of its own.
        if (!IsTutorialRunning && Managers.SaveManager.DeviceSave.RecentPets is [var latest, ..] && !(S_NewPet && latest == S_TargetPetId))
        {
            var teleport = Run(TeleportSelectedPet(latest, snap: true, pan: false, PickedPetDistance, air: false));
            yield return Step.Within(LongestWaitSeconds, () => !teleport.Running);
        }

        yield return Step.Until(() => Managers.LocationManager.IsReady);
        if (IsExiting)
            yield break;
        yield return Step.After(Managers.DialogManager.ShowAsync<DialogController>("WorldQuickNavDialog", "Dialog",
            loaded: menu => QuickNav = menu as IWorldQuickNav));

        if (Managers.NewsManager.IsShowingNews)
        {
            Managers.SoundManager.MuteAllSpatialSFX(true);
            yield return Step.Until(() => !Managers.NewsManager.IsShowingNews);
        }

        Managers.SoundManager.MuteAllSpatialSFX(_isQuiet);
        QuickNav?.Initialize();
        Run(CheckForLowPerformanceRoutine());
    }

    /// <summary>A pet that comes home for the first time, and what the child was sent here for, are seen before all else that wants to be.</summary>
    private IEnumerator<Step> KeepForArrival()
    {
        if (!AwaitsNewPet && !Kept.IsSent)
            yield break;
        using var turn = Attention.Ask(Moment.Arrival);
        Kept.IsSent = false;
        yield return Step.Until(() => Managers.LocationManager.IsReady);
        if (!S_NewPet)
            yield break;
        yield return Step.Within(LongestWaitSeconds, () => !S_NewPet && NewPet == null);
        yield return Step.Seconds(SecondsToSayHello);
    }

    private IEnumerator<Step> ShowNewPet()
    {
        if (GetCharacter(S_TargetPetId) is not { } pet)
            yield break;
        pet.SetBehaviorEnabled(false);
        pet.PutAt(NewPetSpawnPoint.Position);
        (NewPet, pet.Node.IsSwitchedOn) = (pet, false);
        using (HoldCamera())
        {
            yield return Step.Through(PanRoutine(NewPetView, 1, restartZoomHold: true, remember: true));
            Managers.SoundManager.PlaySound("World_NewFriend");
            yield return Step.Seconds(3.5f);
        }

        (S_NewPet, S_TargetPetId) = (false, "");
    }
}
