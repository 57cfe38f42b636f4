namespace Pelmora.WorldProps.Reactions;

/// <summary>A wall of crystal that shows a mark where it is hit, and does nothing else.</summary>
public sealed class CrystalHit : Touchable
{
    private const float MarkLift = 0.2f;

    /// <summary>A flat figure with the movement "hit".</summary>
    public required Template HitSpine { get; set; }

    public override void Activate(Vector2 position, Vector3 hitPoint, ActivateType type) => ShowMark(HitSpine, Node, hitPoint);

    internal static void ShowMark(Template template, Node parent, Vector3 hitPoint)
    {
        var mark = template.Spawn(parent);
        mark.IsSwitchedOn = true;
        mark.Position = hitPoint + Vector3.UnitY * MarkLift;
        mark.Get<SkeletonUtil>().PlayAnimation("hit", loop: false, mark.Destroy);
    }

    protected override void OnStart() { }
}
