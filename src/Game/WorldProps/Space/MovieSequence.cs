namespace Pelmora.WorldProps.Space;

/// <summary>A short silent film: cells of one sheet, counted in rows from its upper left.</summary>
public sealed class MovieSequence : Component
{
    public required Texture Texture { get; set; }
    public int FrameCountHorizontal { get; set; } = 1;
    public int FrameCountVertical { get; set; } = 1;

    /// <summary>How often it plays for one touch.</summary>
    public int Loops { get; set; } = 1;

    /// <summary>Each is a cell and its seconds; 0 seconds is a twelfth of one.</summary>
    public required IReadOnlyList<Vector2> Frames { get; set; }
}
