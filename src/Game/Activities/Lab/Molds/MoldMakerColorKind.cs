namespace Pelmora.Activities.Lab.Molds;

public enum MoldMakerColorKind
{
    NONE,
    RED,
    YELLOW,
    BLUE,
    WHITE,
    BLACK,
}

/// <summary>What a kind looks like, or what several make together.</summary>
public sealed class MoldMakerTankColorMatrix
{
    public IReadOnlyList<MoldMakerColorKind> ColorKinds { get; set; } = [];
    public Color Color { get; set; } = Color.White;
}
