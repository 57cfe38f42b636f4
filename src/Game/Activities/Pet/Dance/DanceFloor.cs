/*
 * Spawns a grid of squares at the start and then relights it row by row, by its own timer or when
 * CycleSquares is called. Each change draws random squares from a row to turn on and turns the
 * rest of that row off. The squares do their own fading and ignore a call that would not change
 * their state.
 */
namespace Pelmora.Activities.Pet.Dance;

/// <summary>A floor of squares, of which others light up with every change: as many in each row.</summary>
public sealed class DanceFloor : Component
{
    private readonly List<DanceFloorSquare> _squares = [];
    private readonly List<DanceFloorSquare> _row = [];
    private int _columns;
    private int _rows;
    private float _secondsPerCycle = 0.53f;
    private float _timer;
    private bool _active = true;

    public required Template SquareTemplate { get; set; }
    public required IReadOnlyList<Color> Colors { get; set; }
    public required Node Grid { get; set; }
    public float SquareSize { get; set; } = 1;
    public float SquareSpacing { get; set; } = 2;

    /// <summary>The share of the squares that is lit, 0 to 1.</summary>
    public float PercentOn { get; set; } = 0.5f;

    /// <summary>Along the grid's x and z.</summary>
    public Vector2 FloorSize { get; set; } = new(36, 13);

    public int SquareCount => _columns * _rows;

    /// <summary>Whether it changes by itself, as it does at first.</summary>
    public void AutoCycle(bool isOn) => _active = isOn;
    public void SetCycleTempo(float seconds) => _secondsPerCycle = seconds;

    public Vector3 GetPositionOfIndex(int index)
    {
        // Needs the column count that SetUpGrid works out first. With 18 columns, index 20 is row
        // 1, column 2, which lies at x = 4 - 18 = -14 and z = 2 - 6.5 = -4.5.
        var (row, column) = Math.DivRem(index, _columns);
        return new(SquareSpacing * column - FloorSize.X / 2, 0, SquareSpacing * row - FloorSize.Y / 2);
    }

    public void CycleSquares()
    {
        // The next automatic change then comes a full cycle after this one.
        _timer = 0;
        CycleSquaresInternal();
    }

    public void TurnOffSquares() => _squares.ForEach(static square => square.TurnOff());

    protected override void OnStart() => SetUpGrid();

    protected override void Update()
    {
        if (!_active)
            return;
        _timer += Clock.DeltaSeconds;
        if (_timer < _secondsPerCycle)
            return;
        // Keeps the time beyond the cycle, so that late frames do not add up to a drift.
        _timer -= _secondsPerCycle;
        CycleSquaresInternal();
    }

    private void SetUpGrid()
    {
        (_columns, _rows) = ((int)MathF.Ceiling(FloorSize.X / SquareSpacing), (int)MathF.Ceiling(FloorSize.Y / SquareSpacing));
        for (var i = 0; i < SquareCount; i++)
        {
            var square = SquareTemplate.Spawn(Grid).Get<DanceFloorSquare>();
            square.Index = i;
            (square.Node.LocalPosition, square.Node.LocalScale, square.Node.IsSwitchedOn) =
                (GetPositionOfIndex(i), new(SquareSize), false);
            _squares.Add(square);
        }
    }

    private void CycleSquaresInternal()
    {
        for (var row = 0; row < _rows; row++)
        {
            _row.Clear();
            for (var column = 0; column < _columns; column++)
                _row.Add(_squares[row * _columns + column]);
            // The whole division gives each row the same number and drops the remainder: 0.5 of
            // 126 squares is 63, so 9 in each of 7 rows. A drawn square leaves the list, so none
            // is drawn twice and only the others are turned off below.
            for (var left = (int)MathF.Round(PercentOn * SquareCount) / _rows; left > 0; left--)
                _row.GetAndRemoveRandomElement()?.TurnOn(Chance.Pick(Colors));
            _row.ForEach(static square => square.TurnOff());
        }
    }
}
