using System.Numerics;
using System.Runtime.InteropServices;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Effects;

/// <summary>A strip along points of the world, which shows its face to whoever looks.</summary>
internal sealed class Ribbon
{
    private const int CornersOfAnEnd = 8;

    /// <summary>At sharp turns the outer edge would reach far out.</summary>
    private const float SharpestTurn = 0.5f;

    private readonly List<Point> _points = [];
    private readonly List<Vertex> _vertices = [];
    private readonly List<int> _indices = [];

    /// <summary>The box around all points.</summary>
    public Bounds Bounds { get; private set; }

    public void Clear()
    {
        _points.Clear();
        Bounds = default;
    }

    /// <param name="along">Where the texture is at this point, from its left to its right edge.</param>
    /// <param name="face">Where it points; none turns it to the viewer.</param>
    public void Add(Vector3 place, float width, uint color, float along, Vector3? face)
    {
        // Two at one place would have no direction between them.
        if (_points.Count > 0 && Vector3.DistanceSquared(_points[^1].Place, place) < 1e-10f)
            return;
        var room = new Bounds(place, new(width));
        Bounds = _points.Count == 0 ? room : Bounds.Including(room);
        _points.Add(new(place, width / 2, color, along, face));
    }

    public void Draw(DrawList list, Material material, Texture texture, bool hasRoundEnds)
    {
        if (_points.Count < 2)
            return;
        _vertices.Clear();
        _indices.Clear();
        for (var i = 0; i < _points.Count; i++)
        {
            var point = _points[i];
            var face = point.Face ?? ToViewer(point.Place, list.View);
            var before = i > 0 ? SideOf(i - 1, face) : SideOf(0, face);
            var after = i < _points.Count - 1 ? SideOf(i, face) : before;
            var side = before + after;
            side = side.LengthSquared() < 1e-6f ? after : Vector3.Normalize(side);
            side *= point.HalfWidth / MathF.Max(Vector3.Dot(side, after), SharpestTurn);
            _vertices.Add(new(point.Place + side, new(point.Along, 1), point.Color));
            _vertices.Add(new(point.Place - side, new(point.Along, 0), point.Color));
            if (i == 0)
                continue;
            var corner = i * 2;
            _indices.AddRange([corner - 2, corner - 1, corner, corner, corner - 1, corner + 1]);
        }

        if (hasRoundEnds)
        {
            AddEnd(0, 1);
            AddEnd(_points.Count - 1, _points.Count - 2);
        }

        list.Triangles(material, texture, CollectionsMarshal.AsSpan(_vertices),
            CollectionsMarshal.AsSpan(_indices), Matrix4x4.Identity);
    }

    /// <summary>The direction in which a point can go without moving on the screen.</summary>
    private static Vector3 ToViewer(Vector3 place, in Matrix4x4 view)
    {
        var onScreen = Vector4.Transform(place, view);
        var depth = new Vector3(view.M14, view.M24, view.M34);
        return Vector3.Normalize(Vector3.Cross(
            new Vector3(view.M11, view.M21, view.M31) - depth * (onScreen.X / onScreen.W),
            new Vector3(view.M12, view.M22, view.M32) - depth * (onScreen.Y / onScreen.W)));
    }

    private Vector3 SideOf(int part, Vector3 face)
    {
        var side = Vector3.Cross(face, _points[part + 1].Place - _points[part].Place);
        return side.LengthSquared() < 1e-12f ? Vector3.Zero : Vector3.Normalize(side);
    }

    /// <summary>Half a disc beyond the last point.</summary>
    private void AddEnd(int end, int next)
    {
        var (middle, edge) = (_points[end], _vertices[end * 2]);
        var side = edge.Position - middle.Place;
        var beyond = Vector3.Normalize(middle.Place - _points[next].Place) * middle.HalfWidth;
        var center = _vertices.Count;
        _vertices.Add(edge with { Position = middle.Place, Uv = new(middle.Along, 0.5f) });
        for (var i = 0; i <= CornersOfAnEnd; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.PI * i / CornersOfAnEnd);
            _vertices.Add(
                edge with { Position = middle.Place + side * cos + beyond * sin, Uv = new(middle.Along, 0.5f + cos / 2) });
            if (i > 0)
                _indices.AddRange([center, center + i, center + i + 1]);
        }
    }

    private readonly record struct Point(Vector3 Place, float HalfWidth, uint Color, float Along, Vector3? Face);
}
