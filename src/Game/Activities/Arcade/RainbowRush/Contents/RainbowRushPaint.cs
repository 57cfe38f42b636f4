/*
 * Tints a puddle's renderers and, each time a runner enters, sends the puddle's colour as a
 * signal.
 */
namespace Pelmora.Activities.Arcade.RainbowRush.Contents;

/// <summary>A puddle that gives the pet its colour.</summary>
public sealed class RainbowRushPaint : Component, IMetByRunner
{
    private bool _isColorSet;

    public required IReadOnlyList<Drawable> Renderers { get; set; }
    public RainbowRushSimpleColorName Color { get; private set; }

    public void SetColor(RainbowRushSimpleColorName color)
    {
        (Color, _isColorSet) = (color, true);
        Tints.Tint(Renderers, color);
    }

    public void SetFogTexture(Texture fogTexture) => Tints.SetFogTexture(Renderers, fogTexture);

    public void OnRunnerEnter() => Signal.Send(SignalType.RainbowRushPaint, Color);

    protected override void OnStart()
    {
        // A colour given before the start is kept; a puddle without one takes one from
        // RandomPrimary here, so it has a colour to send.
        if (!_isColorSet)
            SetColor(RainbowRushSimpleColorMethods.RandomPrimary());
    }
}
