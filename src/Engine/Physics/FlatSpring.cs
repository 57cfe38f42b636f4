using System.Numerics;
using nkast.Aether.Physics2D.Dynamics;
using nkast.Aether.Physics2D.Dynamics.Joints;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Physics;

/// <summary>Ties its body to another one by a spring, which brings them back to their distance.</summary>
public sealed class FlatSpring : Component
{
    private DistanceJoint? _joint;

    public FlatBody? To { get; set => Change(ref field, value); }

    /// <summary>Where it is fixed on its own body.</summary>
    public Vector2 Anchor { get; set => Change(ref field, value); }

    /// <summary>Where it is fixed on the other.</summary>
    public Vector2 AnchorThere { get; set => Change(ref field, value); }
    public float Distance { get; set => Change(ref field, value); } = 1;

    /// <summary>How often it swings in a second; 0 is a stick.</summary>
    public float Frequency { get; set => Change(ref field, value); } = 4;

    /// <summary>1 comes to rest without swinging.</summary>
    public float Damping { get; set => Change(ref field, value); } = 0.5f;

    protected internal override void OnEnabled() => FlatWorld.Current.Springs.Add(this);

    protected internal override void OnDisabled()
    {
        FlatWorld.Current.Springs.Remove(this);
        Untie();
    }

    /// <summary>Takes hold of both bodies, when they are there.</summary>
    internal void Tie(World world)
    {
        if (_joint != null || Find<FlatBody>() is not { IsRunning: true } own || To is not { IsRunning: true } other)
            return;
        _joint = new(own.Carrier, other.Carrier, new(Anchor.X, Anchor.Y), new(AnchorThere.X, AnchorThere.Y))
        {
            Length = Distance,
            Frequency = Frequency,
            DampingRatio = Damping,
        };
        world.Add(_joint);
    }

    internal void Untie()
    {
        if (_joint?.BodyA.World is { } world)
            world.Remove(_joint);
        _joint = null;
    }

    internal bool Holds(FlatBody body) => _joint != null && (_joint.BodyA == body.Carrier || _joint.BodyB == body.Carrier);

    private void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        Untie();
    }
}
