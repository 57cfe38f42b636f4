using Pelmora.Engine.Texts;

namespace Pelmora.Engagement.Videos;

public delegate void OnClickedDelegate(VideosThumb thumb);

/// <summary>One film in the list of the theatre.</summary>
public sealed class VideosThumb : Component
{
    public required Text TitleText { get; set; }
    public required TextureImage Thumbnail { get; set; }
    public required Image Frame { get; set; }

    /// <summary>Shown while a film can be chosen.</summary>
    public required Node PlayButton { get; set; }

    public VideoData VidData { get; set; } = new();

    public event OnClickedDelegate? OnClickedEvent;

    public void OnClicked() => OnClickedEvent?.Invoke(this);
}
