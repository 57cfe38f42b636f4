namespace Pelmora.Content.DataFiles;

/// <summary>The ways of drawing. Data files hold the numbers.</summary>
public enum ColoringType
{
    FreeDraw,
    Coloring,
    Tracing,

    /// <summary>A page that the child has made from a photo.</summary>
    CYOP,
    GlowColoring,
    FreeDrawGlow,
    Pixel,
    SpellAndSpray,
}
