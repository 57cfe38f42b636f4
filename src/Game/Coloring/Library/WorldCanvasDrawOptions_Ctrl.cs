namespace Pelmora.Coloring.Library;

/// <summary>All of the child's pictures that can hang on a canvas in daylight.</summary>
public sealed class WorldCanvasDrawOptions_Ctrl : FreeDrawOptions_Ctrl
{
    /// <summary>The latest first, as in every list of drawings.</summary>
    protected override ArtWorkSaveInfo[] GetArt() =>
    [
        .. Managers.ArtOrganizer.GetWorksToShow().AsEnumerable().Reverse()
            .Where(art => art.Type is not (ArtType.GlowArt or ArtType.FreeDrawGlowArt)),
    ];
}
