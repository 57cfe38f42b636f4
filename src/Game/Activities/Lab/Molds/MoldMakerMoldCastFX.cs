using Pelmora.Engine.Animation;

namespace Pelmora.Activities.Lab.Molds;

/// <summary>Pours into a mould.</summary>
public sealed class MoldMakerMoldCastFX : SimpleEffect
{
    private static readonly Vector3 OutOfSight = new(-100, 0, 0);

    public required Skeleton SkeletonAnim { get; set; }

    protected override IEnumerable<Drawable> FadingParts => [SkeletonAnim];

    public void SetColor(Color color) => SkeletonAnim.Color = color.WithAlpha(1);

    protected override IEnumerator<Step> PlayEffect()
    {
        // Until its first step the figure stands as it was drawn, all poured out.
        var place = Node.LocalPosition;
        Node.LocalPosition = OutOfSight;
        yield return Step.NextFrame;
        Node.LocalPosition = place;
        yield return Step.Through(base.PlayEffect());
    }
}
