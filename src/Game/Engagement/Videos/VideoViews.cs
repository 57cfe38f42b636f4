namespace Pelmora.Engagement.Videos;

/// <summary>Tells the makers which films are watched.</summary>
internal static class VideoViews
{
    private const int LongestName = 40;

    /// <param name="countedBy">the id that the views of the film are counted by</param>
    public static void Report(string id, string name, string countedBy)
    {
        if (name.Length == 0)
            name = "Video has no name";
        Managers.AnalyticsManager.LogEvent(AnalyticsStrings.VIDEO_VIEW, new()
        {
            ["id"] = id,
            ["name"] = name[..Math.Min(name.Length, LongestName)],
            ["item_views"] = SaveUtil.Lifetime.VideoViewCount(countedBy),
            ["total_views"] = SaveUtil.Lifetime.TotalVideoViewCount(),
        });
    }
}
