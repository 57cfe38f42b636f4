using System.Numerics;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Interface;

/// <summary>Draws the graphic a second time, a little lower and in one colour, under itself.</summary>
public sealed class Shade : GraphicModifier
{
    private Color _color = Color.Black;
    private float _dropShare = 0.045f;

    public Color Color
    {
        get => _color;
        set
        {
            _color = value;
            Refresh();
        }
    }

    /// <summary>How much lower it is, as a share of the node's height.</summary>
    public float DropShare
    {
        get => _dropShare;
        set
        {
            _dropShare = value;
            Refresh();
        }
    }

    public override void ModifyMesh(GraphicMesh mesh)
    {
        var corners = mesh.CopyTriangles();
        var drop = new Vector3(0, Node.UseBox().Size.Y * _dropShare, 0);
        mesh.Clear();
        foreach (var corner in corners)
            mesh.Add(corner with { Position = corner.Position - drop,
                Color = (_color with { A = _color.A * (corner.Color >> 24) / 255f }).ToVertex() });
        foreach (var corner in corners)
            mesh.Add(corner);
        for (var i = 0; i < mesh.VertexCount; i += 3)
            mesh.AddTriangle(i, i + 1, i + 2);
    }
}
