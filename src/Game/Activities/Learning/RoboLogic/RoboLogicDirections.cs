namespace Pelmora.Activities.Learning.RoboLogic;

/// <summary>What the ball does at a cell of the path.</summary>
public enum RoboLogicInputDirection
{
    None,
    Left,
    Right,
    Up,
    Down,
    HighJump,
}

/// <summary>The tile that makes it do so.</summary>
public enum RoboLogicInputType
{
    Empty,
    Left,
    Right,
    Up,
    Down,
    Spring,
}

/// <summary>From a step to its tile, and to its way on the board.</summary>
public static class RoboLogicDirections
{
    public static RoboLogicInputType InputDirectionToInputType(RoboLogicInputDirection direction) =>
        Enum.IsDefined(direction) ? (RoboLogicInputType)direction : RoboLogicInputType.Empty;

    public static RoboLogicInputDirection InputTypeToInputDirection(RoboLogicInputType type) =>
        Enum.IsDefined(type) ? (RoboLogicInputDirection)type : RoboLogicInputDirection.None;

    /// <summary>One cell that way, with y up.</summary>
    public static Vector2 Way(this RoboLogicInputDirection direction) => direction switch
    {
        RoboLogicInputDirection.Left => -Vector2.UnitX,
        RoboLogicInputDirection.Right => Vector2.UnitX,
        RoboLogicInputDirection.Up => Vector2.UnitY,
        RoboLogicInputDirection.Down => -Vector2.UnitY,
        _ => Vector2.Zero,
    };
}
