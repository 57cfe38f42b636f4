using System.Numerics;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Interface.Pointers;

/// <summary>What one finger does, as its listeners are told. The same object serves the finger from its first touch to its last.</summary>
public sealed class PointerEvent(int finger)
{
    /// <summary>0 is the first finger or the mouse.</summary>
    public int Finger => finger;

    /// <summary>In reference pixels from the lower left.</summary>
    public Vector2 Position { get; internal set; }

    /// <summary>Since the last event of this finger.</summary>
    public Vector2 Movement { get; internal set; }
    public Vector2 PressPosition { get; internal set; }
    public double PressSeconds { get; internal set; }

    /// <summary>How far the wheel was turned.</summary>
    public Vector2 Wheel { get; internal set; }

    /// <summary>What lies under the finger now.</summary>
    public PointerHit? Under { get; internal set; }

    /// <summary>What lay under it when it was pressed.</summary>
    public PointerHit? Pressed { get; internal set; }

    /// <summary>The node that gets the drag; a listener may hand it on.</summary>
    public Node? DragTarget { get; set; }
    public bool IsDragging { get; internal set; }

    /// <summary>A drag that was taken over by somebody else is no click; a listener may forbid one too.</summary>
    public bool MayClick { get; set; }
}

/// <summary>Something under a point of the screen.</summary>
/// <param name="CameraDepth">The depth of the camera that shows it; higher is nearer.</param>
/// <param name="Distance">From the camera.</param>
/// <param name="Point">In the world.</param>
/// <param name="IsInterface">False for the solid and flat things of a scene.</param>
public readonly record struct PointerHit(Node Node, int CameraDepth, float Distance, Vector3 Point, bool IsInterface = false);
