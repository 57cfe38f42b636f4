namespace Pelmora.Content.DataFiles;

/// <summary>When the game reminds of itself.</summary>
public sealed class NotificationScheduleData : DataFile;
