namespace Pelmora.Content.DataFiles;

/// <summary>The films of the theatre.</summary>
public sealed class VideosData : DataFile
{
    /// <summary>Where films come from that are not on this computer.</summary>
    public string VideoUrl = "";
    public List<string> FeaturedVideos = [];
    public List<VideoData> Videos = [];
}

public sealed class VideoData : BaseData
{
    public string Name = "";
    public string Thumb = "";
    public string Video = "";

    /// <summary>Its shelf: HowItsMade, DrawIt, Artists, Special, Space or ChangeIt.</summary>
    public string Type = "";
}
