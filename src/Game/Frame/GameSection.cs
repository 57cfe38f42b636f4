namespace Pelmora.Frame;

/// <summary>The parts of the game, each with its colour.</summary>
public enum GameSection
{
    NONE,
    COLORING,
    PETS,
    LAB,
    ARCADE,
    LEARNING,
}

public sealed record GameSectionInfo
{
    public GameSection Section { get; set; }

    /// <summary>The curtain between two locations wears it.</summary>
    public Gradient RoomColor { get; set; } = new([]);
}
