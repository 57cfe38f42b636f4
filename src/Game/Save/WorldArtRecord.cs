namespace Pelmora.Save;

/// <summary>Which of the child's pictures hangs on which canvas in the world. It is saved by force, with the document.</summary>
public sealed class WorldArtRecord : BaseRecord
{
    // Side by side: the picture at a place hangs on the canvas at the same place.
    public List<string> CanvasIds = [];
    public List<string> ArtIds = [];

    public void AddArt(string canvasId, string artId)
    {
        if (!CanvasIds.Contains(canvasId))
            CanvasIds.Add(canvasId);
        // In an old file the lists may differ in length.
        while (ArtIds.Count < CanvasIds.Count)
            ArtIds.Add("");
        ArtIds[CanvasIds.IndexOf(canvasId)] = artId;
        MarkDirty();
    }

    /// <summary>Empty when nothing hangs there.</summary>
    public string GetArt(string canvasId) =>
        CanvasIds.IndexOf(canvasId) is var place and >= 0 && place < ArtIds.Count ? ArtIds[place] : "";
}
