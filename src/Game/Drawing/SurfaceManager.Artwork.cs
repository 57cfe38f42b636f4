using Pelmora.Engine.Files;

namespace Pelmora.Drawing;

// The drawing that the canvas holds, and its file.
public sealed partial class SurfaceManager
{
    private Color? _usualPaper;

    /// <summary>Stays with the drawing. None for the paper that this canvas has usually.</summary>
    public Color? PaperColor
    {
        get;
        set
        {
            field = value;
            if (Coloring.ColoringSurfaceImage is not { } paper)
                return;
            var usual = _usualPaper ??= paper.Color;
            paper.Color = value ?? usual;
        }
    }

    protected override bool IsAtWork => Coloring.StrokeStarted || Effects is { StrokeStarted: true }
        || Stickers is { SurfaceState: not (StickerSurface.State.Rest or StickerSurface.State.Active) };

    public void SetColoringLines(ColoringPage page) => Lines?.SetColoringPage(new()
    {
        ColoringLinesAsset = page.Asset,
        IsVector = page.Vector,
        ColoringRegionsAsset = page.RegionsAsset,
        RegionsIsVector = page.Vector,
        LinesType = page.OriginType,
    });

    protected override void Write(string id, Action<bool> finished, bool asPng)
    {
        PaperColors.Remember(id, PaperColor);
        Stickers?.DeselectSticker();
        ColoringSerialization.Serialize(this, id, (success, file, thumbnail) =>
        {
            if (SafeFile.Exists(file))
                Managers.ArtOrganizer.AddToArtWorkSaveHistory(id, file, thumbnail);
            finished(success);
        }, asPng);
    }

    protected override Task<bool> WriteMeanwhile(string id)
    {
        PaperColors.Remember(id, PaperColor);
        // The handles of a sticker in hand are no part of the picture.
        Stickers?.ShowControls(false);
        var writing = ColoringSerialization.SerializeMeanwhile(this, id);
        Stickers?.ShowControls(true);
        return writing;
    }

    /// <summary>Shows the drawing that was saved, when there should be one, and tells whether all is as it should be.</summary>
    public void Deserialize(Action<bool>? finished = null)
    {
        if (!NeedsDeserialization || ColoringSavePageId.Length == 0)
        {
            finished?.Invoke(!NeedsDeserialization);
            return;
        }

        PaperColor = PaperColors.Find(ColoringSavePageId);
        ColoringSerialization.Deserialize(this, ColoringSavePageId, success =>
        {
            // A file that is still there but gave no drawing may yet be good.
            NeedsDeserialization = !success && ColoringSerialization.FindColoringSaveFile(ColoringSavePageId) != null;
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
