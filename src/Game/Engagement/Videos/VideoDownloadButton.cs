namespace Pelmora.Engagement.Videos;

public enum DownloadButtonState
{
    None,
    ReadyToDownload,
    Downloading,
    Downloaded,
}

/// <summary>Keeps a film on this computer, shows how far that is, and takes the film away again.</summary>
public sealed class VideoDownloadButton : Component
{
    public required Image FillImage { get; set; }
    public Color ReadyToDownloadColor { get; set; } = Color.White;
    public Color DownloadedColor { get; set; } = Color.White;

    /// <summary>Offers to take the film away.</summary>
    public required Node TrashButton { get; set; }

    public DownloadButtonState ButtonState { get; private set; }

    /// <param name="fill">from 0 to 1, while the film comes</param>
    public void SetButtonState(DownloadButtonState state, float fill = 0)
    {
        ButtonState = state;
        TrashButton.IsSwitchedOn = state == DownloadButtonState.Downloaded;
        FillImage.FillAmount = state switch
        {
            DownloadButtonState.None => 0,
            DownloadButtonState.Downloading => fill,
            _ => 1,
        };
        if (state != DownloadButtonState.None)
            FillImage.Color = state == DownloadButtonState.Downloaded ? DownloadedColor : ReadyToDownloadColor;
    }
}
