namespace Pelmora.World.Characters;

/// <summary>
/// Somebody has a pet, which neither thinks nor strolls meanwhile. The next who takes it, such as the child's hand or a seat,
/// ends this, and so does the end of its owner. Disposed of, it lets the pet go on with its day.
/// </summary>
public sealed class PetHold(Character pet, Component? owner) : IOwned, IDisposable
{
    private readonly Ownership? _ownership = owner?.Ownership;

    /// <summary>None when a task has the pet.</summary>
    public Component? Owner => owner;

    /// <summary>The pet is gone, or with somebody else.</summary>
    public bool IsOver => pet.IsDestroyed || pet.CurrentHold != this;

    public void Dispose()
    {
        if (!IsOver)
            pet.LetGo(owner);
    }

    void IOwned.End() => Dispose();

    internal void Begin() => _ownership?.Hold(this);
    internal void Forget() => _ownership?.Release(this);
}
