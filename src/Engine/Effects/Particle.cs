using System.Numerics;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Effects;

/// <summary>
/// One of the many pictures of a <see cref="Particles"/>. Code may change it while it lives, through <see
/// cref="Particles.Living"/>.
/// </summary>
public struct Particle
{
    /// <summary>Which of the pictures it shows.</summary>
    public int Kind;
    public Vector3 Place;
    public Vector3 Velocity;
    public float Age;
    public float Life;
    public float Size;

    /// <summary>In degrees.</summary>
    public float Turn;
    public float Spin;
    public Color Color;

    /// <summary>What a mesh turns about.</summary>
    internal Vector3 Axis;

    public float SecondsLeft
    {
        readonly get => Life - Age;
        set => Life = Age + value;
    }

    /// <summary>From 0 when it is new to 1.</summary>
    public readonly float Share => Age / Life;
}
