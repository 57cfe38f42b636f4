namespace Pelmora.Activities.Arcade.Critters;

/// <summary>Its back, which glows, flashes at each bite, and flickers over into a new colour.</summary>
public sealed partial class SnakePlayer
{
    private const float FlashSeconds = 0.5f;

    private int _colorId;
    private int _newColorId;
    private float _glowTimer;
    private float _extraGlow;

    public required Sprite Back { get; set; }

    /// <summary>Lies over the back during a flash or a change, and adds its light.</summary>
    public required Sprite BackTransition { get; set; }

    /// <summary>The back, for each colour.</summary>
    [OneForEach(typeof(SnakeEnvironment), nameof(SnakeEnvironment.ColorSounds))]
    public required IReadOnlyList<Picture> ColorSprites { get; set; }
    public Color LowColor { get; set; } = Color.White;
    public Color HighColor { get; set; } = Color.White;
    public Color ExtraColor { get; set; } = Color.White;

    /// <summary>Once it crawls, the flash after the bite carries the change out.</summary>
    public void SetColor(int colorId, Color color)
    {
        _newColorId = colorId;
        if (!Started)
            TakeNewColor();
    }

    public IEnumerator<Step> ExtraGlow()
    {
        BackTransition.Enabled = true;
        yield return During(FlashSeconds, time =>
        {
            _extraGlow = float.CosPi(time / FlashSeconds / 2);
            BackTransition.Color = new(_extraGlow, _extraGlow, _extraGlow);
        });
        (_extraGlow, BackTransition.Enabled) = (0, false);
        if (_colorId == _newColorId)
            yield break;

        (BackTransition.Enabled, BackTransition.Picture, Back.Picture) =
            (true, ColorSprites[_colorId], ColorSprites[_newColorId]);
        var (x, y) = (Chance.Range(0f, 10000), Chance.Range(0f, 10000));
        yield return During(FlashSeconds, time =>
        {
            var old = Math.Clamp(Noise.Perlin(x + 7 * time, y), 0, 1);
            var color = Color.Lerp(LowColor, HighColor, Math.Clamp(Noise.Perlin(x + 7 * time, y + 1000), 0, 1));
            (BackTransition.Color, Back.Color) = (Dimmed(color, old), Dimmed(color, 1 - old));
        });
        TakeNewColor();
        BackTransition.Enabled = false;
    }

    protected override void SetOrder(int order)
    {
        base.SetOrder(order);
        Back.Order = BackTransition.Order = order + 1;
    }

    private static Color Dimmed(Color color, float share) => color * new Color(share, share, share, share);

    private void TakeNewColor()
    {
        _colorId = _newColorId;
        Wear(_colorId);
        Back.Picture = BackTransition.Picture = ColorSprites[_colorId];
    }

    private void Glow()
    {
        _glowTimer = (_glowTimer + Clock.DeltaSeconds * 3.3f) % MathF.Tau;
        // In the middle of a change, the new colour flickers up by itself.
        if (Back.Picture == BackTransition.Picture)
            Back.Color = Color.Lerp(Color.Lerp(LowColor, HighColor, (MathF.Sin(_glowTimer) + 1) / 2), ExtraColor, _extraGlow);
    }
}
