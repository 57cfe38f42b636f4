namespace Pelmora.WorldProps.Reactions;

/// <summary>A spotlight that shines in another colour at every touch.</summary>
public sealed class ColorChangeSpotlight : HueWalker
{
    public required Particles PSLensColor { get; set; }
    public required Particles PSLightGlow { get; set; }
    public required Particles PSLightGlowBillboard { get; set; }
    public required Particles PSLightBrightCore { get; set; }
    public required Particles PSLightShaft { get; set; }

    // The share of the saturation that the bright core keeps, and the lens.
    public float Desaturate { get; set; } = 0.4f;
    public float CoreDesaturate { get; set; } = 0.4f;

    /// <summary>How far the hue of the lens may lie from that of the light.</summary>
    public float HueShiftMax { get; set; }

    private Particles[] Lights => [PSLensColor, PSLightGlow, PSLightGlowBillboard, PSLightBrightCore, PSLightShaft];

    public override void Touch(Vector2 position, Vector3 hitPoint)
    {
        base.Touch(position, hitPoint);
        Lights.Extinguish();
        NewColor();
        Lights.Play();
    }

    public void NewColor()
    {
        WalkOn();
        Lights.StartIn(Color.FromHsv(Hue, Saturation, 1));
        PSLightBrightCore.StartIn(Color.FromHsv(Hue, Saturation * Desaturate, 1));
        PSLensColor.StartIn(
            Color.FromHsv(Wrapped(Hue + Chance.Range(-HueShiftMax, HueShiftMax)), Saturation * CoreDesaturate, 1));
    }

    protected override void OnStart()
    {
        base.OnStart();
        NewColor();
        Lights.Play();
    }
}
