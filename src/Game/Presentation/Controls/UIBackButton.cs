namespace Pelmora.Presentation.Controls;

/// <summary>Lets the escape key press the button on its node.</summary>
public sealed class UIBackButton : Component
{
    private const double PauseSeconds = 0.5;

    private double _readyAt;

    protected override void Update()
    {
        if (!InputState.Current.WasPressed("Escape") || Clock.Seconds < _readyAt
            || Managers.LocationManager.CurrentLocation is null or { IsExiting: true } or { IsInactive: true })
        {
            return;
        }

        _readyAt = Clock.Seconds + PauseSeconds;
        if (Find<Button>() is { IsUsable: true } button)
            button.Clicked.Invoke();
        if (Find<BtnUtil>() is { ClickAction.IsBound: true } springy)
            springy.ClickAction.Invoke(springy);
    }
}
