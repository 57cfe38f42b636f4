using System.Numerics;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Audio;

/// <summary>The ears of the game, usually on the camera. Of several the one that was switched on last hears.</summary>
public sealed class Listener : Component
{
    private const float SpeedOfSound = 340;
    // What moves faster than this has been put somewhere else.
    private const float FastestSpeed = 100;
    // Even a sound far to the side reaches the other ear a little; in headphones anything else feels wrong.
    private const float FarthestSide = 0.75f;

    private Vector3 _lastPosition;
    private Vector3 _velocity;

    protected internal override void OnEnabled()
    {
        _lastPosition = Node.Position;
        Mixer.Current.Add(this);
    }

    protected internal override void LateUpdate()
    {
        _velocity = VelocityBetween(_lastPosition, Node.Position);
        _lastPosition = Node.Position;
    }

    protected internal override void OnDisabled() => Mixer.Current.Remove(this);

    internal static Vector3 VelocityBetween(Vector3 from, Vector3 to)
    {
        var velocity = (to - from) / (float)Clock.StepLength;
        return velocity.LengthSquared() > FastestSpeed * FastestSpeed ? default : velocity;
    }

    /// <summary>How loud a sound of full volume is at either ear, and how much higher it sounds by its movement.</summary>
    internal (float Left, float Right, float Rate) Hear(SoundSource source, Vector3 velocity)
    {
        var way = source.Node.Position - Node.Position;
        var distance = way.Length();
        var volume = source.VolumeAt(distance);
        if (distance < 1e-4f)
            return (volume, volume, 1);

        var direction = way / distance;
        var side = Vector3.Dot(direction, Node.Right) * FarthestSide;
        var apart = Vector3.Dot(velocity - _velocity, direction) * source.Doppler;
        return (volume * MathF.Sqrt(1 - side), volume * MathF.Sqrt(1 + side), SpeedOfSound / (SpeedOfSound + apart));
    }
}
