/*
 * Tells the spout about its load: a running jet is turned off when something is caught, DropOn
 * follows once the hop has ended, and DragOff when the load is released.
 */
namespace Pelmora.World.Objects;

/// <summary>A jet of water that carries what is put on it.</summary>
public interface IHabitatSpout
{
    bool On { get; }

    void TurnOff(bool hopOff, Action? offAction);
    void DropOn(EnvObject obj, bool isPet);
    void DragOff(bool isPet);
}

/// <summary>The top of a spout.</summary>
public sealed class InterceptSpout : DragIntercept
{
    public required IHabitatSpout Spout { get; set; }

    public override void InterceptObject(EnvObject obj)
    {
        base.InterceptObject(obj);
        if (Spout.On)
            Spout.TurnOff(hopOff: false, null);
    }

    public override void ReleaseObject()
    {
        base.ReleaseObject();
        // IsPet still describes the load just released, as the base clears Load but not IsPet.
        Spout.DragOff(IsPet);
    }

    protected override void InterceptAnimation(EnvObject load, Action endAction) => base.InterceptAnimation(load, () =>
    {
        if (load.Exists())
            Spout.DropOn(load, IsPet);
        endAction();
    });
}
