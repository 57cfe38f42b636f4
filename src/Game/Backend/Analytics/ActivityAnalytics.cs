namespace Pelmora.Backend.Analytics;

/// <summary>The three ways to play that the grown-ups' page tells apart.</summary>
public enum ActivityType
{
    None,
    Creator,
    Caretaker,
    Player,
}

/// <summary>Keeps the time that a child spends in an activity.</summary>
public sealed class ActivityAnalytics
{
    private double _startTime;

    public ActivityType ActivityType { get; set; }

    public void StartActivity() => _startTime = App.Current.Clock.Seconds;

    public void EndActivity()
    {
        var seconds = (float)(App.Current.Clock.Seconds - _startTime);
        switch (ActivityType)
        {
            case ActivityType.Creator:
                SaveUtil.Lifetime.IncreaseCreatorActivityTime(seconds);
                break;
            case ActivityType.Caretaker:
                SaveUtil.Lifetime.IncreaseCaretakerActivityTime(seconds);
                break;
            case ActivityType.Player:
                SaveUtil.Lifetime.IncreasePlayerActivityTime(seconds);
                break;
        }
    }
}
