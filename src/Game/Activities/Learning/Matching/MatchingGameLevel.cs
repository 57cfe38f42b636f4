namespace Pelmora.Activities.Learning.Matching;

public enum GameType
{
    None,

    /// <summary>Alone, with as few flips as possible.</summary>
    Classic,

    /// <summary>Two children take turns.</summary>
    Versus,

    /// <summary>Against the computer.</summary>
    Practice,
}

public enum MatchingType
{
    None,

    /// <summary>A pair is the same picture twice.</summary>
    Exact,

    /// <summary>A pair is two pictures that belong together.</summary>
    Content,
}

/// <summary>How many cards lie on the blanket, and what makes a pair of them.</summary>
public sealed class MatchingGameLevel
{
    /// <summary>Set when a mode is chosen: two modes share a table.</summary>
    public GameType GameType { get; set; }

    /// <summary>Columns and rows, which must make an even number of cards.</summary>
    public Vector2 GridSize { get; set; }
    public MatchingType MatchingType { get; set; } = MatchingType.Exact;
    public int NumberOfBombs { get; set; }

    public int Columns => (int)GridSize.X;
    public int Rows => (int)GridSize.Y;
    public int CardCount => Columns * Rows;

    /// <summary>Such as "4x3"; the best result is stored under it.</summary>
    public string GridKey => FormattableString.Invariant($"{Columns}x{Rows}");
}
