namespace Pelmora.WorldProps.Seasons;

/// <summary>
/// One icicle of a ledge. It is a single particle, of one shower while it grows, of another while it hangs, and of a third as it
/// falls.
/// </summary>
public sealed class Icicle : Component
{
    private FrameTask? _growing;

    public required Particles Sparkles { get; set; }
    public required Particles IcicleGrowing { get; set; }
    public required Particles IcicleHanging { get; set; }
    public required Particles IcicleDropping { get; set; }
    public float ThicknessMin { get; set; } = 1;
    public float ThicknessMax { get; set; } = 1;
    public float LengthMin { get; set; } = 1;
    public float LengthMax { get; set; } = 1;

    public float Thickness { get; private set; }
    public float Length { get; private set; }

    /// <summary>About the upright axis, in degrees.</summary>
    public int Rotation { get; private set; }

    public void Grow(float thicknessScale, float lengthScale)
    {
        Thickness = Chance.Range(ThicknessMin, ThicknessMax) * thicknessScale;
        Length = Chance.Range(LengthMin, LengthMax) * lengthScale;
        Rotation = Chance.Range(0, 360);
        Sparkles.Node.LocalScale = new(Thickness, Length, Thickness);
        foreach (var ice in (Particles[])[IcicleGrowing, IcicleHanging, IcicleDropping])
            (ice.Proportions, ice.Node.LocalAngles) = (Sparkles.Node.LocalScale, new(0, Rotation, 0));

        Vanish();
        IcicleGrowing.Play();
        Sparkles.Play();
        _growing = Run(HangWhenGrown());
    }

    public void Drop()
    {
        Vanish();
        IcicleDropping.Play();
        Sparkles.Extinguish();
    }

    private void Vanish()
    {
        _growing?.Stop();
        IcicleGrowing.Extinguish();
        IcicleHanging.Extinguish();
    }

    private IEnumerator<Step> HangWhenGrown()
    {
        yield return Step.Until(() => IcicleGrowing.IsOver);
        IcicleHanging.Play();
    }
}
