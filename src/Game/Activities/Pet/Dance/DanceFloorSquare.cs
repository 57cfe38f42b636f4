namespace Pelmora.Activities.Pet.Dance;

/// <summary>The light in one square of the floor.</summary>
public sealed class DanceFloorSquare : Component
{
    private const float TintOpacity = 0.75f;
    private const float GlowOpacity = 0.65f;
    private const float LightOpacity = 0.5f;

    private Color _color;
    private bool _on;
    private KivTween.Set? _fadeAnim;

    public required Sprite TintLayer { get; set; }
    public required Sprite GlowLayer { get; set; }
    public required Sprite LightLayer { get; set; }

    /// <summary>Its place in the floor, row by row.</summary>
    public int Index { get; set; }

    /// <summary>One that is on keeps its colour.</summary>
    public void TurnOn(Color color)
    {
        if (_on)
            return;
        (_color, _on, Node.IsSwitchedOn) = (color, true, true);
        StartFade(0.2f);
    }

    public void TurnOff()
    {
        if (!_on)
            return;
        _on = false;
        StartFade(0.1f);
    }

    public void Fade(float progress)
    {
        var light = Math.Clamp(_on ? progress : 1 - progress, 0, 1);
        TintLayer.Color = _color.WithAlpha(light * TintOpacity);
        GlowLayer.Color = Color.White.WithAlpha(light * GlowOpacity);
        LightLayer.Color = Color.White.WithAlpha(light * LightOpacity);
    }

    private void StartFade(float seconds)
    {
        // When the only instrument is replaced, a square goes off and on in one frame; the first fade must not hide it then.
        _fadeAnim?.Kill();
        Fade(0);
        _fadeAnim =
            Tween.StepFunction(Fade, seconds, EaseType.Linear, () => (_fadeAnim, Node.IsSwitchedOn) = (null, _on), tag: "fade");
    }
}
