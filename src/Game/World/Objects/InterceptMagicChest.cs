namespace Pelmora.World.Objects;

/// <summary>A chest that swallows what is put into it.</summary>
public interface IHabitatMagicChest
{
    void EatObject(EnvObject obj);
}

/// <summary>The opening of a magic chest.</summary>
public sealed class InterceptMagicChest : DragIntercept
{
    public required IHabitatMagicChest Chest { get; set; }

    public override void ReleaseObject()
    {
        // The load was hidden when the chest swallowed it.
        Load?.Container.IsSwitchedOn = true;
        var spatOut = ObjectAnim is { Active: true } ? null : Load;
        base.ReleaseObject();
        spatOut?.EndDrop();
    }

    protected override void InterceptAnimation(EnvObject load, Action endAction) => base.InterceptAnimation(load, () =>
    {
        if (load.Exists())
            Chest.EatObject(load);
        endAction();
    });
}
