using static Pelmora.Activities.Learning.RoboLogic.RoboLogicInputDirection;

namespace Pelmora.Activities.Learning.RoboLogic;

/// <summary>A random way from the cannon to the target. Row 0 is at the top, and column 0 next to the cannon.</summary>
public sealed class RoboLogicPath
{
    /// <summary>The equal steps that a spring needs: a run-up, the spring itself, its gap and a landing.</summary>
    private const int SpringTileSameDirRequired = 4;

    /// <summary>In the last columns nothing is left to chance, so that the way ends at the target.</summary>
    private const int SteeringColumns = 2;

    private readonly RoboLogicInputDirection[,] _path;
    private readonly Dictionary<(int Row, int Column), List<RoboLogicInputDirection>> _directions = [];

    public RoboLogicPath(Chance chance, int rows, int columns, int springPercent)
    {
        _path = new RoboLogicInputDirection[rows, columns];
        StartRow = Math.Min(chance.Range(0, rows), 1);
        TargetRow = chance.Range(0, rows);

        var equalSteps = 0;
        var last = None;
        for (var (row, column) = (StartRow, 0); column < columns; (row, column) = Beside(row, column, last, 1))
        {
            var step = _path[row, column] = chance.Pick(_directions[(row, column)] = FindOptions(row, column));
            (equalSteps, last) = (step == last ? equalSteps + 1 : 1, step);
            if (equalSteps < SpringTileSameDirRequired || !MathUtils.RandomChance(springPercent, chance))
                continue;
            Replace(Beside(row, column, step, -2), HighJump);
            Replace(Beside(row, column, step, -1), None);
            RequiresSpring = true;
            // The landing can itself become the next spring, two steps on.
            equalSteps = 2;
        }
    }

    public int Rows => _path.GetLength(0);
    public int Columns => _path.GetLength(1);
    public int StartRow { get; }
    public int TargetRow { get; }
    public bool RequiresSpring { get; }

    /// <summary>All of them, row by row, with the step that leads on; none off the path.</summary>
    public IEnumerable<(int Row, int Column, RoboLogicInputDirection Step)> Cells =>
        from row in Enumerable.Range(0, Rows)
        from column in Enumerable.Range(0, Columns)
        select (row, column, _path[row, column]);

    /// <summary>The steps among which that of a cell was drawn.</summary>
    public IReadOnlyList<RoboLogicInputDirection> OptionsAt(int row, int column) =>
        _directions.GetValueOrDefault((row, column), []);

    private static (int Row, int Column) Beside(int row, int column, RoboLogicInputDirection direction, int cells) =>
        (row - (int)direction.Way().Y * cells, column + (int)direction.Way().X * cells);

    private List<RoboLogicInputDirection> FindOptions(int row, int column)
    {
        var isFirst = column == 0 && row == StartRow;
        if (!isFirst && column >= Columns - SteeringColumns)
        {
            return row < TargetRow && CanTurnInto(row + 1, column) ? [Down]
                : row > TargetRow && CanTurnInto(row - 1, column) ? [Up]
                : [Right];
        }

        List<RoboLogicInputDirection> options = [Right];
        if (CanTurnInto(row - 1, column))
            options.Add(Up);
        if (CanTurnInto(row + 1, column))
            options.Add(Down);
        return options;
    }

    /// <summary>A way that ran along beside itself could not be told from the slots.</summary>
    private bool CanTurnInto(int row, int column) =>
        row >= 0 && row < Rows && _path[row, column] == None && (column == 0 || _path[row, column - 1] == None);

    private void Replace((int Row, int Column) cell, RoboLogicInputDirection step)
    {
        _path[cell.Row, cell.Column] = step;
        _directions.Remove(cell);
    }
}
