namespace Pelmora.Activities.Lab.ColorPop;

/// <summary>How the balls come in a round, and into how many containers they go.</summary>
public sealed class ColorPopRound
{
    /// <summary>False leaves the right one away.</summary>
    public bool BothContainers { get; set; }

    /// <summary>In percent, as is the next.</summary>
    public int BallColorFromContainerChance { get; set; } = 25;
    public int BallSpawnMultipleChance { get; set; } = 25;
    public Vector2 BallSpawnMultipleAmount { get; set; } = new(2, 4);
    public Vector2 BallSpawnMultipleDelayTime { get; set; } = new(0, 0.3f);
    public Vector2 BallSpawnInterval { get; set; } = new(0.8f, 1.2f);
}
