namespace Pelmora.WorldProps.Weathers;

/// <summary>Coloured snow.</summary>
public sealed class WeatherSnow : SwitchedWeather
{
    /// <summary>The last of them keeps some white, so that it is still snow in any colour.</summary>
    public required IReadOnlyList<Particles> Particle { get; set; }
    public required IReadOnlyList<ColorRange> Palette { get; set; }

    public override void SetNewColor(int color)
    {
        if (Palette.ElementAtOrDefault(color) is not { } range)
            return;
        Particle.SkipLast(1).StartBetween(range.Min, range.Max);
        Particle.TakeLast(1).StartBetween(Color.White, range.Max);
    }

    protected override void Begin() => Particle.Play();

    protected override void End() => Particle.Stop();
}
