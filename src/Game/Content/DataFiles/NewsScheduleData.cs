namespace Pelmora.Content.DataFiles;

/// <summary>When there is news.</summary>
public sealed class NewsScheduleData : DataFile;
