namespace Pelmora.Progression.Events;

/// <summary>One thing that was earned at an event. It pops up and, after a tap, flies to its place.</summary>
/// <param name="reward">the day that the child has seen with it</param>
/// <param name="position">how far the event scrolls to the place; of no meaning where nothing scrolls</param>
/// <param name="callback">runs when it opens</param>
public abstract class EventReveal(
    EventRewards? reward, Node rewardObject, Node? rewardDestination, float position, Action? callback)
{
    private const double ShortestSeconds = 1;

    private double? _openTime;

    public EventRewards? EventRewards => reward;
    public float Position => position;

    /// <summary>The last one has a button of its own.</summary>
    public abstract bool IsFinal { get; }

    /// <summary>Each can be seen for a while, however wildly the child taps.</summary>
    public bool CanClose => !IsFinal && Clock.Seconds - _openTime > ShortestSeconds;

    protected abstract SoundId Voice { get; }

    private static Clock Clock => App.Current.Clock;

    public void Open(Component dialog, Action<SoundId> speak)
    {
        _openTime = Clock.Seconds;
        RevealSteps.PopUp(dialog, rewardObject);
        Managers.SoundManager.PlaySound("Camping_Reward");
        if (Voice is { IsNone: false } voice)
            speak(voice);
        callback?.Invoke();
    }

    public void Close(Component dialog, Action<Vector3> landed) =>
        RevealSteps.FlyTo(dialog, rewardObject, rewardDestination!, landed);
}
