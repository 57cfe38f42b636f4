/*
 * Once a second of unscaled time, Update either refreshes the shown time or checks whether 30
 * seconds or less remain, which slides the clock in. Arriving at a location makes the same check
 * at once, and leaving one or closing the dialog slides the clock out. All paths share one flag,
 * so repeated calls to show or hide do nothing.
 */
using Pelmora.Engine.Texts;

namespace Pelmora.Frame.Dialogs;

/// <summary>A small clock that looks in from above during the last half minute of a limited session.</summary>
public sealed class SessionCountdown_Ctrl : DialogController
{
    private const float HiddenHeight = 200;
    private const float SlideSeconds = 0.4f;
    private const double WarningSeconds = 30;

    private KivTween.Set? _slideAnim;
    private float _ticker;
    private bool _showing;

    public required Node Container { get; set; }
    public required Text Ticker { get; set; }

    private static TimeSpan Remaining => Managers.TimeManager.SessionTimeRemaining;

    public void ShowCount()
    {
        if (_showing)
            return;
        _showing = true;
        // Fills in the time now, since the next tick may be almost a second away.
        ShowTime();
        Slide(HiddenHeight, 0, EaseType.EaseOutBack);
    }

    public void HideCount()
    {
        if (!_showing)
            return;
        _showing = false;
        Slide(0, HiddenHeight, EaseType.EaseInQuad);
    }

    protected override void OnInitialize()
    {
        Container.UseBox().Place = new(0, HiddenHeight);
        Listen(SignalType.LocationEnterFinishing, HandleArrival);
        Listen(SignalType.LocationLeaving, HandleLeaving);
    }

    protected override void OnExit()
    {
        HideCount();
        Exited();
    }

    protected override void Update()
    {
        _ticker += Clock.UnscaledDeltaSeconds;
        if (_ticker < 1)
            return;
        // Keeps the fraction: 1.02 becomes 0.02, so late frames add no drift.
        _ticker--;
        if (_showing)
            ShowTime();
        else
            ShowWhenShort();
    }

    private void HandleArrival(string from, string to) => ShowWhenShort();
    private void HandleLeaving(LocationController location) => HideCount();

    private void ShowWhenShort()
    {
        if (Remaining.TotalSeconds <= WarningSeconds)
            ShowCount();
    }

    /// <summary>
    /// Cuts off fractions: 29.9 seconds reads 00:29.
    /// </summary>
    private void ShowTime() => Ticker.Content = Remaining.ToString(@"mm\:ss");

    private void Slide(float from, float to, EaseType ease)
    {
        // Ends a slide still under way, so that two never move the container together.
        _slideAnim?.Kill();
        Container.UseBox().Place = new(0, from);
        _slideAnim = Tween.UIMoveBy(Container, new(0, to - from), SlideSeconds, ease);
    }
}
