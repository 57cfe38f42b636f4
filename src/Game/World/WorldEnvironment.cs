namespace Pelmora.World;

/// <summary>
/// The map of the world: five districts above each other, of which the one at the camera's height is loaded. Its camera, its
/// districts and whatever else goes on in it have classes of their own, such as <see cref="WorldCamera"/>.
/// </summary>
public sealed class WorldEnvironment : Habitat_Environment, IPinchListener
{
    /// <summary>At most this many of the child's own pets are in the world, besides the companions.</summary>
    public const int PetMaxCount = 14;

    /// <summary>What waits for a district gives up after this time.</summary>
    public const float LongestWaitSeconds = 15;
    public const float HeightAboveStation = 5;
    [NamesSoundBundle] private const string ActivitySounds = "audio/activities";

    private const float SecondsToSayHello = 3;

    /// <summary>Nearer than this, two figures would stand in each other.</summary>
    private const float PixelArtRoom = 2;
    private const float QuickNavSlideSeconds = 0.3f;
    private const int SecondsUntilExplorePrompt = 60;

    public static readonly Vector3 NewPetView = new(47, 3.2f, -9.5f);

    /// <summary>
    /// These sounds are not cut off when another district is loaded. The last one praises a finished picture, and is still heard
    /// when the child comes to the world.
    /// </summary>
    private static readonly SoundId[] LastingSounds =
    [
        "Cloud_Snow_Loop", "Cloud_Thunder_Lightning", "Cloud_Sun_Rays", "Cloud_Rain", "Cloud_Rainbow", "Elevator_Travelling_Loop",
        "Elevator", "Elevator_Prompt", "Elevator_Space", "Elevator_Clouds", "Elevator_MainStreet", "Elevator_Neighborhood",
        "Elevator_Caves", "Space_Screen_Transition", "Open_Transition_To_Clouds", "Open_Transition_To_Cave", "Coloring_Finished",
    ];

    public required WorldLocation LocationController { get; set; }
    public required TrainController TrainController { get; set; }
    public required WorldPetDirector WorldPetDirector { get; set; }

    /// <summary>Most visits begin in it, so it is read ahead together with the world.</summary>
    public SceneContent? FirstDistrict { get; set; }

    /// <summary>Where a pet that has just hatched arrives.</summary>
    public required Node NewPetSpawnPoint { get; set; }

    /// <summary>None until the world has been entered.</summary>
    public IWorldQuickNav? QuickNav { get; set; }

    /// <summary>The camera glides on when the finger lets go. Its speed is the length of its last move, times this.</summary>
    public float InertiaStrength { get; set; } = 36;

    /// <summary>In seconds: how softly the camera follows the finger.</summary>
    public float SmoothTime { get; set; } = 0.025f;

    /// <summary>How many of its last moves are averaged for the speed of that glide.</summary>
    public int RingBufferSize { get; set; } = 5;

    /// <summary>Clouds, main street, cave, space, neighbourhood.</summary>
    public required IReadOnlyList<WorldBound> WorldBounds { get; set; }

    public Curve PanCurve { get; set; } = Curve.EaseInOut;

    // Where each district begins, from below; for cave and neighbourhood, where they end.
    public float LoadSpaceHeight { get; set; } = 110;
    public float LoadCloudHeight { get; set; } = 45;
    public float LoadCaveHeight { get; set; } = -6;
    public float LoadNeighborhoodHeight { get; set; } = -1000;

    /// <summary>What stands lower than this in the base scene counts as being in the cave.</summary>
    public float LoadMainStreetHeight { get; set; } = -6;

    // Of each, the one nearest to the camera is taken.
    public IReadOnlyList<Node> MainStreetTransitionDestinations { get; set; } = [];
    public IReadOnlyList<Node> CloudTransitionDestinations { get; set; } = [];
    public IReadOnlyList<Node> SpaceTransitionDestinations { get; set; } = [];

    public required Light DirectionalLight1 { get; set; }
    public required Light DirectionalLight2 { get; set; }
    public required SceneLightingSettings DefaultLightingSettings { get; set; }
    public required SceneLightingSettings CaveLightingSettings { get; set; }
    public required SceneLightingSettings NeighborhoodLightingSettings { get; set; }
    public required SceneLightingSettings SpaceLightingSettings { get; set; }
    public IReadOnlyList<Particles> AmazonParticlesToNotDisable { get; set; } = [];

    /// <summary>Shown on a pet that appears in the air.</summary>
    public required Template PetTeleportEffect { get; set; }

    public required Template PixelArtPrefab { get; set; }
    public required PixelObjectController PixelObjectController { get; set; }

    public ExplorePrompt? ExplorePrompt { get; set; }

    public required ActivityLocations ActivityLocations { get; set; }
    public required WorldFocusPointLookup WorldFocusPointLookup { get; set; }

    /// <summary>A child who knows the world begins at any of these.</summary>
    public required IReadOnlyList<Node> StartPositions { get; set; }

    /// <summary>Further places to begin at. A school's account always begins at the first of these.</summary>
    public required IReadOnlyList<Node> ExtraStartPositions { get; set; }

    /// <summary>The depths between which the camera zooms. The near one is the greater number.</summary>
    public float ZoomNearLimit { get; set; } = -8;

    /// <summary>1 keeps what lies under two fingers between them.</summary>
    public float ZoomStrength { get; set; } = 1;
    public IReadOnlyList<WorldZoomRegion> ZoomRegions { get; set; } = [];

    /// <summary>What is heard in all districts.</summary>
    [NamesSoundBundle]
    public static IReadOnlyList<string> SoundBundles { get; } =
        ["audio/world/craftables", "audio/world/shared_world_sounds", ActivitySounds, "audio/pets"];

    private readonly WorldCamera _camera;
    private readonly WorldFlights _flights;
    private readonly WorldDistricts _districts;
    private readonly WorldDialogs _dialogs;
    private readonly WorldLight _light;
    private readonly WorldStart _start;
    private readonly CalledPets _pets;

    public WorldEnvironment()
    {
        _camera = new(this);
        _flights = new(this, _camera);
        _districts = new(this, _camera, _flights);
        (_dialogs, _light) = (new(this, _camera), new(this));
        (_start, _pets) = (new(this, _camera), new(this, _camera));
    }

    /// <summary>None while the world is not loaded.</summary>
    public static WorldEnvironment? S_World_Environment => Kept.World;
    public static Camera? S_Env_Camera => S_World_Environment?.EnvCam;
    public bool IsExiting { get; private set; }
    public static bool AwaitsNewPet => S_NewPet && !IsTutorialRunning;

    /// <summary>How quickly a flick dies away.</summary>
    public float CameraDrag
    {
        get;
        set
        {
            field = value;
            _camera.ChangeDrag(value);
        }
    } = 3;

    /// <summary>True while it is set, and while anybody holds the camera. Setting it back ends no hold.</summary>
    public override bool CameraMovementDisabled => base.CameraMovementDisabled || _camera.IsHeld;

    public static int PixelArtMaxCount => PixelSurfaceManager.MostInWorld;

    /// <summary>The kind of activity that the child comes back from.</summary>
    public static PetActivityType S_ReturnActivity { get => Kept.ReturnActivity; set => Kept.ReturnActivity = value; }

    /// <summary>The station that the child comes back from.</summary>
    public static string S_ReturnActivityID { get => Kept.ReturnActivityId; set => Kept.ReturnActivityId = value; }
    public static string? S_ReturnActivitySubID { get => Kept.ReturnActivitySubId; set => Kept.ReturnActivitySubId = value; }

    /// <summary>A <see cref="WorldFocusPoint"/> to begin at.</summary>
    public static string S_WorldFocusPointID { get => Kept.FocusPointId; set => Kept.FocusPointId = value; }

    /// <summary>Where the camera was last, or is to begin; zero for nowhere.</summary>
    public static Vector3 CameraLocation { get => Kept.CameraLocation; set => Kept.CameraLocation = value; }

    public float ZoomFarLimit { get => IsInSpace ? WorldCamera.SpaceZoomFarLimit : field; set; } = -19;

    public Vector3 CameraPosition => _camera.CameraPosition;
    public bool IsCameraMoving => _camera.IsCameraMoving;

    /// <inheritdoc cref="WorldCamera.IsTravelling"/>
    public bool IsTravelling => _camera.IsTravelling;
    public bool IsBehindCurtain => _camera.IsBehindCurtain;

    /// <summary>The camera goes to the next district by itself.</summary>
    public bool IsFlying => _flights.FlyingTo != null;

    /// <inheritdoc cref="WorldCamera.ZoomEnabled"/>
    public bool ZoomEnabled => _camera.ZoomEnabled;

    /// <inheritdoc cref="WorldDistricts.LoadedScenes"/>
    public IReadOnlyList<string> LoadedScenes => _districts.LoadedScenes;
    public bool SubSceneLoaded => _districts.SubSceneLoaded;
    public bool IsInSpace => _districts.IsInSpace;
    internal bool HasGivenUpLoading => _districts.HasGivenUpLoading;

    /// <inheritdoc cref="WorldDialogs.IsDialogShowing"/>
    public bool IsDialogShowing => _dialogs.IsDialogShowing;

    /// <inheritdoc cref="WorldDialogs.AreHintsHidden"/>
    public bool AreHintsHidden => _dialogs.AreHintsHidden;

    /// <inheritdoc cref="WorldDialogs.MayShowTheWay"/>
    public bool MayShowTheWay => _dialogs.MayShowTheWay;

    protected internal override float RayCastDistance => 200;

    private static Steering Kept => App.Current.Get<Steering>();
    private static bool IsTutorialRunning => Managers.TutorialManager.TutorialRunning;

    public override IEnumerator<Step> Initialize()
    {
        _light.DisableParticlesForLowEnd();
        StopSoundEffects();
        Managers.SoundManager.MuteAllSpatialSFX(true);
        _camera.SetUpCamera();
        Run(KeepForArrival());
        yield return Step.Through(_start.GoToStart());

        var input = Managers.InputManager;
        Listen(input.Updates, OnUpdate);
        Listen(input.Pinches, this);
        input.SetMultiTouchActive(true);
        Managers.SaveManager.StartWorldSaving();
        PlacePixelArt();
        yield return Step.Through(base.Initialize());

        // When no district can be loaded, the child still sees the sky and the button that leads out.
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
        base.Terminate();
    }

    /// <summary>Gives back what was seen and heard until the curtain closed.</summary>
    public void Unload()
    {
        RemoveDialog("NavigationDialog");
        _districts.UnloadDistricts();
        RemoveDialog("WorldQuickNavDialog");

        var sounds = Managers.SoundManager;
        // The world may have been left under a dialog, or before it was first heard.
        sounds.MuteAllSpatialSFX(false);
        if (_dialogs.IsQuiet)
            Managers.MusicManager.SetMusicVolume(1, MusicManager.DefaultFadeTime);
        foreach (var bundle in SoundBundles.Except([ActivitySounds]))
            sounds.UnloadAudioBundle(bundle);
        // The voice that names the chosen activity speaks on behind the curtain.
        sounds.UnloadAudioBundle(ActivitySounds, delaySeconds: 2);
    }

    public override void OnDown(Vector2 position)
    {
        base.OnDown(position);
        _camera.OnDown(position);
    }

    public override void OnDragStart(Vector2 position)
    {
        _camera.OnDragStart();
        if (!_flights.GiveBack())
            base.OnDragStart(position);
    }

    public override void OnDragEnd(Vector2 position)
    {
        _camera.OnDragEnd();
        if (!_flights.TakeAlong())
            ReleaseDragged(position);
    }

    public override void OnUp(Vector2 position) => _camera.OnUp();

    /// <summary>A place on the ground counts as a little higher, so that it is in the district above it.</summary>
    public WorldBound BoundAround(Vector3 place) => GetBound(place + Vector3.UnitY);

    /// <summary>Above the middle of the main street the clouds hang lower.</summary>
    public static bool IsUnderLowClouds(float x) => x is > -10 and < 20;

    public District DistrictAt(Vector3 place) =>
        place.Y >= LoadSpaceHeight ? District.Space
        : place.Y >= LoadCloudHeight - (IsUnderLowClouds(place.X) ? 6 : 0) ? District.Clouds
        : place.Y > LoadCaveHeight ? District.MainStreet
        : place.Y > LoadNeighborhoodHeight ? District.Cave
        : District.Neighborhood;

    public void InstantiatePixelArt(ArtWorkSaveInfo? art)
    {
        if (art?.Thumb?.Texture is not { } picture)
            return;
        var save = Managers.SaveManager.WorldSave;
        var isNew = !save.HasVectorEntryForId(art.PageId);
        if (isNew || !IsInADistrict(save.GetWorldVectorForId(art.PageId)))
            save.AddWorldVectorEntry(
                art.PageId, PixelObjectController.FindClosestSpawnPoint(EnvCam.Node.Position, IsFreeForPixelArt));

        var print = PixelArtPrefab.Spawn<PixelArt>(Node);
        print.Node.Position = save.GetWorldVectorForId(art.PageId);
        if (print.Node.FindInChildren<ConstrainedEnvObject>() is { } toy)
            toy.Persistence = toy.Node.Add(
                new PersistentWorldPositionEnvObj { EnvObj = toy, Id = art.PageId, PersistToDisk = true });
        print.Show(picture);
        if (isNew)
        {
            print.Node.Add(new TutorialMarker { Id = "PixelArt" });
            Managers.PixelBuilder.WorldPrintObject(print.Node);
        }

        Managers.ArtOrganizer.SetWorldPixelArtSelection(null);
    }

    /// <summary>Whether a new day has begun since then, in UTC, as for the chests of the world.</summary>
    public static bool IsNextDay(DateTime utcTime) => IsNextDay(utcTime.Ticks);

    /// <summary>The same for a time as records keep it.</summary>
    public static bool IsNextDay(long utcTicks) => Waiting.HasBeenDay(utcTicks, Managers.TimeManager.UtcNow);
    public static void StopSoundEffects() => Managers.SoundManager.StopAllSoundEffects(except: LastingSounds);

    public static void RemoveDialog([NamesDialog] string name)
    {
        if (Managers.DialogManager.GetDialog(name) != null)
            Managers.DialogManager.Remove(name);
    }

    public void SelectDebug() => Managers.DialogManager.DebugMenuTap();

    public void EnterCanvas(WorldCanvas canvas) =>
        Managers.DialogManager.ShowAsync<DialogController>(
            "CanvasSelectionDialog", setUp: dialog => (dialog as ICanvasChoice)?.Canvas = canvas);

    public void EnterGlowCanvas(WorldCanvas canvas) =>
        GoToGlowBrowser(
            canvas.CanvasId, SaveUtil.WorldArt.GetArt(canvas.CanvasId) is { Length: > 0 } saved ? saved : canvas.DefaultPageId);

    public void EnterCameraCanvas(WorldCanvas canvas) => GoToGlowBrowser(canvas.CanvasId, page: "");
    public void HideQuickNavButtons() => SlideQuickNavButtons(open: false);
    public void ShowQuickNavButtons() => SlideQuickNavButtons(open: true);

    public void SlideQuickNavButtons(bool open)
    {
        if (QuickNav is Component { IsRunning: true } menu && !IsExiting)
            menu.Run(QuickNav.SlideButtonRoutine(open, QuickNavSlideSeconds, remove: false));
    }

    /// <summary>
    /// The next visit begins there, and not at the sign by which the child has left or that it has only touched.
    /// </summary>
    public static void BeginAt(Vector3 place)
    {
        (CameraLocation, Kept.IsSent) = (place, true);
        ForgetStation();
    }

    /// <summary>The next visit begins where the last one has ended, or at a focus point, and at no sign.</summary>
    public static void ForgetStation() => (S_ReturnActivity, S_ReturnActivityID) = (PetActivityType.None, "");
    public WorldBound GetBound(Vector3 position) => _camera.GetBound(position);

    /// <inheritdoc cref="WorldCamera.GetHitPoint"/>
    public Vector3? GetHitPoint(Vector2 position) => _camera.GetHitPoint(position);
    public void OnUpdate(Vector2 position) => _camera.OnUpdate(position);

    /// <inheritdoc cref="WorldCamera.HoldCamera"/>
    public Hold HoldCamera() => _camera.HoldCamera();

    /// <inheritdoc cref="WorldCamera.PanCamera"/>
    public FrameTask PanCamera(Vector3 position, float seconds, bool restartZoomHold, bool remember) =>
        _camera.PanCamera(position, seconds, restartZoomHold, remember);

    /// <inheritdoc cref="WorldCamera.CameraFollow"/>
    public FrameTask CameraFollow(Node thing, float seconds, Vector3 offset, bool restartZoomHold, bool remember) =>
        _camera.CameraFollow(thing, seconds, offset, restartZoomHold, remember);

    /// <inheritdoc cref="WorldCamera.JumpTo"/>
    public void JumpTo(Vector3 position) => _camera.JumpTo(position);

    /// <inheritdoc cref="WorldCamera.SetCameraPosition"/>
    public void SetCameraPosition(Vector3 position) => _camera.SetCameraPosition(position);
    public void SetCameraMovementEnabled(float delaySeconds) => _camera.SetCameraMovementEnabled(delaySeconds);

    /// <inheritdoc cref="WorldCamera.GoBehindCurtain"/>
    public IEnumerator<Step> GoBehindCurtain(Vector3 position, float secondsBeforeZoom) =>
        _camera.GoBehindCurtain(position, secondsBeforeZoom);
    public WorldZoomRegion? GetCurrentZoomRegion(Vector3 point) => _camera.GetCurrentZoomRegion(point);
    public void OnPinchStart(Vector2 first, Vector2 second) => _camera.OnPinchStart(first, second);
    public void OnPinchUpdate(Vector2 first, Vector2 second) => _camera.OnPinchUpdate(first, second);
    public void OnPinchEnd(Vector2 first, Vector2 second) => _camera.OnPinchEnd(first, second);

    /// <inheritdoc cref="WorldDistricts.SceneLoaded"/>
    public static bool SceneLoaded(string sceneName) => WorldDistricts.SceneLoaded(sceneName);
    public static bool SceneLoading(string sceneName) => WorldDistricts.SceneLoading(sceneName);
    public static string? GetAudioBundleForScene(string sceneName) => WorldDistricts.GetAudioBundleForScene(sceneName);

    /// <inheritdoc cref="WorldDistricts.GetWorldSceneNameForObject"/>
    public string GetWorldSceneNameForObject(Node thing) => _districts.GetWorldSceneNameForObject(thing);

    /// <inheritdoc cref="WorldDistricts.IsInADistrict"/>
    public bool IsInADistrict(Vector3 place) => _districts.IsInADistrict(place);

    /// <inheritdoc cref="WorldDistricts.LoadScene"/>
    public void LoadScene(string sceneName, Action? onComplete = null) => _districts.LoadScene(sceneName, onComplete);
    public void UnloadScene(string sceneName) => _districts.UnloadScene(sceneName);

    /// <inheritdoc cref="WorldDialogs.SetDialogShowing"/>
    public void SetDialogShowing(bool showing, bool toggleAudio) => _dialogs.SetDialogShowing(showing, toggleAudio);

    /// <inheritdoc cref="WorldDialogs.PlayMusic"/>
    public void PlayMusic(MusicId music) => _dialogs.PlayMusic(music);

    /// <inheritdoc cref="WorldDialogs.HideHints"/>
    public Hold HideHints() => _dialogs.HideHints();

    /// <inheritdoc cref="CalledPets.SpawnPetIfNecessary"/>
    public Character? SpawnPetIfNecessary(string petId) => _pets.SpawnPetIfNecessary(petId);

    /// <inheritdoc cref="CalledPets.ShowPetSelection"/>
    public void ShowPetSelection() => _pets.ShowPetSelection();

    /// <inheritdoc cref="CalledPets.TeleportSelectedPet"/>
    public IEnumerator<Step> TeleportSelectedPet(string petId, bool snap, bool pan, float distance, bool air) =>
        _pets.TeleportSelectedPet(petId, snap, pan, distance, air);

    protected override void OnCreated()
    {
        base.OnCreated();
        Kept.World = this;
    }

    protected override void LateUpdate()
    {
        if (!Initialized || IsExiting)
            return;
        _districts.StreamDistricts();
        _light.UpdateLighting();
        _camera.StepCamera();
    }

    protected override void OnDisabled()
    {
        // When the game closes, the managers have gone first, and all scenes follow.
        if (Managers.GetManager<SoundManager>() is { IsRunning: true })
            _districts.UnloadDistricts();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (Kept.World == this)
            Kept.World = null;
    }

    /// <summary>The camera goes by what is under the finger, in <see cref="WorldCamera.StepCamera"/>.</summary>
    protected override void MoveCamera(Vector2 dragDelta) { }

    /// <summary>The camera keeps to the edges of its district by itself, and the scenery goes on beyond them.</summary>
    protected override void KeepWithinEdges() { }

    protected override void IntroCamera(Action? endAction)
    {
        if (CameraMovementDisabled)
            endAction?.Invoke();
        else
            SlideCameraToTarget(CameraLocation, endAction);
    }

    /// <summary>Two fingers may bring the camera nearer or farther, but it does not stay there.</summary>
    protected internal override (Vector3 Left, Vector3 Right) FindStandpoints(Vector3 place)
    {
        var (sides, height) = (BoundAround(place).GetXBounds(place.Y), place.Y + HeightAboveStation);
        return (new(sides.X, height, District.ViewDepth), new(sides.Y, height, District.ViewDepth));
    }

    private IEnumerator<Step> PostLoadingRoutine()
    {
        DirectionalLight2.Enabled = !Managers.SaveManager.DeviceSave.IsLowEndDevice;
        // A newly hatched pet is the latest one, and has an entrance of its own.
        if (!IsTutorialRunning && Managers.SaveManager.DeviceSave.RecentPets is [var latest, ..]
            && !(S_NewPet && latest == S_TargetPetId))
            yield return Step.Through(
                TeleportSelectedPet(latest, snap: true, pan: false, CalledPets.PickedPetDistance, air: false));

        Run(_pets.GreetTargetPet());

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

        Managers.SoundManager.MuteAllSpatialSFX(_dialogs.IsQuiet);
        QuickNav?.Initialize();
        Run(_light.CheckForLowPerformanceRoutine());
    }

    /// <summary>
    /// A pet that comes home for the first time, and what the child was sent here for, are seen before all else that wants to be.
    /// </summary>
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
        pet.PutAt(NewPetSpawnPoint.Position);
        (NewPet, pet.Node.IsSwitchedOn) = (pet, false);
        using (HoldCamera())
        {
            yield return Step.Through(_camera.PanRoutine(NewPetView, 1, restartZoomHold: true, remember: true));
            Managers.SoundManager.PlaySound("World_NewFriend");
            yield return Step.Seconds(3.5f);
        }

        (S_NewPet, S_TargetPetId) = (false, "");
    }

    /// <summary>A piece is listed again each time that it is saved, and stands there only once.</summary>
    private void PlacePixelArt()
    {
        foreach (var id in Managers.SaveManager.WorldSave.PixelArtSaves.Take(PixelArtMaxCount).Distinct())
            InstantiatePixelArt(Managers.ArtOrganizer.GetCreatedPixelPage(id));
    }

    private static bool IsFreeForPixelArt(Vector3 place)
    {
        var save = Managers.SaveManager.WorldSave;
        return !save.PixelArtSaves.Exists(
            id => save.HasVectorEntryForId(id) && Vector3.Distance(save.GetWorldVectorForId(id), place) < PixelArtRoom);
    }

    private static void GoToGlowBrowser(string canvasId, string page) =>
        Managers.LocationManager.GoTo("GlowBrowser", hasArrived =>
    {
        if (!hasArrived || Managers.LocationManager.CurrentLocation is not ICanvasLibrary library)
            return;

        if (page.Length > 0)
            library.DefaultPage = page;
        (library.CanvasId, library.FromWorld) = (canvasId, true);
    });

    /// <summary>After a minute on the main street, points to the clouds or the cave if the child has never been there.</summary>
    private IEnumerator<Step> PromptToExplore()
    {
        bool IsOnMainStreet() => LoadedScenes.Contains(District.MainStreet.Scene);

        for (var left = SecondsUntilExplorePrompt; left > 0 && IsOnMainStreet(); left--)
            yield return Step.Seconds(1);
        yield return Step.Until(() => Attention.IsFree && MayShowTheWay || !IsOnMainStreet());
        if (!IsOnMainStreet() || IsTutorialRunning)
            yield break;

        var visited = Managers.SaveManager.DeviceSave.VisitedWorlds;
        if (!visited.Contains(District.Clouds.Scene))
            ExplorePrompt?.ShowPrompt(upper: true);
        else if (!visited.Contains(District.Cave.Scene))
            ExplorePrompt?.ShowPrompt(upper: false);
    }

    /// <summary>What is remembered from one visit to the next.</summary>
    private sealed class Steering
    {
        public WorldEnvironment? World { get; set; }
        public PetActivityType ReturnActivity { get; set; }
        public string ReturnActivityId { get; set; } = "";
        public string? ReturnActivitySubId { get; set; }
        public string FocusPointId { get; set; } = "";
        public Vector3 CameraLocation { get; set; }

        /// <summary>The child was led there, to do or to see something.</summary>
        public bool IsSent { get; set; }
    }
}
