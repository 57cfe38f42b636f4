namespace Pelmora.WorldProps.Habitats.Cave;

/// <summary>An ice cube, which melts when it is put down outside the cold corner of the cave.</summary>
public sealed class IceCube : EnvObject
{
    private const float ColdUntilX = -29;

    /// <summary>At a scale of nothing, its shadow could not be put anywhere.</summary>
    private const float Unseen = 0.001f;

    private IceCubeMaker? _maker;

    public required SkeletonUtil IceCubeAnimation { get; set; }

    public void SetUp(IceCubeMaker maker)
    {
        (_maker, MoveTarget.LocalScale) = (maker, new(Unseen));
        ShadowManager?.Sprite.SetAlpha(0);
        ShadowManager?.FadeShadow(fadeIn: true, 0.5f);
        Tween.ScaleTo(MoveTarget, RestScale, 0.5f, EaseType.EaseInOutBack, delay: 0.5f, tag: "cube");
    }

    public override void EndDrop()
    {
        base.EndDrop();
        if (MoveTarget.Position.X <= ColdUntilX)
            return;

        Managers.SoundManager.PlaySound("Cave_IceCubeMelt");
        Movable = false;
        ShadowManager?.FadeShadow(fadeIn: false, 1);
        _maker?.ImDead(this);
        IceCubeAnimation.PlayAnimation("melt", loop: false, () =>
        {
            Log.Message("DeleteMe");
            RemoveFromScene();
        });
    }
}
