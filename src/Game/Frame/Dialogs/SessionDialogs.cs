namespace Pelmora.Frame.Dialogs;

/// <summary>The base of questions that answer themselves by going back to the title screen.</summary>
public abstract class TimedQuestion : DialogController
{
    private const float LimitSeconds = 10;

    private float _ticker;
    private bool _active;

    protected override void OnEnter()
    {
        (_ticker, _active) = (0, true);
        Entered();
    }

    protected override void OnExit()
    {
        _active = false;
        Exited();
    }

    protected override void Update()
    {
        if (!_active)
            return;
        _ticker += Clock.UnscaledDeltaSeconds;
        if (_ticker >= LimitSeconds)
            GoToTitle();
    }

    protected void GoToTitle()
    {
        if (!_active)
            return;
        _active = false;
        Managers.Game.ReturnToTitleSplash(() => Managers.DialogManager.Remove(Name));
    }

    protected void PlayOn(float seconds)
    {
        if (!_active)
            return;
        _active = false;
        Managers.TimeManager.ContinueSession(TimeSpan.FromSeconds(seconds));
        Managers.DialogManager.Remove(Name);
    }
}

/// <summary>The time to play is over, unless a grown-up allows more.</summary>
public sealed class SessionOver_Ctrl : TimedQuestion
{
    public void EndSession() => GoToTitle();
    public void ContinueSession() => PlayOn(seconds: 180);

    protected override void OnEnter()
    {
        Managers.DialogManager.Remove("StillPlayingDialog");
        base.OnEnter();
    }
}

/// <summary>Nobody has touched anything for a while.</summary>
public sealed class StillPlaying_Ctrl : TimedQuestion
{
    public void HandleStartOver() => GoToTitle();
    public void HandleResume() => PlayOn(seconds: 30);
}
