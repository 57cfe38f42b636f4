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
    public RoomColor RoomColor { get; set; } = new();
}

/// <summary>The colours of a section's room.</summary>
public sealed record RoomColor
{
    /// <summary>Runs along the room. The curtain between two locations wears it too.</summary>
    public Gradient Grad { get; set; } = Gradient.White;

    // What the light and the dark squares of wall, curve and floor choose from.
    public IReadOnlyList<Color> UpperLight { get; set; } = [];
    public IReadOnlyList<Color> UpperDark { get; set; } = [];
    public IReadOnlyList<Color> MidLight { get; set; } = [];
    public IReadOnlyList<Color> MidDark { get; set; } = [];
    public IReadOnlyList<Color> LowLight { get; set; } = [];
    public IReadOnlyList<Color> LowDark { get; set; } = [];
}
