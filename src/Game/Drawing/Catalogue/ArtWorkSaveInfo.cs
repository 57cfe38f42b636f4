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
public record ArtWorkSaveInfo(string PageId, long LastUpdated, Picture? Thumb, ArtType Type)
{
    public virtual Picture? Thumb { get; } = Thumb;
}

/// <summary>A drawing that is saved. A childhood has thousands, so its picture is only read for whoever looks at it.</summary>
public sealed record ArtWorkFileInfo(string PageId, long LastUpdated, string ThumbPath, ArtType Type)
    : ArtWorkSaveInfo(PageId, LastUpdated, null, Type)
{
    public override Picture? Thumb => App.Current.Get<ArtWorkFiles>().Picture(ThumbPath);
}

/// <summary>A figure from the lab among the drawings.</summary>
public sealed record ArtWorkMoldSaveInfo(
    string PageId, long LastUpdated, Picture? Thumb, ArtType Type, MoldMakerCastData MoldData)
    : ArtWorkSaveInfo(PageId, LastUpdated, Thumb, Type);
