namespace Pelmora.Content.DataFiles;

/// <summary>When there is news.</summary>
public sealed class NewsScheduleData : DataFile
{
    /// <summary>
    /// The reference of each is the id of its news. The billboard in the street asks for an item of the same id as the news that
    /// it shows, so each has one of that id; others repeat it later.
    /// </summary>
    [NamesEntry<NewsInformationData>(nameof(NewsInformationData.News), In = nameof(ScheduleData.Reference))]
    public List<ScheduleData> Schedule = [];
}
