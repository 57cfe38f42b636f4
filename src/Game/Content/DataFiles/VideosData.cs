namespace Pelmora.Content.DataFiles;

/// <summary>The films of the theatre.</summary>
public sealed class VideosData : DataFile
{
    /// <summary>Where films come from that are not on this computer.</summary>
    public string VideoUrl = "";
    [NamesEntry(nameof(Videos))] public List<string> FeaturedVideos = [];
    public List<VideoData> Videos = [];
}

public sealed class VideoData : BaseData
{
    public string Name = "";
    [NamesAsset<Texture>] public string Thumb = "";
    public string Video = "";

    /// <summary>Its shelf: HowItsMade, DrawIt, Artists, Special, Space or ChangeIt.</summary>
    public string Type = "";
}
