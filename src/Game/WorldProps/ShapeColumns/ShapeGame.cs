namespace Pelmora.WorldProps.ShapeColumns;

/// <summary>A row of columns, each to be turned to the shape on its banner. When all are, it celebrates and deals anew.</summary>
public sealed class ShapeGame : Component
{
    public const int ShapeCount = 4;

    private int[] _targetShapes = [];
    private int[] _columnShapes = [];

    /// <summary>One of each for every column, in the same order.</summary>
    public required IReadOnlyList<ShapeGame_BannerFlagController> FlagControllers { get; set; }
    [OneForEach(nameof(FlagControllers))] public required IReadOnlyList<ShapeGame_ColumnPiece> ColumnPieces { get; set; }
    public required Particles CelebrationEffect { get; set; }

    /// <summary>In seconds.</summary>
    public float CelebrationTime { get; set; } = 3;

    /// <summary>Deals a round in the next frame, for whoever works on it.</summary>
    public bool TestSetGame { get; set; }

    public IReadOnlyList<int> TargetShapes => _targetShapes;
    public IReadOnlyList<int> ColumnShapes => _columnShapes;

    /// <summary>Deals a round in which no column is right yet.</summary>
    public void SetGame()
    {
        this.PlayHere("Neighborhood_Full_Column_Rotation");
        for (var i = 0; i < _targetShapes.Length; i++)
        {
            _targetShapes[i] = Chance.Range(0, ShapeCount);
            FlagControllers[i].BeginRoll(_targetShapes[i]);
            _columnShapes[i] = (_targetShapes[i] + Chance.Range(1, ShapeCount)) % ShapeCount;
            ColumnPieces[i].Randomize(_columnShapes[i]);
            FlagControllers[i].CelebrateEnd(withSound: true);
        }
    }

    public void SetColumnShape(int index, int shape)
    {
        _columnShapes[index] = shape;
        if (VerifyMatch(index))
            VerifyAllMatches();
    }

    protected override void OnStart()
    {
        (_targetShapes, _columnShapes) = (new int[FlagControllers.Count], new int[FlagControllers.Count]);
        SetGame();
    }

    protected override void Update()
    {
        if (TestSetGame)
            SetGame();
        TestSetGame = false;
    }

    private bool VerifyMatch(int index)
    {
        var isMatch = _columnShapes[index] == _targetShapes[index];
        if (isMatch)
            FlagControllers[index].CelebrateStart(_targetShapes[index]);
        else
            FlagControllers[index].CelebrateEnd(withSound: true);
        return isMatch;
    }

    private void VerifyAllMatches()
    {
        if (!_columnShapes.SequenceEqual(_targetShapes))
            return;
        for (var i = 0; i < _targetShapes.Length; i++)
        {
            FlagControllers[i].CelebrateStart(_targetShapes[i]);
            ColumnPieces[i].SetRotateEnabled(false);
        }

        Run(Celebration());
    }

    private IEnumerator<Step> Celebration()
    {
        this.PlayHere("Neighborhood_Complete_Puzzle");
        CelebrationEffect.Play();
        yield return Step.Seconds(CelebrationTime);

        // Before the deal, which would answer the child's success with the sound of a lost match from every banner.
        foreach (var banner in FlagControllers)
            banner.CelebrateEnd(withSound: false);
        SetGame();
    }
}
