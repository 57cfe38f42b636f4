namespace Pelmora.Progression.Events;

/// <summary>The base of an event's own screen. It lives until it is removed, and finds its event anew on every entry.</summary>
public abstract class EventDialog : DialogController
{
    private int _currentSoundSequence = -1;

    public required Node BackButton { get; set; }

    /// <summary>What is made smaller on narrow screens.</summary>
    public required Node Scaler { get; set; }

    /// <summary>None when the event does not take place now.</summary>
    protected EventInformation? EventInfo { get; private set; }

    /// <summary>The id of the event.</summary>
    protected abstract string EventName { get; }

    /// <summary>Stops what the dialog says.</summary>
    protected virtual void StopVO() => Managers.SoundManager.HushSequence(_currentSoundSequence);

    /// <summary>Fills the dialog, and ends with <see cref="EventSteps.EndOpening"/>.</summary>
    protected virtual void Setup() { }

    /// <summary>A scene has come up under the dialog.</summary>
    protected virtual void OnClose() { }

    protected override void OnInitialize()
    {
        Listen(SceneTree.Current.Loaded, OnSceneLoaded);
        // The sounds of the event go with the map, and the dialog only when the next location is there.
        Listen(SignalType.LocationLeaving, _ => StopVO());
    }

    protected override void OnEnter()
    {
        this.CoverWorld(toggleAudio: true);
        Managers.TutorialManager.StopTutorial(Managers.TutorialManager.CurrentRunningTutorial, markCompleted: false);
        Scaler.FindOrAdd<NarrowScaler>();
        EventInfo = Managers.EventManager.Find(EventName);
        Setup();
        Entered();
    }

    protected override void OnExit()
    {
        StopVO();
        Exited();
    }

    protected void PlayVO(SoundId sound) => PlayVOSequence([sound]);
    protected void PlayVOSequence(IReadOnlyList<SoundId> sounds) =>
        _currentSoundSequence = Managers.SoundManager.PlaySoundSequence(sounds);

    private void OnSceneLoaded(Scene scene) => OnClose();
}
