namespace Pelmora.Engagement;

/// <summary>When the game reminds of itself.</summary>
public sealed class NotificationScheduleData : DataFile;
