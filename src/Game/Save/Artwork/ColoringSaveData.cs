namespace Pelmora.Save.Artwork;

/// <summary>A drawing as it lies on the disk: all that was done to the page, in order.</summary>
public sealed class ColoringSaveData : DataFile
{
    public List<StrokeData> Strokes = [];
    public List<StickerInstance> Stickers = [];
    public ColoringLinesData LinesData = new();
    public List<EffectSaveData> Effects = [];
}
