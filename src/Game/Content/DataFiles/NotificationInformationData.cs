namespace Pelmora.Content.DataFiles;

/// <summary>What reminders say.</summary>
public sealed class NotificationInformationData : DataFile;
