/*
 * Copies its things once, notes each alpha when the clip starts, and on every step blends from
 * there to the one shared target, reading the rest of the colour afresh so that changes made
 * elsewhere survive.
 */
namespace Pelmora.Frame.Tweens;

/// <summary>Brings the alpha of several graphics, sprites or other drawn things to a target; their colours stay.</summary>
internal sealed class FadeTweenClip(IEnumerable<Component> things, float target, float time, EaseType ease, Action? end)
    : KivTweenClip(time, ease, end)
{
    /// <summary>
    /// A copy, so index i keeps matching _origins even if the caller's collection changes later.
    /// </summary>
    private readonly Component[] _things = [.. things];
    private float[] _origins = [];

    public override KivTweenType TweenType => KivTweenType.UIFadeTo;

    private protected override bool IsEmpty => _things.Length == 0;

    private protected override void OnStart() => _origins = [.. _things.Select(thing => ColorOf(thing).A)];

    private protected override void Apply(float progress)
    {
        for (var i = 0; i < _things.Length; i++)
        {
            // The blend is not clamped: from 0 to 1, a progress of 1.1 gives 1.1.
            var color = ColorOf(_things[i]).WithAlpha(float.Lerp(_origins[i], target, progress));
            if (_things[i] is { IsDestroyed: true })
                continue;
            if (_things[i] is Graphic graphic)
                graphic.Color = color;
            else
                ((Drawable)_things[i]).Color = color;
        }
    }

    private static Color ColorOf(Component thing) => thing is Graphic graphic ? graphic.Color : ((Drawable)thing).Color;
}
