namespace Pelmora.Activities.Lab.ColorBots;

/// <summary>What a robot asks for, and what is in a bucket.</summary>
/// <param name="ColorIndex">the colour's place among all colours of the game</param>
/// <param name="PatternIndex">its place among the patterns; the last one is plain paint</param>
public sealed record ColorBotsColorPattern(Color Color, int ColorIndex, int PatternIndex)
{
    public bool Equals(ColorBotsColorPattern? other) =>
        other != null && ColorIndex == other.ColorIndex && PatternIndex == other.PatternIndex;
    public override int GetHashCode() => HashCode.Combine(ColorIndex, PatternIndex);
}
