namespace Pelmora.WorldProps.Habitats.Jungle;

/// <summary>A dark thicket in which one pair of eyes after another blinks.</summary>
public sealed class JungleEyes : Touchable
{
    public IReadOnlyList<SkeletonUtil> Eyes { get; set; } = [];

    /// <summary>The seconds from one pair to the next.</summary>
    public float Interval { get; set; } = 0.3f;

    public override void Activate(Vector2 position, Vector3 hitPoint, ActivateType type)
    {
        foreach (var (i, eyes) in Eyes.Index())
        {
            Tween.Wait(Interval * i, () =>
            {
                eyes.Node.IsSwitchedOn = true;
                eyes.PlayAnimation("animation", loop: false, () => eyes.Node.IsSwitchedOn = false);
            });
        }
    }
}
