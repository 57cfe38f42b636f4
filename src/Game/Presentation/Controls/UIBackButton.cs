using Pelmora.Engine.Interface.Pointers;

namespace Pelmora.Presentation.Controls;

/// <summary>
/// Lets the escape key press the button on its node. Of several, only the uppermost answers: a message closes, and what lies
/// under it stays.
/// </summary>
public sealed class UIBackButton : Component, ILeadsBack
{
    private const double PauseSeconds = 0.5;

    private double _readyAt;

    public float RestSeconds { get; set; }

    protected override void OnEnabled() => EscapeKey.Current.Buttons.Insert(0, this);
    protected override void OnDisabled() => EscapeKey.Current.Buttons.Remove(this);

    protected override void Update()
    {
        if (EscapeKey.Current.AwaitsAnswer && this == EscapeKey.Current.Uppermost)
            Answer();
    }

    private void Answer()
    {
        EscapeKey.Current.MarkAnswered();
        if (Clock.Seconds < _readyAt
            || Managers.LocationManager.CurrentLocation is null or { IsExiting: true } or { IsInactive: true })
            return;

        _readyAt = Clock.Seconds + PauseSeconds;
        if (Find<BtnUtil>() is { ClickAction.IsBound: true } springy)
            springy.ClickAction.Invoke(springy);
        if (Find<Button>() is { IsUsable: true } button)
            button.Clicked.Invoke();
    }
}
