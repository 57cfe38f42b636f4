namespace Pelmora.Activities.Learning.RoboLogic;

/// <summary>What is said when a ball misses on one board: each line once, and at most one for a splat.</summary>
public sealed class RoboLogicSplatHints(bool requiresSpring)
{
    private bool _promptBallSplat;
    private bool _promptHalfway;
    private bool _promptSpring;

    /// <summary>None when all that fits has been said.</summary>
    /// <param name="isOnEmptySlot">an arrow is missing where the ball came down; else one has led it astray</param>
    public SoundId Next(bool isOnEmptySlot, int filledSlots, int slots)
    {
        if (Once(ref _promptBallSplat))
            return isOnEmptySlot ? "RoboLogic_Oops" : "RoboLogic_WrongWay";
        if (filledSlots >= MathF.Round(slots / 2f) && Once(ref _promptHalfway))
            return "RoboLogic_Almost";
        if (requiresSpring && Once(ref _promptSpring))
            return "RoboLogic_UseSpring";
        return default;
    }

    private static bool Once(ref bool wasSaid)
    {
        var isNew = !wasSaid;
        wasSaid = true;
        return isNew;
    }
}
