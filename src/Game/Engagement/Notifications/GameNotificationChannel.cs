/*
 * Describes a notification channel as an immutable value and registers it with the
 * NotificationCenter. The numbers of both enums are handed over by a cast, Popup as 4 and Secret
 * as -1, so changing one changes what the center gets.
 */
using Pelmora.Engine.Notifications;

namespace Pelmora.Engagement.Notifications;

/// <summary>The numbers are the importance of a channel.</summary>
public enum NotificationStyle
{
    None = 0,
    NoSound = 2,
    Default = 3,
    Popup = 4,
}

/// <summary>What a locked screen shows.</summary>
public enum PrivacyMode
{
    Secret = -1,
    Private = 0,
    Public = 1,
}

/// <summary>A kind of notifications, and how they make themselves felt.</summary>
public readonly record struct GameNotificationChannel(
    string Id, string Name, string Description, NotificationStyle Style = NotificationStyle.Popup,
    bool ShowsBadge = true, bool ShowLights = false,
    bool Vibrates = true, bool HighPriority = false, PrivacyMode Privacy = PrivacyMode.Public,
    IReadOnlyList<int>? VibrationPattern = null)
{
    /// <summary>
    /// Copied, so that a caller who changes the list later does not change the channel.
    /// </summary>
    public IReadOnlyList<int>? VibrationPattern { get; } = VibrationPattern?.ToArray();

    /// <summary>
    /// HighPriority decides only on passing do-not-disturb; the importance comes from Style alone.
    /// Without a pattern, null is handed on.
    /// </summary>
    public void Register() => NotificationCenter.Current.RegisterChannel(new(Id, Name, Description, (int)Style)
    {
        CanBypassDoNotDisturb = HighPriority,
        CanShowBadge = ShowsBadge,
        HasLights = ShowLights,
        Vibrates = Vibrates,
        VibrationPattern = VibrationPattern?.Select(length => (long)length).ToArray(),
        LockScreenVisibility = (int)Privacy,
    });
}
