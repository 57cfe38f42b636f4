/*
 * Measures one visit to a location by listening to signals. Rounds and dust add up while it lasts;
 * OnLocationLeaving turns them and the elapsed time into one event and then announces that the
 * mini game has finished. The listeners are added on creation and removed as soon as leaving
 * begins, so a visit is reported no more than once.
 */
namespace Pelmora.Backend.Analytics;

/// <summary>A location at which pages of several kinds are drawn.</summary>
public interface IColoringActivity
{
    ColoringType PageType { get; }
}

/// <summary>Stands in an activity's scene, counts its rounds and its dust, and reports the visit when the child leaves.</summary>
public sealed class MiniGameAnalytics : Component
{
    private int _roundsCompleted;
    private float _creativityRewarded;
    private double _startTime;

    protected override void OnCreated()
    {
        _startTime = Clock.Seconds;
        AddListeners();
    }

    private void AddListeners()
    {
        Listen(SignalType.LocationInitialized, OnLocationInitialized);
        Listen(SignalType.LocationLeaving, OnLocationLeaving);
        Listen(SignalType.MiniGameRoundFinished, OnRoundFinished);
        Listen(SignalType.CreativityAwarded, OnCreativityRewarded);
    }

    private void RemoveListeners()
    {
        StopListening(SignalType.LocationInitialized, OnLocationInitialized);
        StopListening(SignalType.LocationLeaving, OnLocationLeaving);
        StopListening(SignalType.MiniGameRoundFinished, OnRoundFinished);
        StopListening(SignalType.CreativityAwarded, OnCreativityRewarded);
    }

    /// <summary>
    /// Restarts the clock, so the time between creation and this signal is not counted. The value
    /// from OnCreated stands only if the signal has not come.
    /// </summary>
    private void OnLocationInitialized(LocationController location) => _startTime = Clock.Seconds;

    /// <summary>
    /// A round that was broken off arrives as false and adds nothing.
    /// </summary>
    private void OnRoundFinished(bool isCompleted) => _roundsCompleted += isCompleted ? 1 : 0;

    /// <summary>Many activities know no rounds, so every award counts as one.</summary>
    private void OnCreativityRewarded(float dust)
    {
        _creativityRewarded += dust;
        // Goes through the signal instead of adding directly, so other listeners hear of the round
        // too. Two awards of 5 give two rounds and 10 dust.
        Signal.Send(SignalType.MiniGameRoundFinished, true);
    }

    private void OnLocationLeaving(LocationController location)
    {
        // Comes first so that signals sent from here on can no longer change the counts or start a
        // second report.
        RemoveListeners();
        var analytics = Managers.AnalyticsManager;
        var parameters = new Dictionary<string, object>();
        // This and the next call use Add and need their keys to be free, so they run on the new
        // dictionary before anything else.
        analytics.AddSessionParameters(parameters);
        analytics.AddTimeParameters(parameters, (float)(Clock.Seconds - _startTime));
        parameters[AnalyticsStrings.game_id] = location.Name;
        parameters[AnalyticsStrings.creative_id] = location.CreativeId;
        parameters[AnalyticsStrings.rounds_completed] = _roundsCompleted;
        parameters[AnalyticsStrings.creativity_points_awarded] = _creativityRewarded;
        if (location is IColoringActivity coloring)
            parameters[AnalyticsStrings.type] = coloring.PageType.ToString();
        analytics.LogEvent(AnalyticsStrings.MINI_GAME_PLAYED, parameters);
        Signal.Send(SignalType.MiniGameFinished, Managers.Game.CurrentGameSection);
    }
}
