using Pelmora.Engine.Platform;

namespace Pelmora.Engagement.Links;

/// <summary>What the second name of a link stands for.</summary>
public enum LinkType
{
    /// <summary>News of that name, or else a dialog.</summary>
    Dialog,
    Quest,
    Event,
}

/// <summary>
/// Takes the child to what a link from outside names, such as "pelmora://open?World-FTUE-Quest": a location, and what to show
/// there. Anybody can write a link, so it leads only where children may go by themselves.
/// </summary>
public sealed class DeepLinkManager : ManagerBase
{
    private const float DisplayDelaySeconds = 0.2f;

    /// <summary>These have no sign in the world.</summary>
    [NamesLocation] private static readonly string[] Maps =
        [
            "ActivityMap", "ColoringMap", "LabMap", "ArcadeMap", "LearningMap", "PetsMap", "HabitatBeach", "HabitatJungle",
            "HabitatCave",
        ];

    /// <summary>Others are for grown-ups, or need somebody who sets them up.</summary>
    [NamesDialog] private static readonly string[] Dialogs = [Elevator_Ctrl.DialogName];

    private bool _initialized;
    private string _deeplinkURL = "";
    private string _next = "";
    private FrameTask? _following;

    /// <summary>From the change of location until what the link shows has been shown.</summary>
    public bool OpeningDeepLink { get; private set; }

    public override IEnumerator<Step> RunInitialization()
    {
        yield return Step.NextFrame;
        InitState = InitState.Initialized;
    }

    public override IEnumerator<Step> RunSetup()
    {
        // The managers are set up again for new content, and the child is not taken away a second time.
        if (!_initialized)
        {
            _deeplinkURL = Lifecycle.Current.LaunchLink;
            // One that was opened since then is what the child wants now.
            if (_next.Length == 0)
                OpenDeeplink();
            yield return Step.NextFrame;
        }

        _initialized = true;
        InitState = InitState.Complete;
    }

    /// <summary>Follows the link that has started the game, if it is one of the game's own.</summary>
    public void OpenDeeplink()
    {
        if (IsValidDeepLink(_deeplinkURL))
            OnRecieveDeepLink(_deeplinkURL);
    }

    public bool IsValidDeepLink(string link)
    {
        var now = Managers.TimeManager.LocalNow;
        return link.Length > 0
            && Managers.BackendManager.GetRemoteData<DeepLinkData>()?.ValidDeepLinks.Find(valid => valid.URL == link) is { } found
            && now > found.StartDate.Time && now < found.EndDate.Time;
    }

    /// <summary>
    /// Follows a link as soon as the one before has been followed. Of several that come meanwhile only the last one counts.
    /// </summary>
    public void OnRecieveDeepLink(string url)
    {
        (_deeplinkURL, _next) = ("", url);
        if (_following is not { Running: true })
            _following = Run(FollowLinks());
    }

    public IEnumerator<Step> LoadDisplay(string displayName, LinkType type)
    {
        switch (type)
        {
            case LinkType.Event:
                Managers.EventManager.DisplayEventDialog(displayName);
                break;
            case LinkType.Quest:
                Managers.QuestManager.DisplayQuestDialog(displayName);
                break;
            case LinkType.Dialog:
                yield return Step.Through(Managers.NewsManager.ContainsNews(displayName)
                    ? LoadNews(displayName)
                    : LoadDialog(displayName));
                break;
        }
    }

    public IEnumerator<Step> LoadNews(string id)
    {
        if (!Managers.NewsManager.ContainsNews(id))
            yield break;
        yield return Step.Seconds(DisplayDelaySeconds);
        yield return Step.Through(Managers.NewsManager.ForceShowNews(id));
    }

    public IEnumerator<Step> LoadDialog(string name)
    {
        if (!Dialogs.Contains(name) || Managers.DialogManager.GetDialog(name) != null)
            yield break;
        yield return Step.Seconds(DisplayDelaySeconds);
        yield return Step.After(Managers.DialogManager.ShowAsync(name, "Dialog"));
    }

    /// <summary>Links are heard from the start on, also when the game is not yet ready to follow them.</summary>
    protected override void OnCreated() => Listen(Lifecycle.Current.LinkOpened, OnRecieveDeepLink);

    private static bool IsOpenToLinks(string location)
    {
        // A drawing table shares the sign of its library, which gives it a page.
        var signs = Managers.ActivityLauncher.ActivityMap;
        var hasSign = signs.GetLocation(signs.GetActivityType(signs.GetPetActivity(location))) == location;
        return NamesLocationAttribute.Exists(location) && (hasSign || Maps.Contains(location)) && location switch
        {
            "Hatchery" => SaveUtil.Rewards.Eggs > 0,
            // The companions wear no clothes.
            "PetDressUp" => Managers.PetBuilder.HasNonCompanionPet,
            _ => true,
        };
    }

    private IEnumerator<Step> FollowLinks()
    {
        while (_next.Length > 0)
        {
            // The title screen brings up the rest of the game, and must not be left before.
            yield return Step.Until(() => Managers.LocationManager is { IsReady: true, CurrentLocation.OnlyWaits: false });
            (var url, _next) = (_next, "");
            yield return Step.Through(Follow(url));
        }
    }

    private IEnumerator<Step> Follow(string url)
    {
        var names = url.Split('?') is [_, var query, ..] ? query.Split('-') : [""];
        var location = names[0];
        if (location == "ActivityMap")
            location = TutorialManager.ForcedTutorialComplete ? "World" : "";
        if (location.Length == 0)
            yield break;
        if (!IsOpenToLinks(location))
        {
            Log.Message("[DeepLink] A link leads to no place for children, and is not followed.");
            yield break;
        }

        var locations = Managers.LocationManager;
        // A child without a pet is on its way to the first egg.
        if (locations.CurrentLocationName is LocationManager.TitleLocation or "Hatchery"
            && !Managers.PetBuilder.HasNonCompanionPet)
            yield break;
        if (locations.CurrentLocationName != location)
        {
            bool? mayLeave = null;
            var here = locations.CurrentLocation;
            locations.AskToLeave(answer => mayLeave = answer);
            yield return Step.Until(() => mayLeave != null || locations.CurrentLocation != here);
            if (mayLeave != true)
                yield break;
        }

        // What is up already would lie over the new place, or over what the link shows.
        var display = names.ElementAtOrDefault(1) ?? "";
        foreach (var open in Dialogs.Append(NewsAlertHandler.NewsDialog))
        {
            if (open != display || locations.CurrentLocationName != location)
                Managers.DialogManager.Remove(open);
        }

        if (locations.CurrentLocationName != location)
        {
            OpeningDeepLink = true;
            locations.ForgetWishes();
            var hasEnded = false;
            locations.GoTo(location, _ => hasEnded = true);
            yield return Step.Until(() => hasEnded && locations.IsReady);
        }

        // The change may have failed, or a touch may have led elsewhere.
        _ = Enum.TryParse(names.ElementAtOrDefault(2), out LinkType type);
        // An event fills the screen, and the child would not see what comes up behind it. A question is answered first.
        yield return Step.Until(() => !IsWanted()
            || !Managers.SoundManager.IsAsking && !(type == LinkType.Dialog && Managers.EventManager.HasDialogOpen));
        if (IsWanted())
            yield return Step.Through(LoadDisplay(display, type));
        OpeningDeepLink = false;

        bool IsWanted() => locations.CurrentLocationName == location && _next.Length == 0;
    }
}
