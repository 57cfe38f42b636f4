using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Splines;

/// <summary>
/// Bends a mesh along a path, as often as wanted from its beginning to its end: pipes, rails, slides. The model on the same
/// node shows it; the mesh's z axis becomes the path.
/// </summary>
public sealed class SplineMesh : Component
{
    private readonly Mesh _bent = new();
    private int _version = -1;

    /// <summary>The path on the same node when there is none.</summary>
    public SplinePath? Path { get; set; }
    public Mesh? Part { get; set => Change(ref field, value); }
    public int Count { get; set => Change(ref field, value); } = 1;

    protected internal override void OnStart() => Bend();
    protected internal override void LateUpdate() => Bend();

    private void Change<T>(ref T field, T value)
    {
        field = value;
        _version = -1;
    }

    private void Bend()
    {
        if ((Path ?? Find<SplinePath>()) is { Length: > 0 } path && Part != null && path.Version != _version)
            BendAlong(path, Part);
    }

    private void BendAlong(SplinePath path, Mesh piece)
    {
        _version = path.Version;
        var corners = piece.Positions.Length;
        _bent.Positions = new Vector3[corners * Count];
        _bent.Normals = new Vector3[piece.Normals.Length * Count];
        _bent.Uvs = Repeat(piece.Uvs);
        _bent.Colors = Repeat(piece.Colors);
        _bent.Edges = Repeat(piece.Edges);
        _bent.Surface = Repeat(piece.Surface);
        var (start, depth) = (piece.Bounds.Min.Z, MathF.Max(piece.Bounds.Size.Z, 1e-4f));
        for (var i = 0; i < _bent.Positions.Length; i++)
        {
            var place = piece.Positions[i % corners];
            var share = (i / corners + (place.Z - start) / depth) / Count;
            var turn = Angles.Facing(path.DirectionAt(share), Vector3.UnitY);
            _bent.Positions[i] = path.PointAt(share) + Vector3.Transform(place with { Z = 0 }, turn);
            if (i < _bent.Normals.Length)
                _bent.Normals[i] = Vector3.Transform(piece.Normals[i % corners], turn);
        }

        // All repetitions of one slot stand together, so that each slot stays one call.
        _bent.Indices = [.. piece.Parts.SelectMany(part => Enumerable.Range(0, Count).SelectMany(copy =>
            piece.Indices.Skip(part.FirstIndex).Take(part.IndexCount).Select(corner => corner + copy * corners)))];
        _bent.Parts =
            [.. piece.Parts.Select(
                part => part with { FirstIndex = part.FirstIndex * Count, IndexCount = part.IndexCount * Count })];
        _bent.Bounds = Bounds.Between(_bent.Positions.Aggregate(Vector3.Min), _bent.Positions.Aggregate(Vector3.Max));
        _bent.Upload();
        Node.FindOrAdd<Model>().Mesh = _bent;
    }

    private T[] Repeat<T>(T[] values)
    {
        var all = new T[values.Length * Count];
        for (var i = 0; i < Count; i++)
            values.CopyTo(all, i * values.Length);
        return all;
    }
}
