using System.Numerics;
using Jitter2.Collision.Shapes;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Physics;

/// <summary>
/// The shape of a mesh. Rays meet its triangles, so that a finger finds exactly what it sees; for everything else it is as
/// if it were wrapped in paper.
/// </summary>
public sealed class MeshCollider : SolidCollider, IPreparable
{
    private Vector3[]? _pose;

    /// <summary>The mesh of the model on the same node, when none is set.</summary>
    public Mesh? Mesh { get; set => Change(ref field, value); }

    /// <summary>Rays meet the paper too, so that no finger slips through a hole or past a thin part.</summary>
    public bool IsWrapped { get; set => Change(ref field, value); }

    /// <summary>Takes the shape that the model's bones give it now; it does not follow them any further.</summary>
    public void TakePose()
    {
        _pose = Find<Model>()?.CornersInPose();
        if (IsRunning)
            Renew();
    }

    void IPreparable.Prepare()
    {
        if ((Mesh ?? Find<Model>()?.Mesh) is { Positions.Length: > 0 } mesh)
            MeshShape.WrappingOf(mesh.Positions);
    }

    private protected override (RigidBodyShape Shape, Vector3 Stretch) MakeShape() =>
        (Mesh ?? Find<Model>()?.Mesh) is { Positions.Length: > 0 } mesh
            ? (new MeshShape(_pose ?? mesh.Positions, mesh.Indices, IsWrapped), Vector3.One)
            : (new BoxShape(1), Vector3.Zero);
}
