namespace Pelmora.Engagement;

/// <summary>When there is news.</summary>
public sealed class NewsScheduleData : DataFile;
