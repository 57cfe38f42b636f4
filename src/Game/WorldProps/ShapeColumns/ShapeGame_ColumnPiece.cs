namespace Pelmora.WorldProps.ShapeColumns;

/// <summary>
/// A column with a shape on each of its four sides. After two quarter turns it shows shape 2.
/// </summary>
public sealed class ShapeGame_ColumnPiece : Component
{
    private const float QuarterDegrees = 90;

    private int _currentShape;
    private bool _rotateEnabled = true;
    private FrameTask? _rotateRoutine;

    public required ShapeGame Game { get; set; }

    /// <summary>What turns.</summary>
    public required Node ColumnPiece { get; set; }
    public required ShapeGame_BannerFlagController FlagController { get; set; }
    public required Particles TapParticle { get; set; }
    public int ColumnPieceIndex { get; set; }

    /// <summary>The course and the seconds of a quarter turn.</summary>
    public Curve Curve { get; set; } = Curve.EaseInOut;
    public float RotateToNextTime { get; set; } = 0.5f;

    /// <summary>The course, the seconds and the whole turns of the spin with which a round begins.</summary>
    public Curve RandomizeCurve { get; set; } = Curve.EaseInOut;
    public float RandomizeRotateTimeMin { get; set; } = 2.7f;
    public float RandomizeRotateTimeMax { get; set; } = 3.7f;
    public int RandomizeFullTurnsMin { get; set; } = 9;
    public int RandomizeFullTurnsMax { get; set; } = 15;

    /// <summary>On to the next shape.</summary>
    public void Rotate()
    {
        if (!_rotateEnabled)
            return;
        this.PlayHere("Neighborhood_Column_Rotation");
        _rotateRoutine?.Stop();
        _currentShape = (_currentShape + 1) % ShapeGame.ShapeCount;
        UpdateGameShapeRegistry(ColumnPieceIndex, _currentShape);
        FlagController.Tap();
        TapParticle.Play();
        _rotateRoutine = Run(RotateToNext());
    }

    public void Randomize(int shape)
    {
        _rotateRoutine?.Stop();
        var previousShape = _currentShape;
        _currentShape = shape;
        _rotateRoutine = Run(RandomizeRotate(previousShape));
    }

    public void UpdateGameShapeRegistry(int index, int shape) => Game.SetColumnShape(index, shape);
    public void SetRotateEnabled(bool isEnabled) => _rotateEnabled = isEnabled;

    protected override void OnCreated() => ColumnPiece.Rotation = TurnedBy(_currentShape = Chance.Range(0, ShapeGame.ShapeCount));

    private static Quaternion TurnedBy(float quarters) => Angles.Turn(0, quarters * QuarterDegrees, 0);

    private IEnumerator<Step> RotateToNext()
    {
        // The shape decides where it ends, so that it shows what is counted even after a tap into its spin.
        var (from, to) = (ColumnPiece.Rotation, TurnedBy(_currentShape));
        yield return Step.Through(Gradually.Over(RotateToNextTime,
            share => ColumnPiece.Rotation = Quaternion.Slerp(from, to, Math.Clamp(Curve.At(share), 0, 1))));
        ColumnPiece.Rotation = to;
    }

    private IEnumerator<Step> RandomizeRotate(int from)
    {
        var to = _currentShape + Chance.Range(RandomizeFullTurnsMin, RandomizeFullTurnsMax + 1) * ShapeGame.ShapeCount;
        yield return Step.Through(Gradually.Over(Chance.Range(RandomizeRotateTimeMin, RandomizeRotateTimeMax), share =>
            ColumnPiece.Rotation = TurnedBy(float.Lerp(from, to, Math.Clamp(RandomizeCurve.At(share), 0, 1)))));
        ColumnPiece.Rotation = TurnedBy(_currentShape);
        _rotateEnabled = true;
    }
}
