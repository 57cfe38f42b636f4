namespace Pelmora.Engagement.Videos;

/// <summary>Shows a film to whoever wonders what something is about.</summary>
public sealed class VideoPreview : Component
{
    [NamesDialog] private const string FilmDialog = "SingleVideoDialog";

    public string Url { get; set; } = "";

    /// <summary>The packaged copy of the film.</summary>
    public string StreamingAssetsFallback { get; set; } = "";

    /// <summary>The packaged film that is shown when the other does not come.</summary>
    public string FallbackVideo { get; set; } = "Crayons.film";

    public void SetUrls(string url, string streamingAssetsFallback) =>
        (Url, StreamingAssetsFallback) = (url, streamingAssetsFallback);

    public string GetVideoURL() => VideoFolders.Find(VideoFolders.Packaged, StreamingAssetsFallback) ?? Url;

    public void OnPress()
    {
        if (Attention.IsTaken)
            return;
        Managers.DialogManager.ShowAsync<SingleVideoDialog>(FilmDialog, "Dialog", dialog =>
        {
            dialog.VideoId = StreamingAssetsFallback;
            dialog.VideoURL = GetVideoURL();
            dialog.FallbackURL = VideoFolders.Find(VideoFolders.Packaged, FallbackVideo) ?? "";
        });
    }
}
