namespace Pelmora.WorldProps.Dyes;

/// <summary>The colour tank of the main street: its water and the bubbles in and above it take the dye of its buttons.</summary>
public sealed class MainStreetTankLiquid : Component
{
    private const float TransitionSeconds = 1;

    private Dye _target;
    private FrameTask? _transition;

    public required IReadOnlyList<BubblingDye> Palette { get; set; }
    public required Drawable TankWaterRenderer { get; set; }
    public required IReadOnlyList<Drawable> BubbleRenderers { get; set; }
    public required IReadOnlyList<Particles> FloatingBubbles { get; set; }
    public IReadOnlyList<Particles> BurstDye { get; set; } = [];

    public void SetColor(int color)
    {
        Managers.SoundManager.PlaySound("Cloud_Color_Changing_Tank");
        Managers.SoundManager.PlaySound("Color_Tank_Color_Button");
        if (Enum.IsDefined((Dye)color))
            _target = (Dye)color;

        var dye = Palette[(int)_target];
        if ((Dye)color is >= Dye.Red and <= Dye.White)
        {
            BurstDye.StartIn(dye.DyeColor);
            BurstDye.Play();
        }

        var change = dye.ChangeOf([TankWaterRenderer], BubbleRenderers, TankDye.OpacityOf(_target))
            .Add(FloatingBubbles, dye.BubbleFloatingColor, dye.BubbleFloatingColor);
        _transition?.Stop();
        _transition = Run(Gradually.Over(TransitionSeconds, change.Show));
    }

    public sealed class BubblingDye : TankDye
    {
        public required Color BubbleFloatingColor { get; set; }
    }
}
