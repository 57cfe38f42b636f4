/*
 * Fades its renderers out after the first touch by a runner: OnRunnerEnter starts it, Update
 * lowers the alpha each frame.
 */
namespace Pelmora.Activities.Arcade.RainbowRush.Contents;

/// <summary>Fades away at a touch, such as a cloud across the slide.</summary>
public sealed class RainbowRushVanishCollider : Component, IMetByRunner
{
    private const float AlphaPerSecond = 10;

    private bool _isFading;
    private bool _wasTouched;
    private float _alpha = 1;

    public required IReadOnlyList<Drawable> Renderers { get; set; }

    public void OnRunnerEnter()
    {
        // Later touches change nothing, as _wasTouched stays true.
        _isFading |= !_wasTouched;
        _wasTouched = true;
    }

    protected override void Update()
    {
        if (!_isFading)
            return;
        // From 1 at 10 per second, this reaches 0 in about a tenth of a second.
        _alpha = MathF.Max(_alpha - AlphaPerSecond * Clock.DeltaSeconds, 0);
        _isFading = _alpha > 0;
        foreach (var renderer in Renderers)
            renderer.Color = renderer.Color.WithAlpha(_alpha);
    }
}
