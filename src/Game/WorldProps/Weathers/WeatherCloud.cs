/*
 * Fades the cloud to a new colour and lets its looping particles rush and calm down again.
 * SetNewColor and ActivateWeather each start a stepped routine of their own through InSteps, so a
 * colour change and a calming can run side by side, while a second one of the same kind replaces
 * the first.
 */
namespace Pelmora.WorldProps.Weathers;

/// <summary>The cloud over the weather station. It takes a new colour step by step, and billows at every change.</summary>
public sealed class WeatherCloud : Weather
{
    private WeatherColor _target;
    private FrameTask? _coloring;
    private FrameTask? _calming;

    public required IReadOnlyList<Drawable> MeshRender { get; set; }
    public IReadOnlyList<Drawable> ParticleRender { get; set; } = [];

    /// <summary>They burst at every change.</summary>
    public IReadOnlyList<Particles> ParticleEvent { get; set; } = [];
    public IReadOnlyList<Particles> ParticleTeleportPoof { get; set; } = [];
    public IReadOnlyList<Particles> ParticleLoop { get; set; } = [];
    public required WeatherColors Base { get; set; }
    public required WeatherColors Emissive { get; set; }

    public float NormalSpeed { get; set; } = 1;
    public float FastSpeed { get; set; } = 2;
    public int LerpSteps { get; set; } = 10;
    public float LerpTime { get; set; } = 2;
    public int LerpSpeedSteps { get; set; } = 10;
    public float LerpSpeedTime { get; set; } = 2;

    public void TeleportPoof() => ParticleTeleportPoof.Play();

    public override void SetNewColor(int color)
    {
        // A number that is no colour leaves _target as it was, and the fade goes to that colour
        // again.
        if (Enum.IsDefined((WeatherColor)color))
            _target = (WeatherColor)color;
        var change = new ColorChange()
            .Add(MeshRender, "_Color", Base.Of(_target))
            .Add(MeshRender, "_EmissionColor", Emissive.Of(_target))
            .Add(ParticleRender, "_BaseColor", Base.Of(_target))
            .Add(ParticleRender, "_EmissiveColor", Emissive.Of(_target));
        // Two fades at once would write different colours to the same materials in turn.
        _coloring?.Stop();
        _coloring = Run(InSteps(LerpSteps, LerpTime, change.Show));
    }

    /// <summary>
    /// Switching off bursts and rushes just like switching on, as isOn is not read.
    /// </summary>
    public override void ActivateWeather(bool isOn)
    {
        ParticleEvent.Play();
        _calming?.Stop();
        _calming = Run(InSteps(LerpSpeedSteps, LerpSpeedTime, Calm));
    }

    /// <summary>
    /// With the defaults the first step comes after 0.2 seconds with a share of 0.1 and a speed of
    /// 1.9; the tenth, after 2 seconds, is back at 1.
    /// </summary>
    private void Calm(float share)
    {
        foreach (var particles in ParticleLoop)
            particles.PlaySpeed = float.Lerp(FastSpeed, NormalSpeed, share);
    }
}
