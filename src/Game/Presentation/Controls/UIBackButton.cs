using Pelmora.Engine.Interface;

namespace Pelmora.Presentation.Controls;

/// <summary>Lets the escape key press the button on its node. Of several, only the uppermost answers: a message closes, and what lies under it stays.</summary>
public sealed class UIBackButton : Component
{
    private const double PauseSeconds = 0.5;

    private double _readyAt;

    private static Rivals All => App.Current.Get<Rivals>();

    protected override void OnEnabled() => All.Buttons.Insert(0, this);
    protected override void OnDisabled() => All.Buttons.Remove(this);

    protected override void Update()
    {
        if (InputState.Current.WasPressed("Escape") && All.AnsweredInFrame != Clock.Frame && this == All.Uppermost)
            Answer();
    }

    private void Answer()
    {
        // The press may uncover another one, which has yet to look at the key.
        All.AnsweredInFrame = Clock.Frame;
        if (Clock.Seconds < _readyAt || Managers.LocationManager.CurrentLocation is null or { IsExiting: true } or { IsInactive: true })
            return;

        _readyAt = Clock.Seconds + PauseSeconds;
        if (Find<Button>() is { IsUsable: true } button)
            button.Clicked.Invoke();
        if (Find<BtnUtil>() is { ClickAction.IsBound: true } springy)
            springy.ClickAction.Invoke(springy);
    }

    private sealed class Rivals
    {
        /// <summary>The latest to show comes first.</summary>
        public List<UIBackButton> Buttons { get; } = [];

        public long AnsweredInFrame { get; set; } = -1;

        public UIBackButton? Uppermost => Buttons.MaxBy(button => button.Node.FindInParents<Canvas>()?.Order ?? 0);
    }
}
