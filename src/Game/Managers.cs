namespace Pelmora;

/// <summary>
/// The way to every manager. Those that the core scene always holds are never none; of the others, callers say what happens
/// without them. Whoever adds a manager adds its property here.
/// </summary>
public static class Managers
{
    public static AccountManager AccountManager => Core<AccountManager>();
    public static ActivityLauncher ActivityLauncher => Core<ActivityLauncher>();
    public static AnalyticsManager AnalyticsManager => Core<AnalyticsManager>();
    public static GardenAr.ARManager ARManager => Core<GardenAr.ARManager>();
    public static ArtOrganizer ArtOrganizer => Core<ArtOrganizer>();
    public static AssetBundleHelperManager AssetBundleHelperManager => Core<AssetBundleHelperManager>();
    public static AssetManager AssetManager => Core<AssetManager>();
    public static FirebaseBackendManager BackendManager => Core<FirebaseBackendManager>();
    public static Activities.Lab.Crafting.CraftingManager CraftingManager => Core<Activities.Lab.Crafting.CraftingManager>();
    public static DataHub DataHub => Core<DataHub>();
    public static DialogManager DialogManager => Core<DialogManager>();
    public static EventManager EventManager => Core<EventManager>();
    public static Game Game => Core<Game>();
    public static InputManager InputManager => Core<InputManager>();
    public static Inventory Inventory => Core<Inventory>();
    public static KillSwitchManager KillSwitchManager => Core<KillSwitchManager>();
    public static LocalizationManager LocalizationManager => Core<LocalizationManager>();
    public static LocationManager LocationManager => Core<LocationManager>();
    public static MediaOrganizer MediaOrganizer => Core<MediaOrganizer>();
    public static MusicManager MusicManager => Core<MusicManager>();
    public static NewsManager NewsManager => Core<NewsManager>();
    public static NotificationManager NotificationManager => Core<NotificationManager>();
    public static OnboardingManager OnboardingManager => Core<OnboardingManager>();
    public static PermissionsManager PermissionsManager => Core<PermissionsManager>();
    public static PetBuilder PetBuilder => Core<PetBuilder>();
    public static GardenAr.Garden.GardeningPlantBuilder PlantBuilder => Core<GardenAr.Garden.GardeningPlantBuilder>();
    public static PixelBuilder PixelBuilder => Core<PixelBuilder>();
    public static QuestManager QuestManager => Core<QuestManager>();
    public static RemoteManager RemoteManager => Core<RemoteManager>();
    public static RewardManager RewardManager => Core<RewardManager>();
    public static SaveManager SaveManager => Core<SaveManager>();
    public static SoundManager SoundManager => Core<SoundManager>();
    public static ThemeManager ThemeManager => Core<ThemeManager>();
    public static TimeManager TimeManager => Core<TimeManager>();
    public static TutorialManager TutorialManager => Core<TutorialManager>();
    public static UnlocksManager UnlocksManager => Core<UnlocksManager>();

    /// <summary>The game begins at a location, without the title screen; for people who work on that location.</summary>
    public static bool EditorStart
    {
        get => App.Current.Get<ManagerTable>().EditorStart;
        set => App.Current.Get<ManagerTable>().EditorStart = value;
    }

    /// <inheritdoc cref="ManagerDirector.GetManager{T}"/>
    public static T? GetManager<T>() where T : ManagerBase => ManagerDirector.GetManager<T>();

    /// <summary>
    /// Tears down what is on the screen and begins again at the start location. The managers stay up.
    /// </summary>
    public static void RestartApp() => AssetBundleHelperManager.ShutDown(LeaveLocation);

    private static T Core<T>() where T : ManagerBase =>
        GetManager<T>() ?? (T)App.Current.Get<MissingManagers>().Supply(typeof(T));

    private static void LeaveLocation()
    {
        LocationManager.SetDestinationData(DestinationKey.Restart, true);
        if (LocationManager.CurrentLocation != null)
            LocationManager.UnloadCurrentScene(_ => CloseAll());
        else
            CloseAll();
    }

    private static void CloseAll()
    {
        RewardManager.ShutDown();
        Game.ShutDown();
        SoundManager.StopAllSounds();
        MusicManager.StopMusic(0);
        OnboardingManager.Stop();
        DialogManager.ShutDown(RestartInternal);
    }

    private static void RestartInternal() => LocationManager.GoTo(Game.DefaultStartLocation);
}

/// <summary>
/// What happens when a manager of the core scene is asked for and is not there. Only tests and the check of the content do
/// without that scene.
/// </summary>
public sealed class MissingManagers
{
    public Func<Type, ManagerBase> Supply { get; set; } =
    type => throw new InvalidOperationException($"The core scene holds no {type.Name}.");
}
