using Pelmora.Engine.Files;

namespace Pelmora.Engagement.Videos;

public sealed partial class Videos_Ctrl
{
    // Hosts may not tell how large a film is, and the child shall see that something goes on.
    private const float MostEstimated = 0.91f;
    private const float EstimateAfterTenSeconds = 0.75f;

    // A film comes in a moment, and the second of two quick taps was never meant to take it away again.
    private const float FirmSeconds = 1;

    private readonly Dictionary<string, WebDownload> _downloadingVideos = [];
    private bool _hasInternet;
    private double _mayTakeAwayAt;

    private string PlayerAddress => IsVideoUrlValid() ? _location!.VidPlayer.Address : "";

    public bool IsVideoUrlValid() => _location is { VidPlayer.Address.Length: > 0 };

    /// <summary>Keeps the film on this computer, or takes it away.</summary>
    public void OnDownloadButtonPressed()
    {
        var name = GetFileNameFromURL(PlayerAddress);
        if (name.Length == 0 || _downloadingVideos.ContainsKey(name) || Clock.Seconds < _mayTakeAwayAt)
            return;
        if (VideoFolders.Find(VideoFolders.Downloaded, name) != null)
            DeleteDownloadedVideo();
        else if (VideoFolders.IsOnWeb(VideosURL + name))
            Run(DownloadVideoRoutine(VideosURL + name));
    }

    public void DeleteDownloadedVideo()
    {
        if (VideoFolders.Find(VideoFolders.Downloaded, GetFileNameFromURL(PlayerAddress)) is not { } path)
            return;
        File.Delete(path);
        DownloadButton.SetButtonState(DownloadButtonState.ReadyToDownload);
    }

    /// <summary>The name that a film is kept under; empty when its address has no plain file name.</summary>
    public string GetFileNameFromURL(string address)
    {
        var name = VideosURL.Length > 0 ? address.Replace(VideosURL, "") : address;
        if (name.Contains(App.Current.Settings.ContentFolder) || name.Contains(App.Current.Settings.DataFolder))
            name = Path.GetFileName(address);
        return VideoFolders.PathOf(VideoFolders.Downloaded, name) == null ? "" : name;
    }

    protected override void OnDestroyed()
    {
        foreach (var download in _downloadingVideos.Values)
            download.Dispose();
    }

    private IEnumerator<Step> DownloadVideoRoutine(string address)
    {
        var name = GetFileNameFromURL(address);
        var path = Path.Combine(VideoFolders.Downloaded, name);
        var download = _downloadingVideos[name] = WebFiles.Current.Download(new(address), path);
        for (var elapsed = 1f; !download.IsDone; elapsed += Clock.DeltaSeconds)
        {
            var estimate = Math.Min(EstimateAfterTenSeconds * MathF.Log10(elapsed), MostEstimated);
            Show(DownloadButtonState.Downloading, Math.Max(estimate, download.Progress));
            yield return Step.NextFrame;
        }

        _downloadingVideos.Remove(name);
        if (download.Problem is { } problem)
        {
            Log.Warning(problem);
        }
        else
        {
            Log.Message($"Video download success {path}");
            _mayTakeAwayAt = Clock.Seconds + FirmSeconds;
        }

        Show(download.Problem == null ? DownloadButtonState.Downloaded : DownloadButtonState.ReadyToDownload);
        download.Dispose();

        void Show(DownloadButtonState state, float fill = 0)
        {
            if (GetFileNameFromURL(PlayerAddress) == name)
                DownloadButton.SetButtonState(state, fill);
        }
    }
}
