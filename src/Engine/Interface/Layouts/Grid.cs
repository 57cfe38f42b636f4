using System.Numerics;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Interface.Layouts;

/// <summary>Places its children in equal cells, row by row from the upper left.</summary>
public sealed class Grid : LayoutGroup
{
    public Vector2 CellSize { get; set; } = new(100);
    public Vector2 Spacing { get; set; }

    /// <summary>0 takes as many as the width holds.</summary>
    public int Columns { get; set; }

    /// <summary>With a number, the grid is that high and grows to the right, column by column.</summary>
    public int Rows { get; set; }

    /// <summary>Puts a last row that is not full into the middle.</summary>
    public bool CentersLastRow { get; set; }

    private protected override Vector2 SizeOf(Node child) => CellSize;

    private protected override Vector2 MeasureChildren()
    {
        var (columns, rows) = Count();
        return PaddingSize + SizeOf(columns, rows);
    }

    private protected override void Look(ref HashCode seen)
    {
        base.Look(ref seen);
        seen.Add(CellSize);
        seen.Add(Spacing);
        seen.Add(Columns);
        seen.Add(Rows);
        seen.Add(CentersLastRow);
    }

    private protected override void Arrange()
    {
        var (columns, rows) = Count();
        var first = new Vector2(Padding.X, Padding.W) + AlignShares * (Room - SizeOf(columns, rows));
        var missing = CentersLastRow && Rows == 0 ? columns * rows - Children.Count : 0;
        for (var i = 0; i < Children.Count; i++)
        {
            var cell = Rows > 0 ? new Vector2(i / rows, i % rows) : new(i % columns, i / columns);
            if (cell.Y == rows - 1)
                cell.X += missing / 2f;
            Put(Children[i], first + cell * (CellSize + Spacing), CellSize);
        }
    }

    private Vector2 SizeOf(int columns, int rows) =>
        new Vector2(columns, rows) * (CellSize + Spacing) - (Children.Count > 0 ? Spacing : default);

    private (int Columns, int Rows) Count()
    {
        var count = Children.Count;
        if (Rows > 0)
            return ((count + Rows - 1) / Rows, Math.Min(Rows, count));
        var fitting = Math.Max(1, (int)((Room.X + Spacing.X + 0.01f) / (CellSize.X + Spacing.X)));
        var columns = Columns > 0 ? Columns : fitting;
        return (Math.Min(columns, count), (count + columns - 1) / columns);
    }
}
