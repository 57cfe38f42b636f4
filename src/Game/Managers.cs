using Pelmora.Backend;
using Pelmora.Drawing;
using Pelmora.Drawing.Photos;
using Pelmora.Engagement;
using Pelmora.Guidance;
using Pelmora.Pets;
using Pelmora.Progression;
using Pelmora.Save;

namespace Pelmora;

/// <summary>
/// The way to every manager. Each is none when the game runs without it, so callers say what then. Whoever adds a manager
/// adds its property here.
/// </summary>
public static class Managers
{
    public static AccountManager? AccountManager => GetManager<AccountManager>();
    public static AnalyticsManager? AnalyticsManager => GetManager<AnalyticsManager>();
    public static AssetManager? AssetManager => GetManager<AssetManager>();
    public static AssetBundleHelperManager? AssetBundleHelperManager => GetManager<AssetBundleHelperManager>();
    public static FirebaseBackendManager? BackendManager => GetManager<FirebaseBackendManager>();
    public static ArtOrganizer? ArtOrganizer => GetManager<ArtOrganizer>();
    public static DataHub? DataHub => GetManager<DataHub>();
    public static DialogManager? DialogManager => GetManager<DialogManager>();
    public static Game? Game => GetManager<Game>();
    public static InputManager? InputManager => GetManager<InputManager>();
    public static Inventory? Inventory => GetManager<Inventory>();
    public static KillSwitchManager? KillSwitchManager => GetManager<KillSwitchManager>();
    public static LocalizationManager? LocalizationManager => GetManager<LocalizationManager>();
    public static LocationManager? LocationManager => GetManager<LocationManager>();
    public static MediaOrganizer? MediaOrganizer => GetManager<MediaOrganizer>();
    public static MusicManager? MusicManager => GetManager<MusicManager>();
    public static NewsManager? NewsManager => GetManager<NewsManager>();
    public static OnboardingManager? OnboardingManager => GetManager<OnboardingManager>();
    public static PermissionsManager? PermissionsManager => GetManager<PermissionsManager>();
    public static PetBuilder? PetBuilder => GetManager<PetBuilder>();
    public static RemoteManager? RemoteManager => GetManager<RemoteManager>();
    public static RewardManager? RewardManager => GetManager<RewardManager>();
    public static SaveManager? SaveManager => GetManager<SaveManager>();
    public static SoundManager? SoundManager => GetManager<SoundManager>();
    public static ThemeManager? ThemeManager => GetManager<ThemeManager>();
    public static TimeManager? TimeManager => GetManager<TimeManager>();
    public static TutorialManager? TutorialManager => GetManager<TutorialManager>();
    public static UnlocksManager? UnlocksManager => GetManager<UnlocksManager>();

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
    public static void RestartApp()
    {
        if (AssetBundleHelperManager is { } bundles)
            bundles.ShutDown(LeaveLocation);
        else
            LeaveLocation();
    }

    private static void LeaveLocation()
    {
        LocationManager?.SetDestinationData("Restart", true);
        if (LocationManager is { CurrentLocation: not null } locations)
            locations.UnloadCurrentScene(_ => CloseAll());
        else
            CloseAll();
    }

    private static void CloseAll()
    {
        RewardManager?.ShutDown();
        Game?.ShutDown();
        SoundManager?.StopAllSounds();
        MusicManager?.StopMusic(0);
        OnboardingManager?.Stop();
        DialogManager?.ShutDown(() => LocationManager?.GoTo(Game?.DefaultStartLocation ?? "TitleSplash"));
    }
}
