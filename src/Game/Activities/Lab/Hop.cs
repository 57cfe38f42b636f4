/*
 * Squashes and stretches its node through four scale steps, with a tap sound.
 */
namespace Pelmora.Activities.Lab;

/// <summary>The answer of something soft to a tap that does nothing else.</summary>
public sealed class Hop : Component
{
    private static readonly (Vector2 Shape, float Seconds)[] Shapes =
        [(new(1.2f, 0.7f), 0.1f), (new(0.9f, 1.2f), 0.12f), (new(1.06f, 0.94f), 0.1f), (Vector2.One, 0.1f)];

    private KivTween.Set? _hop;

    public void Play()
    {
        // A hop begun midway would take a squashed scale for the resting one.
        if (_hop is { Active: true })
            return;
        _hop = Tween.CreateSet("Hop");
        var (way, rest) = (_hop.AddTrack(0), Node.LocalScale);
        // Shapes multiply the resting scale, so the closing (1, 1) restores it.
        foreach (var (shape, seconds) in Shapes)
            way.AddScaleTo(Node, rest * new Vector3(shape, 1), seconds, EaseType.EaseOutQuad);
        _hop.Play();
        Managers.SoundManager.PlaySound("Lab_Tap");
    }
}
