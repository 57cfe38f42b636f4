namespace Pelmora.Drawing.Catalogue;

/// <summary>What a child can have made.</summary>
public enum ArtType
{
    ColoringArt,
    FreeDrawArt,
    PetPhoto,
    PetSelfie,
    MoldArt,
    NewArtButton,
    FreeDrawGlowArt,
    GlowArt,
    PixelArt,
    ARCapture,
    CraftableDrawing,
    SpellAndSpray,
}

/// <summary>One thing that the child has made, as lists show it.</summary>
/// <param name="LastUpdated">in UTC ticks</param>
public record ArtWorkSaveInfo(string PageId, long LastUpdated, Picture? Thumb, ArtType Type);

/// <summary>A figure from the lab among the drawings.</summary>
public sealed record ArtWorkMoldSaveInfo(string PageId, long LastUpdated, Picture? Thumb, ArtType Type, MoldMakerCastData MoldData)
    : ArtWorkSaveInfo(PageId, LastUpdated, Thumb, Type);
