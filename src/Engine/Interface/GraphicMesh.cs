using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Interface;

/// <summary>A corner of a graphic while its mesh is put together. The screen shows position, colour, Uv0 and Uv1.</summary>
/// <param name="Color">As <see cref="Values.Color.ToVertex"/> gives it.</param>
public record struct GraphicVertex(Vector3 Position, Vector4 Uv0, uint Color)
{
    public Vector3 Normal { get; set; } = -Vector3.UnitZ;
    public Vector4 Tangent { get; set; }
    public Vector4 Uv1 { get; set; }
    public Vector4 Uv2 { get; set; }
    public Vector4 Uv3 { get; set; }

    /// <summary>The texture it is cut from, as <see cref="GraphicMesh.AddPage"/> numbers them.</summary>
    public int Page { get; set; }
}

/// <summary>The triangles of a graphic under construction, in the space of its node.</summary>
public sealed class GraphicMesh
{
    private readonly List<GraphicVertex> _vertices = [];
    private readonly List<int> _indices = [];
    private readonly List<(Texture Texture, Material Material)> _pages = [];

    public int VertexCount => _vertices.Count;
    public IReadOnlyList<int> Indices => _indices;
    internal IReadOnlyList<(Texture Texture, Material Material)> Pages => _pages;

    public GraphicVertex this[int index]
    {
        get => _vertices[index];
        set => _vertices[index] = value;
    }

    /// <summary>Names a texture and how it is drawn. Pages are drawn one after the other, so later ones lie on top.</summary>
    public int AddPage(Texture texture, Material material)
    {
        _pages.Add((texture, material));
        return _pages.Count - 1;
    }

    public int Add(in GraphicVertex vertex)
    {
        _vertices.Add(vertex);
        return _vertices.Count - 1;
    }

    public void AddTriangle(int first, int second, int third)
    {
        _indices.Add(first);
        _indices.Add(second);
        _indices.Add(third);
    }

    public void AddQuad(Rect place, Rect uv, uint color, int page = 0)
    {
        var first = _vertices.Count;
        Add(new(new(place.X, place.Y, 0), new(uv.X, uv.Y, 0, 0), color) { Page = page });
        Add(new(new(place.X, place.Max.Y, 0), new(uv.X, uv.Max.Y, 0, 0), color) { Page = page });
        Add(new(new(place.Max, 0), new(uv.Max, 0, 0), color) { Page = page });
        Add(new(new(place.Max.X, place.Y, 0), new(uv.Max.X, uv.Y, 0, 0), color) { Page = page });
        AddTriangle(first, first + 1, first + 2);
        AddTriangle(first + 2, first + 3, first);
    }

    /// <summary>A copy of all triangles, three corners each; shared corners are repeated.</summary>
    public GraphicVertex[] CopyTriangles()
    {
        var corners = new GraphicVertex[_indices.Count];
        for (var i = 0; i < corners.Length; i++)
            corners[i] = _vertices[_indices[i]];
        return corners;
    }

    /// <summary>Takes all triangles away; the pages stay for what comes instead.</summary>
    public void Clear()
    {
        _vertices.Clear();
        _indices.Clear();
    }

    internal void Restart()
    {
        Clear();
        _pages.Clear();
    }
}
