/*
 * Follows a tapped notification to the place that its payload names. A tap is looked for when all
 * managers are ready, when the game comes to the front and when a tap arrives while it is there;
 * each way ends in TryHandleActionedNotification, which remembers the id so that the same one is
 * not followed twice in a row. HandleActionedNotification then reads the payload, reports it,
 * holds back the news and asks to leave the current location. Entering an activity lets the news
 * through again, and arriving at a map offers the permission question and renews the schedule.
 */
namespace Pelmora.Engagement.Notifications;

// Where a tap on a notification leads.
public sealed partial class NotificationManager
{
    /// <summary>
    /// Held in memory only, and null until a notification with an id has been followed.
    /// </summary>
    private int? _lastActionedNotificationId;
    private bool _allManagersAreFullyInitialized;

    /// <summary>A notification has brought the child here; news wait until it has been in an activity.</summary>
    public bool SuppressNewsDueToNotification { get; private set; }

    /// <summary>
    /// The flag has to be set first, or the call would turn back at once. This picks up a tap that
    /// came before the other managers were ready.
    /// </summary>
    public override void OnFullyInitialized()
    {
        _allManagersAreFullyInitialized = true;
        TryHandleActionedNotification();
    }

    /// <summary>Follows the notification that was tapped last, once.</summary>
    public void TryHandleActionedNotification()
    {
        // Initialize already comes through here by way of OnForegrounding, when the managers
        // needed for navigation may not be ready. The tap is not marked as handled, so
        // OnFullyInitialized can still follow it.
        if (!_allManagersAreFullyInitialized)
        {
            Log.Message(
                $"{LogName} All managers are not fully initialized, so not attempting to handle actioned notification (if one exists).");
        }
        else if (GetLastNotification() is not { } notification)
        {
            Log.Message($"{LogName} No actioned notification exists to handle.");
        }
        else if (_lastActionedNotificationId != null && _lastActionedNotificationId == notification.Id)
        {
            Tell("Already actioned notification. Not actioning again.", notification);
        }
        else
        {
            // Remembered before it is followed, because the platform may give the same
            // notification again at the next return to the front.
            _lastActionedNotificationId = notification.Id;
            HandleActionedNotification(notification, dismiss: true);
        }
    }

    /// <summary>
    /// Makes no check for repeats; that is left to TryHandleActionedNotification. Without a
    /// readable payload it may still dismiss the notification, but neither reports it nor holds
    /// back the news.
    /// </summary>
    public void HandleActionedNotification(IGameNotification? notification, bool dismiss)
    {
        if (dismiss && notification?.Id is { } id)
            DismissNotification(id);
        if (NotificationPayload.Read(notification?.Data) is not { } payload)
        {
            Tell(string.IsNullOrEmpty(notification?.Data)
                ? "Notification has no data. Not handling."
                : "Failed to deserialize notification's data. Not handling.", notification);
            return;
        }

        // True as soon as the key is there, even with a null value, which is why destination still
        // needs its fallback below.
        var hasDestination = payload.TryGetValue(NotificationPayload.DestinationLocation, out var destination);
        var hasFocusPoint = payload.TryGetValue(NotificationPayload.WorldFocusPoint, out var focusPoint);
        if (payload.TryGetValue(NotificationPayload.InformationId, out var informationId))
        {
            Managers.AnalyticsManager.LogEvent("local_notification",
                new() { [NotificationPayload.InformationId] = informationId
                    ?? "", [NotificationPayload.DestinationLocation] = destination ?? "" });
        }

        // Set for any readable payload, even if it names no place or the child then stays where it
        // is.
        SuppressNewsDueToNotification = true;
        // A focus point wins over a destination when the payload has both; an empty one falls
        // through to the destination.
        if (!string.IsNullOrEmpty(focusPoint))
        {
            Tell($"Navigating to focus point of {focusPoint}.", notification);
            // The focus point is set inside the callback, so that the world's state stays
            // untouched if the child does not leave.
            LeadAway(() =>
            {
                // The world would rather begin at the sign by which the child has left it.
                WorldEnvironment.S_WorldFocusPointID = focusPoint;
                WorldEnvironment.ForgetStation();
                Managers.LocationManager.GoTo("World");
            });
        }
        else if (hasDestination)
        {
            Tell($"Navigating to destination of {destination}.", notification);
            LeadAway(() => GoToDestination(destination ?? ""));
        }
        else
        {
            Tell("Not performing any action for notification.", notification,
                $" destinationLocationExists: {hasDestination}. destinationLocation: {destination}."
                + $" worldFocusPointExists: {hasFocusPoint}. worldFocusPoint: {focusPoint}."
                + $" data: {string.Concat(payload.Select(pair => $"\n{pair.Key}: {pair.Value}"))}");
        }
    }

    /// <summary>Does nothing: the tools of grown-ups tap no notifications.</summary>
    public void DEBUG_SimulateNotificationTap(IGameNotification notification) { }

    private static void Tell(string what, IGameNotification? notification, string more = "") =>
        Log.Message($"{LogName} {what} Notification ID: {notification?.Id}. Notification title: {notification?.Title}.{more}");

    /// <summary>
    /// If leaving is refused, the action is dropped. The notification already counts as followed,
    /// so the next look at it does not ask again.
    /// </summary>
    private static void LeadAway(Action go) => Managers.LocationManager.AskToLeave(mayLeave =>
    {
        if (mayLeave)
            go();
    });

    private static void GoToDestination(string destination)
    {
        var locations = Managers.LocationManager;
        locations.ForgetWishes();
        // Has to happen before GoTo, since the save written to is that of the current location.
        if (destination == "Crafting")
            locations.GetCurrentLocationStateSave().Set(DestinationKey.SelectorData, "Spaceship");
        // A reminder waits for months, and may name a place that this version of the game does not have.
        var isOpen = NamesLocationAttribute.Exists(destination) && (destination != "Hatchery" || SaveUtil.Rewards.Eggs > 0);
        // With 0 eggs "Hatchery" leads to the world, with 1 or more to the hatchery; a name that
        // does not exist leads to the world as well.
        locations.GoTo(isOpen ? destination : "World");
    }

    /// <summary>On a desktop a notification can be tapped while the game is in front already.</summary>
    private void OnTapped()
    {
        // Behind other windows nothing is done here, because OnForegrounding looks for the tap
        // once the game comes to the front.
        if (_inForeground)
            TryHandleActionedNotification();
    }

    private void OnLocationChange(string from, string destination)
    {
        // Maps of type None or World do not count as an activity, so passing through them keeps
        // the news waiting.
        if (Managers.ActivityLauncher.ActivityMap.GetActivityType(destination)
            is not (ActivityLauncherType.None or ActivityLauncherType.World))
            SuppressNewsDueToNotification = false;
        if (destination is not ("ActivityMap" or "LabMap" or "ColoringMap" or "World"))
            return;
        // The offer waits for a frame and for the location, so the schedule below is renewed
        // before any question, whether or not permission has been given.
        Run(OfferNotifications());
        HandleNotificationSchedule();
    }
}
