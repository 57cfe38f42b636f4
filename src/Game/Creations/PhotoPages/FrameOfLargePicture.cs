namespace Pelmora.Creations.PhotoPages;

/// <summary>Holds the buttons around a picture in hand together while it is too large for its ring.</summary>
public sealed class FrameOfLargePicture : Component
{
    public required Image Ring { get; set; }
    public required Image Frame { get; set; }

    protected override void LateUpdate() => Frame.Enabled = !Ring.Enabled;
}
