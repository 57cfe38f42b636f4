namespace Pelmora.WorldProps.ShapeColumns;

/// <summary>
/// The banner over a column. Its flags roll by in turn, ever slower, and the last one stays with the shape that is wanted.
/// </summary>
public sealed class ShapeGame_BannerFlagController : Component
{
    private int _currentFlag;
    private FrameTask? _rollRoutine;

    public required IReadOnlyList<ShapeGame_BannerFlag> Flags { get; set; }

    /// <summary>How many roll by before the last one.</summary>
    public int RollMin { get; set; } = 5;
    public int RollMax { get; set; } = 15;

    /// <summary>The speed of the flags' movement.</summary>
    public float StartRollSpeedMin { get; set; } = 2;
    public float StartRollSpeedMax { get; set; } = 3;
    public float EndRollSpeedMin { get; set; } = 0.5f;
    public float EndRollSpeedMax { get; set; } = 1;

    /// <summary>The seconds from one flag to the next.</summary>
    public float StartRollIntervalMin { get; set; } = 0.1f;
    public float StartRollIntervalMax { get; set; } = 0.3f;
    public float EndRollIntervalMin { get; set; } = 0.9f;
    public float EndRollIntervalMax { get; set; } = 1.5f;

    public void BeginRoll(int shape)
    {
        _rollRoutine?.Stop();
        _rollRoutine = Run(Roll(shape));
    }

    public void CelebrateStart(int shape) => Flags[_currentFlag].CelebrateStart(shape);

    public void CelebrateEnd(bool withSound)
    {
        foreach (var flag in Flags)
            flag.CelebrateEnd(withSound);
    }

    public void Tap() => Flags[_currentFlag].Tap();

    private IEnumerator<Step> Roll(int shape)
    {
        var (startSpeed, endSpeed) =
            (Chance.Range(StartRollSpeedMin, StartRollSpeedMax), Chance.Range(EndRollSpeedMin, EndRollSpeedMax));
        var startInterval = Chance.Range(StartRollIntervalMin, StartRollIntervalMax);
        var endInterval = Chance.Range(EndRollIntervalMin, EndRollIntervalMax);
        var rolls = Chance.Range(RollMin, RollMax + 1);
        for (var roll = 0; roll < rolls; roll++)
        {
            var share = (float)roll / rolls;
            Flags[_currentFlag].Roll(float.Lerp(startSpeed, endSpeed, share));
            _currentFlag = (_currentFlag + 1) % Flags.Count;
            yield return Step.Seconds(float.Lerp(startInterval, endInterval, share));
        }

        Flags[_currentFlag].RollFinal(endSpeed, shape);
    }
}
