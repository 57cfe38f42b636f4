using System.Numerics;
using Pelmora.Engine.Content;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Splines;

/// <summary>Keeps its node at a place of a path, and takes it along when it has a speed.</summary>
public class SplineFollower : Component
{
    private float _share;
    private Vector3? _size;

    public SplinePath? Path { get; set; }

    /// <summary>0 is the beginning of the path, 1 is its end.</summary>
    public float Share
    {
        get => _share;
        set
        {
            _share = value;
            if (Path.Exists())
                Place(Path);
        }
    }

    /// <summary>The same, measured along the path. At or past its length the path is over.</summary>
    public float Distance
    {
        get => _share * (Path?.Length ?? 0);
        set => Share = Path is { Length: > 0 } path ? value / path.Length : 0;
    }

    /// <summary>In units a second.</summary>
    public float Speed { get; set; }

    /// <summary>Off keeps it where it is, whatever its speed.</summary>
    public bool IsFollowing { get; set; } = true;

    /// <summary>Turns the node to where the path leads.</summary>
    public bool TurnsAlong { get; set; }

    /// <summary>Makes the node larger and smaller on its way, from the beginning (0) to the end (1).</summary>
    public Curve? SizeAlong { get; set; }

    /// <summary>It has come to the end by itself.</summary>
    public BoundEvent EndReached { get; } = new();

    /// <summary>Begins anew; switching the node off and on does the same.</summary>
    public void Restart(float share = 0) => Share = share;

    protected internal override void OnEnabled()
    {
        if (Speed != 0)
            Restart();
    }

    protected internal override void Update()
    {
        if (!IsFollowing || Speed == 0 || _share >= 1 || !Path.Exists())
            return;
        Distance = MathF.Min(Distance + Speed * App.Current.Clock.DeltaSeconds, Path.Length);
        if (_share >= 1)
            OnEndReached();
    }

    protected virtual void OnEndReached() => EndReached.Invoke();

    private void Place(SplinePath path)
    {
        Node.Position = path.Node.ToWorld(path.PointAt(_share));
        if (TurnsAlong)
            Node.LookAt(Node.Position + Vector3.TransformNormal(path.DirectionAt(_share), path.Node.WorldMatrix), path.Node.Up);
        if (SizeAlong != null)
            Node.LocalScale = (_size ??= Node.LocalScale) * SizeAlong.At(_share);
    }
}
