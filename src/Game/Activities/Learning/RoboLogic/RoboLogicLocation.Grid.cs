/*
 * Builds each board from a fresh random path. BuildGrid empties the pools, moves grid, cannon and
 * target to suit the path's rows, lays a slot on each cell of the path, and loads the drawer. On
 * some boards it then fills all slots but one with the right tiles. Slots and solutions are two
 * lists matched by index, so what is removed from one must go from the other. SetupRound must have
 * set the rows and the spring chance before.
 */
namespace Pelmora.Activities.Learning.RoboLogic;

/// <summary>Lays out a new board.</summary>
public sealed partial class RoboLogicLocation
{
    private const int RowsOnBoard = 3;
    private const string HolidayDay = "Day8";
    private const string CampTheme = "camp";

    private readonly SpawnPool _slotsSpawnPool = new();
    private readonly SpawnPool _tilesSpawnPool = new();

    /// <summary>Without the one that is left to the child when all others are filled.</summary>
    private readonly List<RoboLogicInputSlot> _gridSlots = [];
    /// <summary>
    /// Where GridGroup stood at the start; each board is shifted from here and not from the last
    /// place, so shifts don't add up.
    /// </summary>
    private Vector3 _gridStartPos;
    private Picture[] _backgrounds = [];
    private int _boardBGIndex;
    private Node? _optionLines;

    // A development build shows the cells off the path, or the solution and the steps that were possible.
    public bool EditorShowGrid { get; set; }
    public bool EditorShowPath { get; set; }

    public int GridColumns { get; set; } = 6;
    public int GridRows { get; private set; } = RowsOnBoard;
    public int SpringTileSpawnChance { get; private set; } = 50;
    public Vector2 GridSpacing { get; set; } = new(1.401f);

    /// <summary>Holds grid, cannon and target, and is moved to keep the rows in the middle.</summary>
    public required Node GridGroup { get; set; }

    /// <summary>Holds slots and placed tiles, and is the place of the upper left cell.</summary>
    public required Node Grid { get; set; }
    public required Node Target { get; set; }
    public required Template InputSlotPrefab { get; set; }
    public required Template InputTilePrefab { get; set; }

    public required Sprite BoardBG { get; set; }
    public IReadOnlyList<Picture> BoardBGs { get; set; } = [];
    public IReadOnlyList<Picture> HolidayBoardBGs { get; set; } = [];
    public IReadOnlyList<Picture> CampBoardBGs { get; set; } = [];

    public void DespawnTile(RoboLogicInputTile tile) => _tilesSpawnPool.Despawn(tile.Node);

    private RoboLogicPath BuildGrid(bool fillAllButOneTile)
    {
        // Slots and tiles go back before new ones are spawned, the drawer's among them, and the
        // lists that refer to them are emptied along with them. A tile still in the child's hand
        // must have been taken away before, which ClearMovingPieces does.
        _slotsSpawnPool.DespawnAll();
        _tilesSpawnPool.DespawnAll();
        _gridSlots.Clear();
        _wanted.Clear();

        var path = new RoboLogicPath(Chance, GridRows, GridColumns, SpringTileSpawnChance);
        // Moves the group down by half the height of the missing rows: with a spacing of 1.401,
        // one row gives 1.401, two rows give about 0.7, and three or more give 0.
        GridGroup.LocalPosition = _gridStartPos - Vector3.UnitY * (GridSpacing.Y * Math.Max(0, RowsOnBoard - GridRows) / 2);
        // Row 0 is level with Grid and each further row lies one spacing lower, as in PlaceOf, so
        // the cannon faces the first cell and the target the last one.
        Cannon.LocalPosition = Cannon.LocalPosition with { Y = Grid.LocalPosition.Y - GridSpacing.Y * path.StartRow };
        Target.LocalPosition = Target.LocalPosition with { Y = Grid.LocalPosition.Y - GridSpacing.Y * path.TargetRow };
        var solutions = LayOutSlots(path);
        LoadDrawer();
        PickRandomBoardBG();
        if (fillAllButOneTile)
            FillAllButOne(solutions);
        if (EditorShowPath && IsDevelopment)
            DrawOptions(path);
        return path;
    }

    /// <returns>the kind of tile that each of the board's slots wants</returns>
    private List<RoboLogicInputType> LayOutSlots(RoboLogicPath path)
    {
        List<RoboLogicInputType> solutions = [];
        foreach (var (row, column, step) in path.Cells)
        {
            var solution = RoboLogicDirections.InputDirectionToInputType(step);
            if (step != RoboLogicInputDirection.None)
            {
                // The slot shows the empty mark, so that the child has to find the kind; it joins
                // the list in the same order as its solution below.
                _gridSlots.Add(
                    SpawnSlot(EditorShowPath && IsDevelopment ? solution : RoboLogicInputType.Empty, Grid, PlaceOf(row, column)));
                solutions.Add(solution);
            }
            else if (EditorShowGrid && IsDevelopment)
            {
                // Not added to the slots of the board, since no solution belongs to it.
                SpawnSlot(RoboLogicInputType.Empty, Grid, PlaceOf(row, column));
            }
        }

        return solutions;
    }

    private void FillAllButOne(List<RoboLogicInputType> solutions)
    {
        var empty = Chance.Range(0, _gridSlots.Count);
        // Only the first board is explained to the child. The pairs are kept before the removal,
        // so that the field left open is among them.
        if (_rounds == 0)
            _wanted = [.. _gridSlots.Zip(solutions)];
        // With six slots, five are filled and stay in the list; the sixth is still on the board,
        // but no longer counts when filled slots are compared with all.
        _gridSlots.RemoveAt(empty);
        solutions.RemoveAt(empty);
        foreach (var (slot, solution) in _gridSlots.Zip(solutions))
            Place(SpawnTile(solution), slot);
    }

    private void Place(RoboLogicInputTile tile, RoboLogicInputSlot slot)
    {
        tile.Node.SetParent(Grid);
        tile.Node.Position = slot.Node.Position;
        // The tile is tied to the slot first, then the slot sends away its former tile. A tile put
        // back where it came from is not sent away, because OnDragged has already cleared the
        // slot.
        tile.OnPlaced(slot);
        slot.OnDroppedTile(tile);
    }

    /// <summary>
    /// Rows go down and columns to the right: with the default spacing, row 2 and column 3 give
    /// (4.203, -2.802, 0), relative to Grid.
    /// </summary>
    private Vector3 PlaceOf(int row, int column) => new(GridSpacing.X * column, -GridSpacing.Y * row, 0);

    private RoboLogicInputSlot SpawnSlot(RoboLogicInputType type, Node parent, Vector3 place)
    {
        var slot = _slotsSpawnPool.Spawn(InputSlotPrefab)!.Get<RoboLogicInputSlot>();
        slot.Node.SetParent(parent);
        slot.Node.LocalPosition = place;
        slot.Setup(type);
        return slot;
    }

    private RoboLogicInputTile SpawnTile(RoboLogicInputType type)
    {
        var tile = _tilesSpawnPool.Spawn(InputTilePrefab)!.Get<RoboLogicInputTile>();
        tile.Setup(this, type);
        return tile;
    }

    /// <summary>Every picture of the season comes once before any comes again.</summary>
    private void PickRandomBoardBG()
    {
        // Also true at the very first board, when the array is still empty. A change of theme or
        // month shows only once the present pictures are used up, and the camp theme goes before
        // the holiday.
        if (_boardBGIndex >= _backgrounds.Length)
        {
            var isHoliday = Managers.TimeManager.LocalNow.Month == 12 && AdventRewards.IsEarned(HolidayDay);
            _backgrounds = [.. Managers.ThemeManager.CurrentTheme?.ThemeId == CampTheme ? CampBoardBGs
                : isHoliday ? HolidayBoardBGs : BoardBGs];
            Chance.Shuffle(_backgrounds);
            _boardBGIndex = 0;
        }

        // With no pictures at all, the board keeps the one it has.
        BoardBG.Picture = _backgrounds.ElementAtOrDefault(_boardBGIndex++) ?? BoardBG.Picture;
    }

    private void DrawOptions(RoboLogicPath path)
    {
        _optionLines?.Destroy();
        _optionLines = new("Options", Grid);
        foreach (var (row, column, step) in path.Cells)
        {
            foreach (var option in path.OptionsAt(row, column))
            {
                // The step that was taken gets a line of a whole cell, the others half of one.
                // Cells rewritten for a spring have no options left and so get no line.
                var (from, way) = (PlaceOf(row, column), option.Way() * GridSpacing * (option == step ? 1 : 0.5f));
                new Node("Option", _optionLines)
                    .Add(new Line { Points = [from, from + new Vector3(way, 0)], IsFlat = true, Order = 30 });
            }
        }
    }
}
