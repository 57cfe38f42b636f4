namespace Pelmora.Creations.Gallery;

/// <summary>A piece of the museum's wall with its frames, or the place where the casts stand.</summary>
public sealed class GallerySegment : Component
{
    /// <summary>In the order in which they are filled.</summary>
    public IReadOnlyList<GalleryArt> MyWallArt { get; set; } = [];

    /// <summary>The plinths, in the same way.</summary>
    public IReadOnlyList<GalleryArt> MyMoldArt { get; set; } = [];

    public GalleryLocation Location { get; private set; } = null!;
    public int WallArtCount => MyWallArt.Count;
    public int MoldArtCount => MyMoldArt.Count;

    /// <summary>Shows what comes next from a place of the child's works on. All frames of a wall are of one style.</summary>
    public void InitializeSegment(GalleryLocation location, int readPosition, bool castsOnly)
    {
        Location = location;
        var styles = castsOnly ? 0 : MyWallArt.Select(art => art.FrameOptions).DefaultIfEmpty().Max();
        var style = styles > 0 ? Chance.Range(0, styles) : 0;
        var places = castsOnly ? MyMoldArt : MyWallArt;
        for (var i = 0; i < places.Count; i++)
            places[i].SetData(this, readPosition + i, style);
    }

    public void ShowPictures()
    {
        foreach (var art in MyWallArt)
            art.ShowPicture();
    }

    public void ViewArtWork(string id, ArtType type) => Location.ViewArtWork(id, type);
}
