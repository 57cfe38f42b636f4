namespace Pelmora.Activities.Lab.ColorBots;

/// <summary>How hard one round of a visit is.</summary>
public sealed class ColorBotsRound
{
    /// <summary>The robots to be served.</summary>
    public int ObjectiveCount { get; set; } = 6;

    // Without either, robots come one by one. Three win over two.
    public bool TwoRobotsAtATime { get; set; }
    public bool ThreeRobotsAtATime { get; set; }

    /// <summary>The shortest and the longest patience of a robot, in seconds.</summary>
    public Vector2 RobotWaitTime { get; set; } = new(10, 12);

    /// <summary>
    /// In percent: how often a new bucket holds what a robot wants whose patience has shrunk to the share below.
    /// </summary>
    public int MatchRobotRequestChance { get; set; } = 50;
    public float MatchRobotRequestMaxProgress { get; set; } = 0.4f;

    /// <summary>In percent: how often a robot asks for something that is there.</summary>
    public int MatchBucketsChance { get; set; } = 100;

    /// <summary>In percent; the others hold plain paint.</summary>
    public int BucketsWithPatternChance { get; set; } = 50;
}
