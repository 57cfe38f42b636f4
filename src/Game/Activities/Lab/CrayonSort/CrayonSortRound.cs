namespace Pelmora.Activities.Lab.CrayonSort;

/// <summary>How a round of the crayon sorting differs from the first.</summary>
public sealed class CrayonSortRound
{
    public bool SecondBox { get; set; }
    public bool ThirdBox { get; set; }

    /// <summary>Wants a second or third box: those that finish the last two boxes stay away.</summary>
    public bool SecondBelt { get; set; }
    public bool IncreaseSpeed { get; set; }

    /// <summary>Both belts turn round, and stay so.</summary>
    public bool SwitchDirections { get; set; }

    /// <summary>In percent: whether a new crayon has the colour of a box.</summary>
    public int CrayonColorFromBoxChance { get; set; } = 30;
}
