namespace Pelmora.Engagement.Videos;

/// <summary>A row of films. It scrolls to the sides; a drag that begins upwards or downwards moves the whole list.</summary>
public sealed class VideoSection : Component
{
    /// <summary>Its films stand in here.</summary>
    public required Node ContentParent { get; set; }
    public required ScrollView ScrollRect { get; set; }
}
