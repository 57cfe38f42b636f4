using Type = Pelmora.Navigation.Launching.ActivityLauncherType;

namespace Pelmora.Navigation.Launching;

/// <summary>
/// Takes the child to an activity, with a pet where one is needed, and notes where in the world it is to come back.
/// </summary>
public sealed class ActivityLauncher : ManagerBase
{
    [NamesLocation] private const string Hatchery = "Hatchery";
    [NamesDialog] private const string Picker = "PetSelectionDialog";
    [NamesText] private const string CameraWarning = "ar-warning";
    [NamesText] private const string MissingActivity = "activity-missing";

    private static readonly Vector3 Neighborhood = new(0, -2000, 0);

    private bool _hasSeenARWarning;

    public ActivityLocationMap ActivityMap { get; } = new();

    private static LocationManager Locations => Managers.LocationManager;

    public bool DoesActivityNeedPet(Type activity) => activity is Type.PetFeed or Type.PetDressUp or Type.PetDance or Type.PetWash
        or Type.Travel or Type.PetSelfie or Type.CreateAPage or Type.PetDash or Type.SimonDance or Type.RainbowRush;

    /// <summary>A launch that does not have to ask for a pet is on its way when this returns.</summary>
    public void LaunchActivity(ActivityLaunchInfo info) => Run(Prepare(info));

    /// <summary>Homes are chosen on the map of the pets.</summary>
    private static string SceneOf(string location) => location == "ChooseHome" ? "PetsMap" : location;

    /// <summary>
    /// News and links may name a location that the game does not have. The child is told so, and stays where it is.
    /// </summary>
    private static bool CheckExists(string location)
    {
        if (Assets.Current.Has<SceneContent>(SceneOf(location)))
            return true;
        Log.Message($"[ActivityLauncher] There is no location {location}.");
        GenericMessage_Ctrl.Show("Sorry!", Managers.LocalizationManager.GetText(MissingActivity), canvas: "ForegroundDialog");
        Managers.SoundManager.PlaySound("General_ActivityMissing");
        return false;
    }

    /// <summary>The pet that was chosen here last, unless the child has given it up since.</summary>
    private static string StoredPetId()
    {
        var id = Locations.GetCurrentLocationStateSave().Get(DestinationKey.PetId);
        return Managers.PetBuilder.IsPet(id) ? id : "";
    }

    private IEnumerator<Step> Prepare(ActivityLaunchInfo info)
    {
        if (info.Activity != Type.None)
            info.Location = ActivityMap.GetLocation(info.Activity);
        else
            info.Activity = ActivityMap.GetActivityType(info.Location);
        LocationCheck(info);

        var goesOn = info.Location.Length == 0 || CheckExists(info.Location);
        if (goesOn && DoesActivityNeedPet(info.Activity))
            yield return Step.Through(SetupPet(info, givenUp: () => goesOn = false));
        if (goesOn)
            Launch(info);
        else
            info.Finish(false);
    }

    /// <summary>Companions wear no clothes, so a child who has no other pet hatches one first.</summary>
    private static void LocationCheck(ActivityLaunchInfo info)
    {
        if (info.Activity == Type.PetDressUp && !Managers.PetBuilder.HasNonCompanionPet)
            (info.Activity, info.Location) = (Type.Hatchery, Hatchery);
    }

    private IEnumerator<Step> SetupPet(ActivityLaunchInfo info, Action givenUp)
    {
        var id = info.CharacterId.Length > 0 ? info.CharacterId : StoredPetId();
        if (id.Length == 0)
        {
            var isChosen = false;
            Managers.DialogManager.ShowAsync<PetSelectionDialog>(Picker, "ForegroundDialog",
                picker => picker.SetActivity(() => isChosen = true, ActivityMap.GetPetActivity(info.Activity)));
            yield return Step.Until(() => isChosen || !Managers.DialogManager.IsActiveUI(Picker));
            if (!isChosen)
            {
                givenUp();
                yield break;
            }

            id = StoredPetId();
        }

        if (id.Length == 0)
            id = Managers.PetBuilder.GetRandomUserPet()?.Id ?? "";
        Locations.SetDestinationData(DestinationKey.PetId, id);
        Habitat_Environment.S_TargetPetId = id;
    }

    private void Launch(ActivityLaunchInfo info)
    {
        SetupLocation(info);
        info.LocationChangeCallback += success =>
        {
            // Quests count this as an activity that was begun.
            if (success)
                Signal.Send(SignalType.ActivityLaunched, info.Location, info.IsWorldLaunch);
            else
                WorldEnvironment.ForgetStation();
        };
        if (info.Location.Length == 0 || info.Location == Hatchery && SaveUtil.Rewards.Eggs < 1)
        {
            info.Finish(false);
            return;
        }

        Dispatch(info);
        if (info.Source.Length > 0)
            Managers.AnalyticsManager.LogEvent("activity_launch",
                new() { ["activity_id"] = info.Location, ["source"] = info.Source }, AnalyticsFlags.ALL);
    }

    private void SetupLocation(ActivityLaunchInfo info)
    {
        var activity = ActivityMap.GetPetActivity(info.Activity);
        if (WorldEnvironment.S_World_Environment?.QuickNav?.SectionOf(activity) is { } section and not GameSection.NONE)
            Managers.Game.SetGameSection(section);
        Locations.SetDestinationData(DestinationKey.ReturnLocation, Locations.CurrentLocationName);
        WorldEnvironment.S_ReturnActivity = activity;
        WorldEnvironment.S_ReturnActivityID = info.Activity.ToString();
        var hasSelector = info.DestinationData.TryGetValue(DestinationKey.SelectorData, out var selector);
        if (hasSelector)
            WorldEnvironment.S_ReturnActivitySubID = selector;
        // A sign has just said what it wants. What an earlier one did would become a bed in the garden, whose plant nobody finds
        // again.
        else if (!info.IsWorldLaunch)
            Locations.SetDestinationData(DestinationKey.SelectorData, "");
        foreach (var (key, value) in info.DestinationData)
            key.Write(Locations.GetCurrentLocationStateSave(), value);

        switch (info.Activity)
        {
            case Type.Travel:
                Locations.SetDestinationData(DestinationKey.ChooseHome, true);
                break;
            case Type.ColorLabVideos:
                Locations.SetDestinationData(DestinationKey.VideoTags, "Lab");
                break;
            case Type.HowToDrawVideos:
                Locations.SetDestinationData(DestinationKey.VideoTags, "HowToDraw");
                break;
            case Type.VideoPlayer when hasSelector:
                Locations.SetDestinationData(DestinationKey.VideoTags, selector ?? "");
                break;
        }
    }

    private void Dispatch(ActivityLaunchInfo info)
    {
        switch (info.Activity)
        {
            case Type.Coloring or Type.GlowColoring:
                PageLaunches.Color(info);
                break;
            case Type.FreeDrawColoring or Type.FreeDrawGlowColoring:
                PageLaunches.DrawFreely(info);
                break;
            case Type.PixelColoring:
                PageLaunches.ColorPixels(info);
                break;
            case Type.Tracing:
                Run(PageLaunches.Trace(info));
                break;
            case Type.GardeningAR when !_hasSeenARWarning:
                var place = Locations.CurrentLocationName;
                GenericMessage_Ctrl.Show("!", Managers.LocalizationManager.GetText(CameraWarning),
                    canvas: "ForegroundDialog", closeAction: () =>
                    {
                        _hasSeenARWarning = true;
                        // A reminder, or the end of the time to play, may have led the child away meanwhile.
                        if (Locations.IsReady && Locations.CurrentLocationName == place)
                            Dispatch(info);
                        else
                            info.Finish(false);
                    });
                break;
            default:
                if (info.Activity == Type.World
                    && info.DestinationData.GetValueOrDefault(DestinationKey.SelectorData) == "WorldNeighborhood")
                    WorldEnvironment.CameraLocation = Neighborhood;
                Locations.GoTo(SceneOf(info.Location), info.Finish);
                break;
        }
    }
}
