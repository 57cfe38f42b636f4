namespace Pelmora.Activities.Learning.RoboLogic;

/// <summary>How hard a board is.</summary>
public sealed class RoboLogicRound
{
    /// <summary>One to three fit on the board.</summary>
    public int Rows { get; set; } = 1;

    /// <summary>In percent, for each straight run that is long enough.</summary>
    public int SpringTileSpawnChance { get; set; } = 50;
    public bool FillAllButOneTile { get; set; }
}
