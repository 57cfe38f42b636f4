namespace Pelmora.World.Maps;

/// <summary>A frame in a map that shows one of the child's pictures.</summary>
public sealed class EnvArtwork : Component
{
    public float Scale { get; set; } = 0.33f;
    public Sprite? Artwork { get; set; }

    public void DisplayArtwork(Picture image)
    {
        Artwork?.Picture = image;
        Artwork?.Node.LocalScale = new(Scale);
    }
}
