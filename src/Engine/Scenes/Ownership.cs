namespace Pelmora.Engine.Scenes;

/// <summary>Something that goes on until it is ended, and should not outlive the component that started it.</summary>
public interface IOwned
{
    void End();
}

/// <summary>What a component has started for a stretch of its life: while it is switched on, or until it is destroyed.</summary>
public sealed class Ownership
{
    private readonly Component _owner;
    private readonly List<IOwned> _owned = [];

    internal Ownership(Component owner) => _owner = owner;

    /// <summary>Ends the thing when this stretch ends, and at once if the component is gone already.</summary>
    public void Hold(IOwned thing)
    {
        if (_owner.IsDestroyed)
            thing.End();
        else if (!_owned.Contains(thing))
            _owned.Add(thing);
    }

    /// <summary>Forgets a thing that has ended by itself.</summary>
    public void Release(IOwned thing) => _owned.Remove(thing);

    internal bool Holds(IOwned thing) => _owned.Contains(thing);

    internal void End<T>() where T : IOwned
    {
        // Whatever ends may end others, so the list is asked anew each time.
        while (_owned.FindLastIndex(static thing => thing is T) is var place and >= 0)
        {
            var thing = _owned[place];
            _owned.RemoveAt(place);
            thing.End();
        }
    }
}

/// <summary>A component as the owner of tweens. Whoever offers tweens adds the operations.</summary>
public readonly record struct TweenOwner(Component Component);
