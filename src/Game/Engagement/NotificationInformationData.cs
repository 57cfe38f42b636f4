namespace Pelmora.Engagement;

/// <summary>What reminders say.</summary>
public sealed class NotificationInformationData : DataFile;
