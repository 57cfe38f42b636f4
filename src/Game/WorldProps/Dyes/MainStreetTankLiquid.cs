/*
 * Fades the tank's water and bubbles to the dye whose number SetColor is given. The last valid dye
 * stays in _target and the latest fade in _transition, so that a later call can fall back on the
 * one and stop the other.
 */
namespace Pelmora.WorldProps.Dyes;

/// <summary>The colour tank of the main street: its water and the bubbles in and above it take the dye of its buttons.</summary>
public sealed class MainStreetTankLiquid : Component
{
    private const float TransitionSeconds = 1;

    private Dye _target;
    private FrameTask? _transition;

    public required DyeColors MainColor { get; set; }
    public required DyeColors EdgeColor { get; set; }
    public required Drawable TankWaterRenderer { get; set; }
    public required DyeColors BubbleColor { get; set; }
    public required IReadOnlyList<Drawable> BubbleRenderers { get; set; }
    public required DyeColors BubbleFloatingColor { get; set; }
    public required IReadOnlyList<Particles> FloatingBubbles { get; set; }
    public required DyeColors DyeColor { get; set; }
    public IReadOnlyList<Particles> BurstDye { get; set; } = [];

    public void SetColor(int color)
    {
        Managers.SoundManager.PlaySound("Cloud_Color_Changing_Tank");
        Managers.SoundManager.PlaySound("Color_Tank_Color_Button");
        if (Enum.IsDefined((Dye)color))
            _target = (Dye)color;
        // Clear water, 0, comes without a burst, and so does an unknown number, which fades to the
        // dye kept in _target.
        if ((Dye)color is >= Dye.Red and <= Dye.White)
        {
            BurstDye.StartIn(DyeColor.Of(_target));
            BurstDye.Play();
        }

        // Serves as both ends of the range below, so the floating bubbles get one even colour.
        var floating = BubbleFloatingColor.Of(_target);
        var change = new ColorChange()
            .AddTank([TankWaterRenderer], MainColor.Of(_target), EdgeColor.Of(_target), DyeColors.OpacityOf(_target))
            .Add(BubbleRenderers, "_TintColor", BubbleColor.Of(_target))
            .Add(FloatingBubbles, floating, floating);
        _transition?.Stop();
        _transition = Run(Gradually.Over(TransitionSeconds, change.Show));
    }
}
