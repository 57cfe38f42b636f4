using Pelmora.Engine.Texts;

namespace Pelmora.Parents.Debug;

/// <summary>A switch whose knob slides. Touches are ignored while it does.</summary>
public sealed class DebugToggleButton : Component
{
    private const float Way = 100;
    private const float SlideSeconds = 0.3f;
    private const float FadeSeconds = 0.15f;
    private static readonly Vector2 PlaceWhenOn = new(-44, 0);

    private readonly Color _onText = Color.White;
    private Color _offText;
    private Action<bool>? _toggleAction;
    private bool _on;
    private bool _busy;

    public required Image Backing { get; set; }
    public required Image Slider { get; set; }
    public required Text Label { get; set; }
    public required Text On { get; set; }
    public required Text Off { get; set; }
    public Color OnColor { get; set; } = new(0, 0.8f, 0.23f);
    public Color OffColor { get; set; } = new(0, 0.8f, 0.23f, 0);

    public void Initialize(Action<bool> action, bool isOn, string caption)
    {
        (_toggleAction, _on, Label.Content, _offText) = (action, isOn, caption, Off.Color);
        On.Color = _onText with { A = isOn ? 1 : 0 };
        Off.Color = _offText with { A = isOn ? 0 : _offText.A };
        Backing.Color = isOn ? OnColor : OffColor;
        Slider.Node.UseBox().Place = isOn ? PlaceWhenOn : PlaceWhenOn - new Vector2(Way, 0);
    }

    public void Toggle()
    {
        if (_busy)
            return;
        _busy = true;
        _on = !_on;
        _toggleAction?.Invoke(_on);
        var set = Tween.CreateSet("anim", () => _busy = false);
        set.AddTrack(0).AddLocalMoveBy(Slider.Node, new(_on ? Way : -Way, 0, 0), SlideSeconds, EaseType.EaseOutQuad);
        set.AddTrack(1).AddStepFunction(ToggleStep, SlideSeconds, EaseType.Linear);
        set.AddTrack(2).AddStepFunction(FadeOutText, FadeSeconds, EaseType.Linear);
        set.AddTrack(3).AddStepFunction(FadeInText, FadeSeconds, EaseType.Linear);
        set.Play();
    }

    private void ToggleStep(float share) =>
        Backing.Color = Color.Lerp(_on ? OffColor : OnColor, _on ? OnColor : OffColor, Math.Clamp(share, 0, 1));

    private void FadeOutText(float share) => Fade(!_on, 1 - share);
    private void FadeInText(float share) => Fade(_on, share);

    private void Fade(bool isOnWord, float alpha) =>
        (isOnWord ? On : Off).Color = (isOnWord ? _onText : _offText) with { A = alpha };
}
