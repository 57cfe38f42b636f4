namespace Pelmora.Activities.Arcade.RainbowRush.Track;

/// <summary>Gives each section its colour: a cycle of colours, and another cycle for each difficulty.</summary>
public sealed class RainbowRushSlideColorSelector
{
    private int _difficulty;

    public required IReadOnlyList<ColorSet> Colors { get; set; }
    public required IReadOnlyList<ColorSet> WinterColors { get; set; }

    /// <param name="colorNumber">the place in the cycle that was taken</param>
    public Color GetColor(int difficulty, int position, RainbowRushTheme theme, out int colorNumber)
    {
        var sets = theme == RainbowRushTheme.Winter ? WinterColors : Colors;
        // A new run begins anew at once; within a run the colours only change at a joint of the cycle.
        if (difficulty < _difficulty || difficulty > _difficulty && position % sets.Count == 3)
            (_difficulty, position) = (difficulty, 0);
        colorNumber = position;
        var colors = sets[_difficulty % sets.Count].Colors;
        return colors[position % colors.Count];
    }

    public sealed class ColorSet
    {
        public required IReadOnlyList<Color> Colors { get; set; }
    }
}
