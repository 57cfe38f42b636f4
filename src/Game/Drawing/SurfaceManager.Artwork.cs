namespace Pelmora.Drawing;

// The drawing that the canvas holds, and its file.
public sealed partial class SurfaceManager
{
    private string _coloringSavePageId = "";
    private bool _needsDeserialization;

    public void SetColoringLines(ColoringPage page) => Lines?.SetColoringPage(new()
    {
        ColoringLinesAsset = page.Asset,
        IsVector = page.Vector,
        ColoringRegionsAsset = page.RegionsAsset,
        RegionsIsVector = page.Vector,
        LinesType = page.OriginType,
    });

    /// <param name="needsDeserialization">there is a drawing of this id already, to go on with</param>
    public void SetColoringSavePageId(string coloringSaveId, bool needsDeserialization) =>
        (_coloringSavePageId, _needsDeserialization) = (coloringSaveId, needsDeserialization);

    /// <summary>Saves the drawing and tells whether it is safe. What was not read whole is not written over.</summary>
    public void Serialize(Action<bool>? finished = null, bool doSaveAsPNG = false)
    {
        if (_coloringSavePageId.Length == 0)
        {
            Log.Error("SurfaceManager.Serialize - ColoringSaveId is not set!  Not Saving!");
            finished?.Invoke(false);
            return;
        }

        if (_needsDeserialization)
        {
            Log.Warning($"{_coloringSavePageId} was not loaded whole, so its file stays as it was.");
            finished?.Invoke(false);
            return;
        }

        Stickers?.DeselectSticker();
        _hasNews = false;
        var id = _coloringSavePageId;
        ColoringSerialization.Serialize(this, id, (success, file, thumbnail) =>
        {
            if (success)
                Managers.ArtOrganizer.AddToArtWorkSaveHistory(id, file, thumbnail);
            finished?.Invoke(success);
        }, doSaveAsPNG);
    }

    /// <summary>Shows the drawing that was saved, when there should be one, and tells whether all is as it should be.</summary>
    public void Deserialize(Action<bool>? finished = null)
    {
        if (!_needsDeserialization || _coloringSavePageId.Length == 0)
        {
            finished?.Invoke(!_needsDeserialization);
            return;
        }

        ColoringSerialization.Deserialize(this, _coloringSavePageId, success =>
        {
            // A file that is still there but gave no drawing may yet be good.
            _needsDeserialization = !success && ColoringSerialization.FindColoringSaveFile(_coloringSavePageId) != null;
            finished?.Invoke(success);
        });
    }

    public void CaptureThumbnail(string path, bool asPng)
    {
        if (CaptureCamera == null)
            return;
        if (asPng)
            ColoringSerialization.CapturePNGThumbnail(CaptureCamera, 1600, 1200, path);
        else
            ColoringSerialization.CaptureThumbnail(CaptureCamera, path);
    }

    /// <summary>Throws a drawing away.</summary>
    public static void DeleteColoringSave(string coloringSaveId)
    {
        ColoringSerialization.DeleteColoringSaveFiles(coloringSaveId);
        Managers.ArtOrganizer.RemoveFromArtWorkSaveHistory(coloringSaveId, ColoringType.Coloring, false);
    }
}
