/*
 * Gathers dabs of one or several shapes into a single list of corners and one of indices. Clear
 * begins a batch with an empty Area; each Add then turns, scales and moves the current shape and
 * widens Area by its corners. The shape outlasts Clear and changes only when another mesh comes.
 */
using System.Runtime.InteropServices;

namespace Pelmora.Drawing.Painting;

/// <summary>Dabs that go onto the page together.</summary>
internal sealed class DabBatch
{
    private static readonly Vertex[] Square =
    [
        new(new(-0.5f, -0.5f, 0), new(0, 0), uint.MaxValue), new(new(-0.5f, 0.5f, 0), new(0, 1), uint.MaxValue),
        new(new(0.5f, 0.5f, 0), new(1, 1), uint.MaxValue), new(new(0.5f, -0.5f, 0), new(1, 0), uint.MaxValue),
    ];

    private static readonly int[] SquareIndices = [0, 1, 2, 0, 2, 3];

    private readonly List<Vertex> _corners = [];
    private readonly List<int> _indices = [];
    /// <summary>
    /// Null stands for the square, which matches the two starting arrays below.
    /// </summary>
    private Mesh? _mesh;
    private Vertex[] _shape = Square;
    private int[] _shapeIndices = SquareIndices;

    /// <summary>
    /// A view into the list's own storage, so use it before the next Add or Clear.
    /// </summary>
    public ReadOnlySpan<Vertex> Corners => CollectionsMarshal.AsSpan(_corners);
    public ReadOnlySpan<int> Indices => CollectionsMarshal.AsSpan(_indices);

    /// <summary>The box around all of them.</summary>
    public PageArea Area { get; private set; }

    public void Clear()
    {
        _corners.Clear();
        _indices.Clear();
        Area = PageArea.Nothing;
    }

    /// <param name="mesh">the shape of a dab of size 1; none for a square</param>
    /// <param name="chance">from 0 to 1, for shaders that make no two dabs alike</param>
    public void Add(Mesh? mesh, Vector2 position, float degrees, float size, float chance)
    {
        if (mesh != _mesh)
            TakeShape(mesh);
        var (sin, cos) = MathF.SinCos(degrees * MathF.PI / 180);
        // Taken before the corners go in: a second square starts at 4, and its indices become 4,
        // 5, 6, 4, 6, 7.
        var first = _corners.Count;
        foreach (ref readonly var corner in _shape.AsSpan())
        {
            var from = corner.Position * size;
            var place = position + new Vector2(from.X * cos - from.Y * sin, from.X * sin + from.Y * cos);
            _corners.Add(corner with { Position = new(place, 0), Extra = new(chance, size, cos, sin) });
            Area = Area.With(place);
        }

        foreach (var index in _shapeIndices)
            _indices.Add(first + index);
    }

    private void TakeShape(Mesh? mesh)
    {
        _mesh = mesh;
        // Needs a Uv for each position, or the lookup throws.
        _shape = mesh == null ? Square : [.. mesh.Positions.Select((place, i) => new Vertex(place, mesh.Uvs[i], uint.MaxValue))];
        _shapeIndices = mesh?.Indices ?? SquareIndices;
    }
}
