/*
 * Whole-number pairs whose operators work on X and Y separately and return a new pair, leaving the
 * operands unchanged.
 */
namespace Pelmora.Frame.Values;

/// <summary>A place on a grid, or a size in whole steps.</summary>
public readonly record struct IntVec2(int X, int Y)
{
    public static IntVec2 operator +(IntVec2 one, IntVec2 other) => new(one.X + other.X, one.Y + other.Y);
    public static IntVec2 operator -(IntVec2 one, IntVec2 other) => new(one.X - other.X, one.Y - other.Y);
    public static IntVec2 operator -(IntVec2 one) => new(-one.X, -one.Y);
    public static IntVec2 operator *(IntVec2 one, int times) => new(one.X * times, one.Y * times);

    /// <summary>
    /// Straight-line length, not steps along the grid: from (1,2) to (4,6) the difference is
    /// (-3,-4), which gives 5.
    /// </summary>
    public float Distance(IntVec2 other) => new Vector2(X - other.X, Y - other.Y).Length();
    public override string ToString() => $"({X},{Y})";
}
