namespace Pelmora.Guidance;

/// <summary>
/// Says the last instruction again when a child sits before something that it does not know yet, and nothing shows it what to do.
/// </summary>
public sealed class Reminder : Component
{
    private float _silentSeconds;
    private SoundId _latestLine;

    public float PatienceSeconds { get; set; } = 25;

    protected override void Update()
    {
        var sounds = Managers.SoundManager;
        if (sounds.IsSpeaking && !sounds.LineNow.IsNone)
            _latestLine = sounds.LineNow;
        var isAlone = !sounds.IsSpeaking && !Managers.OnboardingManager.IsSeen && InputState.Current.Touches.Count == 0
            && Managers.LocationManager.IsReady;
        _silentSeconds = isAlone ? _silentSeconds + Clock.DeltaSeconds : 0;
        if (_silentSeconds < PatienceSeconds)
            return;
        _silentSeconds = 0;
        if (!Managers.OnboardingManager.KnowsLocation && !_latestLine.IsNone)
            sounds.PlaySound(_latestLine);
    }
}
