using Pelmora.Engine.Animation;
using Pelmora.WorldProps.Dyes;

namespace Pelmora.WorldProps.Weathers;

/// <summary>What is in the tank of the weather station. It takes a new colour step by step, and sloshes at a new weather.</summary>
public sealed class WeatherStationLiquid : Weather
{
    private const float Opacity = 0.9f;

    private TankDye? _target;
    private FrameTask? _coloring;

    public required IReadOnlyList<Drawable> MeshRender { get; set; }
    public required IReadOnlyList<Drawable> BubbleRenderers { get; set; }
    public required Particles BurstBubbles { get; set; }
    public required Particles BurstDye { get; set; }
    public required Animator Animator { get; set; }
    public required IReadOnlyList<TankDye> Palette { get; set; }
    public int LerpSteps { get; set; } = 10;
    public float LerpTime { get; set; } = 2;

    public override void SetNewColor(int color)
    {
        _target = Palette.ElementAtOrDefault(color) ?? _target ?? Palette[0];
        _coloring?.Stop();
        _coloring = Run(InSteps(LerpSteps, LerpTime, _target.ChangeOf(MeshRender, BubbleRenderers, Opacity).Show));
        BurstDye.StartIn(_target.DyeColor);
        BurstDye.Play();
    }

    public override void ActivateWeather(bool isOn)
    {
        BurstBubbles.Play();
        Animator.SetTrigger("Slosh");
    }
}
