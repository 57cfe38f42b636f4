namespace Pelmora.Frame;

/// <summary>The date and time by which the game judges everything, and a limit for how long a child plays.</summary>
public sealed class TimeManager : ManagerBase
{
    private DateTime _sessionStartTime;
    private TimeSpan _sessionTimeLimit;
    private bool _limitSession;
    private float _ticker;

    public DateTime UtcNow => Clock.UtcNow;
    public DateTime LocalNow => Clock.LocalNow;

    /// <summary>Has no effect by itself: code that sets it to look ahead in time moves the clock as well.</summary>
    public TimeSpan TimeOffset { get; private set; }
    public TimeSpan SessionTimeRemaining { get; private set; }

    public override IEnumerator<Step> RunInitialization()
    {
        TimeOffset = TimeSpan.Zero;
        return base.RunInitialization();
    }

    public void SetTimeOffset(TimeSpan offset)
    {
        TimeOffset = offset;
        if (Managers.SaveManager is not { SaveFile: { } save } saveManager)
            return;
        save.TimeOffset = offset.Ticks;
        Run(saveManager.SavePlayerData(force: true));
    }

    /// <summary>Begins a session and gives its start.</summary>
    public DateTime StartSession(bool limitTime, TimeSpan timeLimit)
    {
        _sessionStartTime = UtcNow;
        SetLimit(limitTime, timeLimit);
        return _sessionStartTime;
    }

    /// <summary>Allows this much more from now on.</summary>
    public void ContinueSession(TimeSpan timeLimit) => SetLimit(true, UtcNow - _sessionStartTime + timeLimit);

    public void CancelSessionLimit() => _limitSession = false;

    protected override void Update()
    {
        if (!_limitSession)
            return;
        _ticker += Clock.DeltaSeconds;
        if (_ticker < 1)
            return;
        _ticker--;
        Check();
    }

    private void SetLimit(bool isOn, TimeSpan limit)
    {
        (_limitSession, _sessionTimeLimit) = (isOn, limit);
        SessionTimeRemaining = isOn ? _sessionStartTime + limit - UtcNow : TimeSpan.Zero;
        if (!isOn)
            return;
        Managers.Game.Listen(SignalType.SessionTimeUp, Managers.Game.HandleSessionTimeUp);
    }

    private void Check()
    {
        SessionTimeRemaining = _sessionStartTime + _sessionTimeLimit - UtcNow;
        if (SessionTimeRemaining > TimeSpan.Zero)
            return;
        SessionTimeRemaining = TimeSpan.Zero;
        _limitSession = false;
        Signal.Send(SignalType.SessionTimeUp);
    }
}
