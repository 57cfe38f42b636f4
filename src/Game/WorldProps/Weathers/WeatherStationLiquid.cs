/*
 * Shows the chosen colour in the tank and answers a change of weather with movement. SetNewColor
 * builds one change for tank and bubbles and runs it in steps, while the dye bursts at once.
 * ActivateWeather leaves the colours alone.
 */
using Pelmora.Engine.Animation;

namespace Pelmora.WorldProps.Weathers;

/// <summary>
/// What is in the tank of the weather station. It takes a new colour step by step, and sloshes at a new weather.
/// </summary>
public sealed class WeatherStationLiquid : Weather
{
    private const float Opacity = 0.9f;

    private WeatherColor _target;
    private FrameTask? _coloring;

    public required IReadOnlyList<Drawable> MeshRender { get; set; }
    public required IReadOnlyList<Drawable> BubbleRenderers { get; set; }
    public required Particles BurstBubbles { get; set; }
    public required Particles BurstDye { get; set; }
    public required Animator Animator { get; set; }
    public required WeatherColors MainColor { get; set; }
    public required WeatherColors EdgeColor { get; set; }
    public required WeatherColors BubbleColor { get; set; }
    public required WeatherColors DyeColor { get; set; }
    public int LerpSteps { get; set; } = 10;
    public float LerpTime { get; set; } = 2;

    public override void SetNewColor(int color)
    {
        // An undefined number keeps the former target, and the fade and the dye then use that one.
        if (Enum.IsDefined((WeatherColor)color))
            _target = (WeatherColor)color;
        var change = new ColorChange()
            .AddTank(MeshRender, MainColor.Of(_target), EdgeColor.Of(_target), Opacity)
            .Add(BubbleRenderers, "_TintColor", BubbleColor.Of(_target));
        // The running fade must stop first, or two would write to the same renderers with
        // different targets.
        _coloring?.Stop();
        _coloring = Run(InSteps(LerpSteps, LerpTime, change.Show));
        BurstDye.StartIn(DyeColor.Of(_target));
        BurstDye.Play();
    }

    /// <summary>
    /// The argument is not read, so switching on and switching off both slosh.
    /// </summary>
    public override void ActivateWeather(bool isOn)
    {
        BurstBubbles.Play();
        Animator.SetTrigger("Slosh");
    }
}
