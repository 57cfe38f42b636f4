/*
 * Hands the texture of the day's pixel page to each listed figure; without a page, thumbnail or
 * texture the figures stay untouched.
 */
namespace Pelmora.Progression.Events.LockerRocker;

/// <summary>A pixel artwork, built from blocks.</summary>
public sealed class UserPixelContent : UserContent
{
    public IReadOnlyList<PixelArt> PixelArtObjects { get; set; } = [];

    public void Setup()
    {
        if (Managers.ArtOrganizer.GetCreatedPixelPage(MadeId)?.Thumb?.Texture is not { } piece)
            return;
        foreach (var figure in PixelArtObjects)
            figure.Show(piece);
    }
}
