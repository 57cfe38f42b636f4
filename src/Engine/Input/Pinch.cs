using System.Numerics;

namespace Pelmora.Engine.Input;

/// <summary>Two fingers that a mouse or touchpad stands for, in one step. Places are in reference pixels.</summary>
/// <param name="Zoom">How much further apart they are than in the step before: 1 is unchanged.</param>
/// <param name="TurnDegrees">How far they turned since the step before, counter-clockwise.</param>
public readonly record struct Pinch(TouchPhase Phase, Vector2 First, Vector2 Second, float Zoom, float TurnDegrees)
{
    public Vector2 Center => (First + Second) / 2;
}
