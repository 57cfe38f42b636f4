namespace Pelmora.Coloring.Library;

/// <summary>All of the child's pictures that can hang on a canvas in daylight.</summary>
public sealed class WorldCanvasDrawOptions_Ctrl : FreeDrawOptions_Ctrl
{
    protected override ArtWorkSaveInfo[] GetArt() =>
        [.. Managers.ArtOrganizer.GetArtWorkInfo().Where(art => art.Type is not (ArtType.GlowArt or ArtType.FreeDrawGlowArt))];
}
