namespace Pelmora.WorldProps.Habitats.Spouts;

/// <summary>The mouth of an air spout: it blows as soon as something has been put on it.</summary>
public sealed class InterceptAirSpout : DragIntercept
{
    public required JungleSpout Spout { get; set; }

    public override void ReleaseObject()
    {
        base.ReleaseObject();
        Spout.LetGo();
    }

    protected override void InterceptAnimation(EnvObject load, Action endAction) => base.InterceptAnimation(load, () =>
    {
        if (load is PetDrag { IsDestroyed: false, Pet: var pet })
            Spout.Engage(pet, immediate: true);
        else
            Spout.TurnOn();
        endAction();
    });
}
