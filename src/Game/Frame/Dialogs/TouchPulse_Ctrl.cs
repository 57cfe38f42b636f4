namespace Pelmora.Frame.Dialogs;

/// <summary>Shows a ripple where a finger has chosen something.</summary>
public static class TouchPulse
{
    /// <summary>At a place of the screen; nothing happens while the ripples are not loaded.</summary>
    public static void Pulse(Vector2 screen) =>
        (Managers.DialogManager.GetDialog("TouchPulseDialog") as TouchPulse_Ctrl)?.Pulse(screen);
}

/// <summary>Holds the ripples.</summary>
public sealed class TouchPulse_Ctrl : DialogController
{
    public void Pulse(Vector2 screen)
    {
        if (Node.FindInParents<Canvas>()?.PointOn(Node, screen) is { } point)
            AddModule<TouchPulseModule>("TouchPulseModule", Node, point);
    }
}

/// <summary>One ripple.</summary>
public sealed class TouchPulseModule : DialogModule
{
    private const float LifeSeconds = 3;

    private float _timer;

    protected override void Update()
    {
        _timer += Clock.UnscaledDeltaSeconds;
        if (_timer >= LifeSeconds)
            Parent.DestroyModule(this);
    }
}

/// <summary>Grows and fades, once.</summary>
public sealed class Ripple : Component
{
    public float Seconds { get; set; } = 0.6f;

    protected override void OnEnabled()
    {
        Node.LocalScale = new(0.3f, 0.3f, 1);
        Tween.ScaleTo(Node, new Vector3(1, 1, 1), Seconds, EaseType.EaseOutQuad);
        if (Find<CanvasGroup>() is { } group)
            Tween.StepFunction(share => group.Alpha = 1 - share, Seconds, EaseType.EaseInQuad);
    }
}
