using System.Numerics;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Splines;

/// <summary>Keeps its node at a place of a path.</summary>
public sealed class SplineFollower : Component
{
    private float _share;

    public SplinePath? Path { get; set; }

    /// <summary>0 is the beginning of the path, 1 is its end.</summary>
    public float Share
    {
        get => _share;
        set
        {
            _share = value;
            if (Path is { } path)
                Node.Position = path.Node.ToWorld(new Vector3(path.PointAt(value), 0));
        }
    }
}
