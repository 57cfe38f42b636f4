using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Interface;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Splines;

/// <summary>Draws a path, or a part of it, on a canvas.</summary>
public sealed class SplineLine : Graphic
{
    private const int CornersOfAnEnd = 10;

    private float _from;
    private float _to = 1;
    private float _width = 20;

    /// <summary>The path on the same node when there is none.</summary>
    public SplinePath? Path { get; set; }

    public float Width
    {
        get => _width;
        set => Change(ref _width, value);
    }

    /// <summary>The part that shows, 0 to 1. Nothing shows while both are the same.</summary>
    public float From
    {
        get => _from;
        set => Change(ref _from, value);
    }

    public float To
    {
        get => _to;
        set => Change(ref _to, value);
    }

    /// <summary>From one dot along its middle to the next; 0 for a line without dots.</summary>
    public float DotSpacing { get; set => Change(ref field, value); }
    public Color DotColor { get; set => Change(ref field, value); } = Color.White;

    protected override void Populate(GraphicMesh mesh)
    {
        mesh.AddPage(Texture.White, Material ?? Material.Flat);
        if ((Path ?? Find<SplinePath>()) is not { } path || _to <= _from)
            return;

        // A half-transparent line must not lie on itself, so all is one strip with an end on either side.
        var steps = Math.Max(1, (int)MathF.Ceiling((_to - _from) * (path.Samples.Count - 1)));
        var first = mesh.VertexCount;
        var (start, end) = (Vector2.Zero, Vector2.Zero);
        for (var i = 0; i <= steps; i++)
        {
            var share = float.Lerp(_from, _to, (float)i / steps);
            var place = PointOf(path, share);
            var side = SideAt(path, share);
            (start, end) = (i == 0 ? side : start, side);
            Add(mesh, place + side, Color);
            Add(mesh, place - side, Color);
            if (i == 0)
                continue;
            var corner = first + 2 * i;
            mesh.AddTriangle(corner - 2, corner - 1, corner);
            mesh.AddTriangle(corner, corner - 1, corner + 1);
        }

        AddEnd(mesh, PointOf(path, _from), -start, Color);
        AddEnd(mesh, PointOf(path, _to), end, Color);
        if (DotSpacing > 0)
            AddDots(mesh, path);
    }

    private void AddDots(GraphicMesh mesh, SplinePath path)
    {
        var gaps = Math.Max(1, MathF.Round(path.Length / DotSpacing));
        var side = new Vector2(0, DotSpacing / 7);
        for (var i = MathF.Ceiling(_from * gaps); i <= _to * gaps; i++)
        {
            AddEnd(mesh, PointOf(path, i / gaps), side, DotColor);
            AddEnd(mesh, PointOf(path, i / gaps), -side, DotColor);
        }
    }

    private static Vector2 PointOf(SplinePath path, float share) =>
        path.PointAt(share) is var point ? new(point.X, point.Y) : default;

    /// <summary>From the middle of the line to its left edge.</summary>
    private Vector2 SideAt(SplinePath path, float share)
    {
        var reach = 1f / Math.Max(1, path.Samples.Count - 1);
        var along = PointOf(path, share + reach) - PointOf(path, share - reach);
        return along == default ? new(0, _width / 2) : Vector2.Normalize(new(-along.Y, along.X)) * _width / 2;
    }

    private static void AddEnd(GraphicMesh mesh, Vector2 middle, Vector2 side, Color color)
    {
        var center = Add(mesh, middle, color);
        var before = Add(mesh, middle + side, color);
        for (var i = 1; i <= CornersOfAnEnd; i++)
        {
            var next =
                Add(mesh, middle + Vector2.Transform(side, Matrix3x2.CreateRotation(-MathF.PI * i / CornersOfAnEnd)), color);
            mesh.AddTriangle(center, before, next);
            before = next;
        }
    }

    private static int Add(GraphicMesh mesh, Vector2 place, Color color) =>
        mesh.Add(new(new(place, 0), new(0.5f, 0.5f, 0, 0), color.ToVertex()));
}
