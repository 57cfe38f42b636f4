using System.Numerics;

namespace Pelmora.Engine.Input;

public enum TouchPhase
{
    Began,
    Moved,
    Still,
    Ended,
    Cancelled,
}

/// <summary>One finger, or the mouse as finger 0, in one step. Places are in reference pixels from the lower left.</summary>
public readonly record struct Touch(int Finger, TouchPhase Phase, Vector2 Position, Vector2 Movement, double Seconds);
