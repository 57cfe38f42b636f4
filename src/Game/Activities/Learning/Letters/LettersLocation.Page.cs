namespace Pelmora.Activities.Learning.Letters;

// The sprayed word becomes a page of the child's own, when whoever has sent it here waits for one.
public sealed partial class LettersLocation
{
    /// <summary>The only layer that the camera of the page sees.</summary>
    public string CaptureLayer { get; set; } = "EggCapture";
    public required Camera CaptureCamera { get; set; }

    private void CaptureOutput()
    {
        if (LocationStateInfo.Get(DestinationKey.MiscSaveTo) is not { Length: > 0 } key || !SurfaceMgr.IsReady)
            return;
        CaptureCamera.Node.LocalPosition = CaptureCamera.Node.LocalPosition with { Y = -EditLettersGrpPos.Y };
        SetLettersLayer(CaptureLayer);
        // The key may come from a link, and the id becomes the name of a file.
        var id = "spell_" + string.Concat(key.Select(letter => char.IsLetterOrDigit(letter) || letter is '-' ? letter : '_'));
        SavePage(id);
        KeepIdForOthers(id);
        SetLettersLayer("Default");
    }

    private void SavePage(string id)
    {
        var imagePath = ColoringSerialization.GetUserCreatedPagePath(id, ColoringType.SpellAndSpray);
        var thumbnailPath = ColoringSerialization.GetUserCreatedPageThumbnailPath(id, ColoringType.SpellAndSpray);
        var (width, height) = DrawSurface.CalculateRenderTextureSize(highRes: true);
        ColoringSerialization.TryToWrite(imagePath, () => ImageCapturer.CaptureJPG(CaptureCamera, width, height, imagePath, quality: 100));
        ColoringSerialization.TryToWrite(thumbnailPath, () => ColoringSerialization.CaptureThumbnail(CaptureCamera, thumbnailPath));
        Managers.ArtOrganizer.SaveUserColoringPage(id, ArtOrganizer.SprayedTag, imagePath, thumbnailPath, ColoringType.SpellAndSpray);
        Managers.ArtOrganizer.AddToArtWorkSaveHistory(id, imagePath, thumbnailPath);
    }

    private void SetLettersLayer(string name)
    {
        foreach (var layers in _drawLetters.Select(letter => letter.DrawLayers).OfType<LettersDrawLayers>())
            layers.EdgeDrawMesh.Node.Layer = layers.InsideDrawMesh.Node.Layer = Layers.Number(name);
        // A sum without its signs would be three numbers.
        foreach (var sign in _drawLetters.Where(letter => !letter.DoColor))
            sign.Card.Node.Layer = Layers.Number(name);
    }
}
