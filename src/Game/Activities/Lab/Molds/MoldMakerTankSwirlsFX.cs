/*
 * Drives the layers of a swirl and the gravity of the tank's bubbles from one tween that lasts
 * EffectTime. PlayEffect starts it, Stir turns its progress into values, and CalmBubbles takes the
 * gravity away at the end or on Despawn. The bubbles belong to the tank, which hands them over
 * before Setup; without them only the layers move.
 */
namespace Pelmora.Activities.Lab.Molds;

/// <summary>One layer of a swirl. Each pair of numbers is what it begins and ends with.</summary>
public sealed class MoldMakerTankSwirlSetting
{
    public Vector2 UScrollSpeed { get; set; }
    public Vector2 VScrollSpeed { get; set; }
    public Vector2 FadeAmount { get; set; }
    public Curve ScrollerCurve { get; set; } = Curve.Linear;
    public required UVScroller Scroller { get; set; }
    public required Drawable Mesh { get; set; }
    public string ColorShaderProp { get; set; } = "_Color";
    public string FadeShaderProp { get; set; } = "_FadeAmount";
}

/// <summary>A new colour winds through the tank, and stirs up its bubbles.</summary>
public sealed class MoldMakerTankSwirlsFX : SimpleEffect
{
    private KivTween.Set? _motion;

    public EaseType AnimateEase { get; set; }
    public List<MoldMakerTankSwirlSetting> Settings { get; set; } = [];
    public Vector2 TankBubblesXForce { get; set; } = new(0, -50);
    public Vector2 TankBubblesYForce { get; set; } = new(0, -1);
    public Curve TankBubblesCurve { get; set; } = Curve.Linear;
    public float ColorShiftAmount { get; set; } = 0.2f;

    /// <summary>The bubbles of the tank that it is in.</summary>
    public Particles? TankBubblesFX { get; set; }

    public void SetColor(Color color)
    {
        // With the default amount the factor is 1.2 for a colour matched with black, otherwise
        // 0.8.
        var shade = ColorUtils.ShiftColor(color,
            1 + (ColorUtils.CompareColors(color, Color.Black) ? ColorShiftAmount : -ColorShiftAmount));
        foreach (var setting in Settings)
            setting.Mesh.OwnMaterials()[0].Set(setting.ColorShaderProp, shade);
    }

    public override void Despawn()
    {
        // The tween is stopped before the bubbles are calmed, or a later step could set their
        // gravity again.
        _motion?.Kill();
        CalmBubbles();
        base.Despawn();
    }

    protected override IEnumerator<Step> PlayEffect()
    {
        // Sets the opening values at once, so nothing left from an earlier run shows before the
        // first step.
        Stir(0);
        _motion?.Kill();
        _motion = Tween.StepFunction(Stir, EffectTime, AnimateEase, CalmBubbles);
        return base.PlayEffect();
    }

    /// <summary>
    /// The share is not clamped, so a curve that rises above 1 overshoots the second number.
    /// </summary>
    private static float Between(Vector2 pair, float share) => pair.X + (pair.Y - pair.X) * share;

    private void Stir(float progress)
    {
        foreach (var setting in Settings)
        {
            var share = setting.ScrollerCurve.At(progress);
            setting.Scroller.UScrollSpeed = Between(setting.UScrollSpeed, share);
            setting.Scroller.VScrollSpeed = Between(setting.VScrollSpeed, share);
            setting.Mesh.OwnMaterials()[0].Set(setting.FadeShaderProp, Between(setting.FadeAmount, share));
        }

        // With the default pairs, a strength of 0.5 gives a gravity of (-25, -0.5, 0).
        var strength = TankBubblesCurve.At(progress);
        TankBubblesFX?.Gravity = new(Between(TankBubblesXForce, strength), Between(TankBubblesYForce, strength), 0);
    }

    private void CalmBubbles() => TankBubblesFX?.Gravity = Vector3.Zero;
}
