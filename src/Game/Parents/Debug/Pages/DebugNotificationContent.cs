/*
 * Rebuilds the list of pending notifications and asks for the permission at each Activate, so both
 * are fresh whenever the page is opened. The permission comes back through a callback, which sets
 * the status text and allows the button only when it is granted. Each row is filled once by
 * NotificationItem_Module and does not follow later changes.
 */
using System.Globalization;
using Pelmora.Engine.Texts;

namespace Pelmora.Parents.Debug.Pages;

/// <summary>Lists the notifications that are still to come, and says whether they may be shown.</summary>
public sealed class DebugNotificationContent : DebugContent_Controller
{
    private const float RowHeight = 60;

    public required Node UpcomingContainer { get; set; }
    public required Text PermissionStatusText { get; set; }

    /// <summary>Nothing is bound to it: these tools send no notifications.</summary>
    public required Button ScheduleNotificationInTenSecondsButton { get; set; }

    public override void Activate()
    {
        base.Activate();
        // The old rows go first, as Activate can run many times and places its rows from index 0.
        DestroyAllModules();
        SetHeight(UpcomingContainer, 0);
        LoadPendingNotifications();
        UpdateUIBasedOnPermissionStatus();
    }

    /// <summary>
    /// The prefix stands before the result of the whole switch. Only the states "not asked" and
    /// "denied" tell whether a prompt may be shown; an unknown state leaves just the prefix.
    /// </summary>
    public void SetPermissionStatusText(PermissionState state) => PermissionStatusText.Content = "Permission: " + state switch
    {
        PermissionState.NOT_ASKED => "Not yet asked" + Eligibility(),
        PermissionState.GRANTED => "Granted",
        PermissionState.DENIED => "Denied" + Eligibility(),
        PermissionState.PROVISIONAL => "Provisional",
        PermissionState.EPHEMERAL => "Ephemeral",
        _ => "",
    };

    /// <summary>
    /// The reasons are filled by the same call that decides, and are used only when the answer is
    /// no.
    /// </summary>
    private static string Eligibility() => Managers.NotificationManager.EligibleToShowPermissionPrompt(out var reasons)
        ? ". Currently eligible for next prompt."
        : $". Cannot show prompt because: {reasons}.";

    private void LoadPendingNotifications()
    {
        // Soonest first; notifications without a delivery time sort before all others.
        var pending = Managers.NotificationManager.PendingNotifications.Select(entry => entry.Notification)
            .OrderBy(notification => notification.DeliveryTime);
        foreach (var (index, notification) in pending.Index())
            AddRow<NotificationItem_Module>("NotificationItemModule", UpcomingContainer, index, RowHeight).SetUp(notification);
    }

    private void UpdateUIBasedOnPermissionStatus() => Managers.PermissionsManager.CheckForLocalNotificationPermission(state =>
    {
        SetPermissionStatusText(state);
        ScheduleNotificationInTenSecondsButton.IsInteractable = state == PermissionState.GRANTED;
    });
}

/// <summary>A notification in the list.</summary>
public sealed class NotificationItem_Module : DialogModule
{
    public required Text Id { get; set; }
    public required Text Title { get; set; }
    public required Text Date { get; set; }

    public void SetUp(IGameNotification notification)
    {
        // Missing data is shown in red. Data that can be read gives its id in black, or an empty
        // text when it holds no such entry. The colour is set along with the text in both cases.
        if (string.IsNullOrEmpty(notification.Data))
            (Id.Content, Id.Color) = ("(no information id)", new(1, 0, 0));
        else if (NotificationPayload.Read(notification.Data) is { } payload)
            (Id.Content, Id.Color) = (payload.GetValueOrDefault(NotificationPayload.InformationId) ?? "", Color.Black);
        Title.Content = notification.Title ?? "";
        // A notification without a delivery time reads "none".
        Date.Content = notification.DeliveryTime?.ToString(CultureInfo.CurrentCulture) ?? "none";
    }

    public void HandleTapButton() => Managers.DialogManager.Hide("DebugDialog");
}
