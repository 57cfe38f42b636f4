namespace Pelmora.WorldProps.Habitats.Jungle;

/// <summary>A ladybug, which turns to where it walks and kicks its legs when it is lifted.</summary>
public sealed class LadyBugBehaviour : WalkingCritter
{
    protected override string IdleAnimation => "bug idle";

    public override void StartDrag(Vector2 position)
    {
        base.StartDrag(position);
        Spine.PlayAnimation("bug pick up", loop: true, timeScale: WalkingPace);
    }

    /// <summary>It comes from the layout, and the map takes it up.</summary>
    protected override void OnStart() { }

    protected override void Walk(bool toTheRight)
    {
        Spine.Node.LocalScale = new(toTheRight ? 0.5f : -0.5f, 0.5f, 0.5f);
        Spine.Node.LocalPosition = new(toTheRight ? -0.544f : 0.53f, -0.171f, 0);
        Spine.PlayAnimation("bug walk", loop: true, timeScale: WalkingPace);
    }

    protected override void SortByDepth()
    {
        if (Initialized && Spine.Node.Position.Z <= Map.SpriteSortBackWall)
            CrabRenderer.Order = Map.GetSpriteOrder(Spine.Node.Position);
    }
}
