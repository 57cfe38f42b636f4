namespace Pelmora.Drawing;

/// <summary>One of the layers of a drawing canvas.</summary>
public abstract class BaseSurface : Component
{
    /// <summary>The canvas that it belongs to, from <see cref="Initialize"/> on.</summary>
    protected SurfaceManager Manager { get; private set; } = null!;

    /// <summary>Gets the gestures of the canvas; none for a layer that is only looked at.</summary>
    public ISurfaceInputHandler? SurfaceInputHandler { get; protected set; }

    public virtual void Initialize(SurfaceManager manager) => Manager = manager;
    public virtual void Terminate() => StopListening();

    /// <summary>The canvas has its size and its cameras.</summary>
    public virtual void SurfaceSetup() => ResetSize();

    /// <summary>Fingers are meant for this layer from now on.</summary>
    public virtual void Activate() { }
    public virtual void Deactivate() { }

    /// <summary>Lies exactly over the canvas.</summary>
    private void ResetSize()
    {
        Node.Position = Manager.Node.Position;
        Node.UseBox().Size = Manager.Node.UseBox().Size;
    }
}
