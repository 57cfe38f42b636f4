namespace Pelmora.WorldProps.Reactions;

/// <summary>A toy whose colour steps on round the circle of hues, so that each one differs from the last.</summary>
public abstract class HueWalker : Touchable
{
    public float HueVarianceMin { get; set; } = 0.15f;
    public float HueVarianceMax { get; set; } = 0.3f;
    public float SaturationMin { get; set; } = 0.6f;
    public float SaturationMax { get; set; } = 0.9f;

    /// <summary>From 0 to 1.</summary>
    public float Hue { get; private set; }
    public float Saturation { get; private set; }

    protected static float Wrapped(float hue) => hue - MathF.Floor(hue);

    protected override void OnStart()
    {
        base.OnStart();
        Hue = Chance.Range(0f, 1);
    }

    protected void WalkOn()
    {
        Hue = Wrapped(Hue + Chance.Range(HueVarianceMin, HueVarianceMax));
        Saturation = Chance.Range(SaturationMin, SaturationMax);
    }
}
