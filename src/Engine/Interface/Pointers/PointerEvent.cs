using System.Numerics;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Interface.Pointers;

/// <summary>What one finger does, as its listeners are told. The same object serves the finger as long as it is known.</summary>
public sealed class PointerEvent
{
    internal PointerEvent(int finger) => Finger = finger;

    /// <summary>0 is the first finger or the mouse.</summary>
    public int Finger { get; }

    /// <summary>In reference pixels from the lower left.</summary>
    public Vector2 Position { get; internal set; }

    /// <summary>Since the step before.</summary>
    public Vector2 Movement { get; internal set; }

    /// <summary>How far the wheel was turned in this step.</summary>
    public Vector2 Wheel { get; internal set; }

    /// <summary>What lies under the finger now.</summary>
    public PointerHit? Under { get; internal set; }

    /// <summary>What lay under it when it was pressed.</summary>
    public PointerHit? Pressed { get; internal set; }
    public Vector2 PressPosition { get; internal set; }

    public bool IsDown { get; internal set; }
    public bool IsDragging { get; internal set; }

    /// <summary>False when the press was taken over by somebody else's drag; a listener may forbid the click too.</summary>
    public bool MayClick { get; set; }

    /// <summary>
    /// The node that hears of the drag. A listener that is told of its begin may hand it on by setting another node.
    /// </summary>
    public Node? DragTarget { get; set; }

    /// <summary>
    /// For <see cref="SecondTaps"/>: what could be tapped around the press, and where on the screen it was; none for what was met
    /// itself.
    /// </summary>
    internal Dictionary<Node, Vector2?> Surroundings { get; } = [];
    internal Node? PressTarget { get; set; }
    internal Node? ClickTarget { get; set; }
    internal Node? Entered { get; set; }
    internal bool IsGone { get; set; }

    /// <summary>See <see cref="Input.Touch.Rests"/>.</summary>
    internal bool Rests { get; set; }
}

/// <summary>Something under a point of the screen.</summary>
/// <param name="CameraDepth">The depth of the camera that shows it; higher is nearer.</param>
/// <param name="Distance">From the camera.</param>
/// <param name="Point">In the world.</param>
/// <param name="IsInterface">False for the solid and flat things of a scene.</param>
public readonly record struct PointerHit(Node Node, int CameraDepth, float Distance, Vector3 Point, bool IsInterface = false);
