namespace Pelmora.Content.DataFiles;

/// <summary>The kinds of drawing tools. Data files and drawings hold the numbers.</summary>
public enum ToolType
{
    None,
    Crayon,
    Pencil,
    Marker,
    Brush,
    Bucket,
    Sticker,
    Stamp,
    Pattern,
    Wand,
    Eraser,
    Pen,
    GlitterDot,
    GlowMarker,
    GlobetonesToolSet,
    PixelCrayon,
    PixelBucket,
    PaintBucket,
    HeartonesToolSet,
    PaintFillBucket,
    GlowPaintFillBucket,
    PatternFillBucket,
    PizzaSauce,
}
