namespace Pelmora.Engine.Running;

/// <summary>The only clock of the game: it moves by whole steps, and a test can set it.</summary>
public sealed class Clock
{
    public const double StepLength = 1.0 / 60.0;

    private DateTime _startedAt = DateTime.UtcNow;
    private double _secondsAtStart;

    /// <summary>1 is normal speed, 0 stands still.</summary>
    public float TimeScale { get; set; } = 1;

    /// <summary>The number of steps played so far.</summary>
    public long Frame { get; private set; }

    /// <summary>Game time since the start.</summary>
    public double Seconds { get; private set; }
    public float DeltaSeconds { get; private set; }

    /// <summary>Time since the start that no time scale bends.</summary>
    public double UnscaledSeconds { get; private set; }
    public float UnscaledDeltaSeconds { get; private set; }

    /// <summary>
    /// Makes up for the time that late frames lose. That is right while the child waits for something; at play, time rather slows
    /// down than leaps.
    /// </summary>
    public bool KeepsUp { get; set; }

    /// <summary>Follows the computer's date instead of the steps; the real game does, tests do not.</summary>
    public bool FollowsComputer { get; set; }

    public TimeZoneInfo TimeZone { get; set; } = TimeZoneInfo.Utc;
    public DateTime UtcNow => FollowsComputer ? DateTime.UtcNow : _startedAt.AddSeconds(UnscaledSeconds - _secondsAtStart);
    public DateTime LocalNow => TimeZoneInfo.ConvertTimeFromUtc(UtcNow, TimeZone) + Ahead;

    /// <summary>
    /// Moves the local date, to try out what comes on another day. <see cref="UtcNow"/> stays, for others judge by it too.
    /// </summary>
    public TimeSpan Ahead { get; set; }

    /// <summary>Sets the date; it moves on with the steps from here.</summary>
    public void SetUtc(DateTime now)
    {
        FollowsComputer = false;
        _startedAt = DateTime.SpecifyKind(now, DateTimeKind.Utc);
        _secondsAtStart = UnscaledSeconds;
    }

    internal void Advance()
    {
        Frame++;
        UnscaledDeltaSeconds = (float)StepLength;
        UnscaledSeconds += StepLength;
        DeltaSeconds = (float)(StepLength * TimeScale);
        Seconds += StepLength * TimeScale;
    }
}
