namespace Pelmora.Activities.Arcade.Jigsaw;

/// <summary>How hard one puzzle of a visit is.</summary>
public sealed class PuzzleRound
{
    /// <summary>In pieces, both ends included.</summary>
    public int MinPuzzleSize { get; set; } = 6;
    public int MaxPuzzleSize { get; set; } = 6;

    /// <summary>Whether the picture shows faintly on the board.</summary>
    public bool ShowArtwork { get; set; }
}
