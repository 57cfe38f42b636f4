namespace Pelmora.WorldProps.Reactions;

/// <summary>A gem that glows brighter with each tap, and fades by itself.</summary>
public sealed class GlowGemBehavior : Touchable
{
    private float _intensisty;
    private FrameTask? _fading;

    public required Sprite Glow { get; set; }

    /// <summary>A flat figure with the movement "hit".</summary>
    public required Template HitSpine { get; set; }
    public float IntensityPerTap { get; set; } = 50;

    /// <summary>It shines no brighter above this, only longer.</summary>
    public float MaxIntensity { get; set; } = 100;

    /// <summary>The intensity that it loses in a second.</summary>
    public float FadeRate { get; set; } = 35;

    public override void Activate(Vector2 position, Vector3 hitPoint, ActivateType type)
    {
        base.Activate(position, hitPoint, type);
        _intensisty += IntensityPerTap;
        if (_fading is not { Running: true })
            _fading = Run(Fade());
        PlayHitAnim(hitPoint);
    }

    public void PlayHitAnim(Vector3 hitPoint) => CrystalHit.ShowMark(HitSpine, Node, hitPoint);

    private IEnumerator<Step> Fade()
    {
        Glow.Node.IsSwitchedOn = true;
        for (; _intensisty > 0; _intensisty -= Clock.DeltaSeconds * FadeRate)
        {
            Glow.Color = Color.White.WithAlpha(MathF.Min(_intensisty / MaxIntensity, 1));
            yield return Step.NextFrame;
        }

        (_intensisty, Glow.Color, Glow.Node.IsSwitchedOn) = (0, Color.White.WithAlpha(0), false);
    }
}
