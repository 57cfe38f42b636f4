namespace Pelmora.World.Objects;

/// <summary>What the mouth of a cannon needs of it.</summary>
public interface IHabitatCannon
{
    Node Pivot { get; }
    SkeletonUtil? Cannon { get; }

    void TiltUp();
    void TiltTo(Vector3 angles);
}

/// <summary>The mouth of a cannon: its load jumps in and is gone until the cannon fires it.</summary>
public sealed class InterceptCannon : DragIntercept
{
    private Vector3 _aim;

    public required IHabitatCannon Cannon { get; set; }
    public EnvObject? CannonLoad => Load;

    /// <summary>After a shot it stays closed, until the cannon lets the next load in.</summary>
    public override void ReleaseObject()
    {
        if (ObjectAnim is { Active: true })
        {
            Cannon.TiltTo(_aim);
            base.ReleaseObject();
            return;
        }

        // What is taken out unfired would stay unseen.
        if (Load is { MoveTarget.IsSwitchedOn: false } hidden)
        {
            (hidden.MoveTarget.IsSwitchedOn, hidden.MoveTarget.LocalScale) = (true, hidden.RestScale);
            base.ReleaseObject();
            return;
        }

        var fired = Load;
        Load = null;
        fired?.Setintercepted(null);
        fired?.EndDrop();
    }

    protected override void InterceptAnimation(EnvObject load, Action endAction)
    {
        var moving = load.MoveTarget;
        _aim = Cannon.Pivot.LocalAngles;
        Cannon.TiltUp();
        ObjectAnim = Tween.CreateSet("hop", () =>
        {
            if (moving.Exists())
                moving.IsSwitchedOn = false;
            this.PlayOwnSound("General_ObjectDrop");
            Cannon.TiltTo(_aim);
            endAction();
        });
        var shrink = ObjectAnim.AddTrack(0);
        shrink.AddSquash(load, 1.25f, 0.15f);
        shrink.AddScaleTo(moving, load.RestScale * 0.8f, 0.25f, EaseType.EaseInOutQuad);
        ObjectAnim.AddTrack(1).AddMoveTo(moving, Cannon.Pivot.Position + new Vector3(0.1f, 1, 0), 0.5f, EaseType.EaseInOutQuad);
        var bow = ObjectAnim.AddTrack(2);
        bow.AddMoveToModifier(moving, new(0, 2, 0), 0.25f, EaseType.EaseOutCubic);
        bow.AddMoveToModifier(moving, new(0, -2, 0), 0.25f, EaseType.EaseInCubic);
        ObjectAnim.AddTrack(3).AddWait(0.44f, () => Cannon.Cannon?.PlayAnimation("animation", loop: false, Cannon.Cannon.Reset));
        ObjectAnim.Play();
    }
}
