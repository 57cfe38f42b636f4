using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Physics;

/// <summary>The shape of a node for fingers, rays and other shapes.</summary>
public abstract class Collider : Component
{
    /// <summary>Others go through it, and both hear of it: see <see cref="ITriggerEnter"/>.</summary>
    public bool IsTrigger { get; set => Change(ref field, value); }

    /// <summary>The box in the world that it takes up.</summary>
    public abstract Bounds Bounds { get; }

    /// <summary>The node of the body that it is part of, or its own.</summary>
    internal abstract Node Owner { get; }

    internal Visitors Visitors => field ??= new(this);

    /// <summary>Takes up what was set while it works.</summary>
    private protected abstract void Renew();

    private protected void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        if (IsRunning)
            Renew();
    }
}
