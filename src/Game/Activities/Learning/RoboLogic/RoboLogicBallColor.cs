namespace Pelmora.Activities.Learning.RoboLogic;

/// <summary>The paints in the cannon.</summary>
public enum RoboLogicBallColor
{
    Blue,
    Green,
    Purple,
    Red,
    Yellow,
}

/// <summary>The colour of the splat that such a ball leaves.</summary>
public sealed class RoboLogicBallColorSetting
{
    public RoboLogicBallColor BallColor { get; set; }
    public Color Color { get; set; }
}
