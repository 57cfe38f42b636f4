/*
 * Plays light shows on a panel of lamps, each lamp being a particle system. BeginPattern picks a
 * pattern at random; the pattern hands its timing, its number of steps and an action for one step
 * to Blink, which runs them in time. All but the random pattern light their lamps through Flash,
 * with a test on the lamp's index. The tests for rows and columns hold only if Lights is ordered
 * column by column, with Rows lamps in each.
 */
namespace Pelmora.WorldProps.Soccer;

/// <summary>
/// A panel of lamps that blinks in one of six patterns. Each pattern has the seconds between two of its steps, the seconds for
/// which a lamp shines, and how often it goes round.
/// </summary>
public sealed class LightArray : Component
{
    private FrameTask? _blinkRoutine;

    /// <summary>Column by column.</summary>
    public required IReadOnlyList<Particles> Lights { get; set; }
    public int Columns { get; set; } = 6;
    public int Rows { get; set; } = 3;

    public float AltBlink_IntervalTime { get; set; } = 0.4f;
    public float AltBlink_LightDuration { get; set; } = 0.4f;
    public int AltBlinkCycles { get; set; } = 8;

    public float SeqBlink_IntervalTime { get; set; } = 0.07f;
    public float SeqBlink_LightDuration { get; set; } = 0.45f;
    public int SeqBlinkCycles { get; set; } = 2;

    public float RowBlink_IntervalTime { get; set; } = 0.3f;
    public float RowBlink_LightDuration { get; set; } = 0.4f;
    public int RowBlinkCycles { get; set; } = 3;

    public float ColumnBlink_IntervalTime { get; set; } = 0.16f;
    public float ColumnBlink_LightDuration { get; set; } = 0.4f;
    public int ColumnBlinkCycles { get; set; } = 3;

    public float FullBlink_IntervalTime { get; set; } = 0.8f;
    public float FullBlink_LightDuration { get; set; } = 0.6f;
    public int FullBlinkCycles { get; set; } = 4;

    public float RandomBlink_IntervalTime { get; set; } = 0.08f;
    public float RandomBlink_LightDuration { get; set; } = 0.6f;
    public int RandomBlinkCycles { get; set; } = 36;

    public void BeginPattern()
    {
        // Two routines at once would mix their steps and overwrite each other's lifetimes.
        _blinkRoutine?.Stop();
        _blinkRoutine =
            Run(Chance.Pick<Func<IEnumerator<Step>>>([AltBlink, SeqBlink, RowBlink, ColumnBlink, FullBlink, RandomBlink])());
    }

    /// <summary>
    /// Even lamps shine on even steps and odd ones on odd steps, so 8 cycles are 8 steps, four for
    /// each half.
    /// </summary>
    private IEnumerator<Step> AltBlink() =>
        Blink(AltBlink_IntervalTime, AltBlink_LightDuration, AltBlinkCycles, step => Flash(lamp => lamp % 2 == step % 2));

    /// <summary>
    /// A step comes every 0.07 seconds but a lamp shines for 0.45, so a trail of about six lamps
    /// runs along.
    /// </summary>
    private IEnumerator<Step> SeqBlink() =>
        Blink(SeqBlink_IntervalTime, SeqBlink_LightDuration, SeqBlinkCycles * Lights.Count,
            step => Flash(lamp => lamp == step % Lights.Count));

    private IEnumerator<Step> RowBlink() =>
        Blink(RowBlink_IntervalTime, RowBlink_LightDuration, RowBlinkCycles * Rows,
            step => Flash(lamp => lamp % Rows == step % Rows));

    /// <summary>
    /// With 3 rows, lamp 7 is in column 7 / 3 = 2 and row 7 % 3 = 1.
    /// </summary>
    private IEnumerator<Step> ColumnBlink() =>
        Blink(ColumnBlink_IntervalTime, ColumnBlink_LightDuration, ColumnBlinkCycles * Columns,
            step => Flash(lamp => lamp / Rows == step % Columns));

    private IEnumerator<Step> FullBlink() =>
        Blink(FullBlink_IntervalTime, FullBlink_LightDuration, FullBlinkCycles, _ => Flash(_ => true));

    /// <summary>
    /// The two picks are independent: one lamp goes dark and another, or the same one, lights up.
    /// </summary>
    private IEnumerator<Step> RandomBlink() => Blink(RandomBlink_IntervalTime, RandomBlink_LightDuration, RandomBlinkCycles, _ =>
    {
        Chance.Pick(Lights).Clear();
        Chance.Pick(Lights).Play();
    });

    private IEnumerator<Step> Blink(float intervalSeconds, float lightSeconds, int steps, Action<int> show)
    {
        foreach (var light in Lights)
            light.Lifetime = new(lightSeconds);
        // The first step shows without a wait, and even when steps is 0. With an interval of 0 the
        // rest follow in the same frame.
        show(0);
        for (var step = 1; step < steps; step++)
        {
            if (intervalSeconds > 0)
                yield return Step.Seconds(intervalSeconds);
            show(step);
        }
    }

    private void Flash(Func<int, bool> isLit)
    {
        for (var lamp = 0; lamp < Lights.Count; lamp++)
        {
            if (!isLit(lamp))
                continue;
            // Cleared first, so that a lamp still shining from an earlier step starts anew.
            Lights[lamp].Clear();
            Lights[lamp].Play();
        }
    }
}
