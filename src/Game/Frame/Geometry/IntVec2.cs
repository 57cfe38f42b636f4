namespace Pelmora.Frame.Geometry;

/// <summary>The ways on a grid.</summary>
public enum Direction
{
    up,
    down,
    left,
    right,
    center,
}

/// <summary>A place on a grid, or a size in whole steps.</summary>
public readonly record struct IntVec2(int X, int Y)
{
    /// <summary>One step that way; the center is no step at all.</summary>
    public IntVec2(Direction direction)
        : this(
            direction switch { Direction.left => -1, Direction.right => 1, _ => 0 },
            direction switch { Direction.down => -1, Direction.up => 1, _ => 0 })
    {
    }

    public static IntVec2 Zero => default;
    public static IntVec2 Up => new(0, 1);
    public static IntVec2 Down => new(0, -1);
    public static IntVec2 Left => new(-1, 0);
    public static IntVec2 Right => new(1, 0);

    /// <summary>The place itself and the four beside it, as steps.</summary>
    public static IntVec2[] Adjacent => [Zero, Left, Right, Down, Up];

    public static IntVec2 operator +(IntVec2 one, IntVec2 other) => new(one.X + other.X, one.Y + other.Y);
    public static IntVec2 operator -(IntVec2 one, IntVec2 other) => new(one.X - other.X, one.Y - other.Y);
    public static IntVec2 operator -(IntVec2 one) => new(-one.X, -one.Y);
    public static IntVec2 operator *(IntVec2 one, int times) => new(one.X * times, one.Y * times);

    public float Distance(IntVec2 other) => new Vector2(X - other.X, Y - other.Y).Length();
    public override string ToString() => $"({X},{Y})";
}
