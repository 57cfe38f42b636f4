/*
 * Gathers the corners and triangles of a model and builds the mesh from them. Add returns the
 * number that AddTriangle expects, and Make comes last, because it takes in only what was added
 * before. Triangles wait in one list per colour, so that Make can join them into a single index
 * list where each colour is an unbroken run. Places stay in the space of the model text until Make
 * mirrors one axis: x for creatures, z for other models.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Values;
using static System.MathF;

namespace Pelmora.ContentBuilder.Models;

/// <summary>What a corner of the finished mesh holds, still in the space of the model text.</summary>
internal record struct ClayCorner(Vector3 Place, Vector3 Normal, Vector2 Uv, float Edge, Vector3 Shade,
    Vector4 Bones, Vector4 Weights);

/// <summary>Collects corners and triangles for each colour and turns them into the game's space.</summary>
internal sealed class MeshMaker(ClayModel model, Bounds bounds)
{
    private readonly List<ClayCorner> _corners = [];
    private readonly List<uint> _dyes = [];
    private readonly List<int>[] _triangles = [.. model.Colors.Select(_ => new List<int>())];
    private readonly DrawingArea _drawing = model.Drawing
        ?? new(new(bounds.Center.X, bounds.Center.Y), Max(bounds.Size.X, bounds.Size.Y), 0);

    public int Add(ClayCorner corner)
    {
        _corners.Add(corner);
        _dyes.Add(uint.MaxValue);
        return _corners.Count - 1;
    }

    /// <summary>
    /// Dyed models carry their colour in the corners, so a corner shared between colours keeps the
    /// one added last.
    /// </summary>
    public void AddTriangle(int color, int a, int b, int c)
    {
        _triangles[color].AddRange([a, b, c]);
        if (model.IsDyed)
            _dyes[a] = _dyes[b] = _dyes[c] = Color.Hex(model.Colors[color].Top).ToVertex();
    }

    /// <summary>
    /// Where a child's drawing lies: seen from the front, but measured around the belly, and mirrored on the back, so that
    /// there is no seam.
    /// </summary>
    public Vector2 DrawingAt(Vector3 place)
    {
        var aside = place.X - _drawing.Middle.X;
        if (_drawing.Radius > 0)
        {
            // Up to the radius, the way is measured along the arc; beyond it, the way outwards is
            // added. With radius 1 and z = 0, an aside of 1 becomes 1.57, a quarter of the way
            // round, and 2 becomes 2.57. The sign of z has no effect, which mirrors the back.
            var out_ = Max(new Vector2(aside, place.Z).Length(), _drawing.Radius);
            aside = Asin(Math.Clamp(aside / out_, -1, 1)) * _drawing.Radius + (out_ - _drawing.Radius) * aside / out_;
        }

        return new Vector2(0.5f) + new Vector2(aside, place.Y - _drawing.Middle.Y) / _drawing.Size;
    }

    public Mesh Make(string name)
    {
        // The lower limit keeps a flat model from dividing by zero when the corners get their
        // share of the height.
        var (foot, height) = (bounds.Min.Y, Max(bounds.Size.Y, 1e-3f));
        var mesh = new Mesh
        {
            Name = name,
            ToySize = Max(bounds.Size.X, Max(bounds.Size.Y, bounds.Size.Z)),
            Positions = [.. _corners.Select(corner => ToGame(corner.Place))],
            Normals = [.. _corners.Select(corner => ToGame(corner.Normal))],
            Colors = model.IsDyed ? [.. _dyes] : [],
            Uvs = [.. _corners.Select(corner => corner.Uv)],
            Edges = [.. _corners.Select(corner => corner.Edge)],
            Surface = [.. _corners.Select(
                corner => new Vector4(corner.Shade, Math.Clamp((corner.Place.Y - foot) / height, 0, 1)))],
            Indices = [.. _triangles.SelectMany(triangles => triangles)],
            Bones = [.. model.Bones.Select(bone => new Bone(bone.Name, bone.Parent, RestPlace(bone)))],
        };
        if (model.Bones.Count > 0)
        {
            mesh.BoneIndices = [.. _corners.Select(corner => corner.Bones)];
            mesh.BoneWeights = [.. _corners.Select(corner => corner.Weights)];
        }

        var parts = new List<SubMesh>();
        // The count is added before color moves on. With 300, 0 and 60 indices, parts begin at 0
        // and 300, and the empty colour gets none.
        for (var (color, first) = (0, 0); color < _triangles.Length; first += _triangles[color++].Count)
        {
            if (_triangles[color].Count > 0)
                parts.Add(new(model.Colors[color].Name, first, _triangles[color].Count, model.Colors[color].Material));
        }

        // With colours in the corners, one part covers all indices. It takes its name and material
        // from the first colour in use, so a dyed model needs at least one triangle.
        mesh.Parts = model.IsDyed ? [parts[0] with { IndexCount = mesh.Indices.Length }] : parts;
        var (min, max) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (var place in mesh.Positions)
            (min, max) = (Vector3.Min(min, place), Vector3.Max(max, place));
        mesh.Bounds = Bounds.Between(min, max);
        return mesh;
    }

    /// <summary>The text has z towards the viewer, the game has it going away.</summary>
    private Vector3 ToGame(Vector3 place) => model.IsCreature ? place with { X = -place.X } : place with { Z = -place.Z };

    private Matrix4x4 RestPlace(ClayBone bone)
    {
        var turn = Angles.Turn(bone.Turn);
        // Mirroring an axis keeps turns around it and reverses those around the other two, so the
        // signs have to match the axis that ToGame flips.
        turn = model.IsCreature ? new(turn.X, -turn.Y, -turn.Z, turn.W) : new(-turn.X, -turn.Y, turn.Z, turn.W);
        return Matrix4x4.CreateFromQuaternion(turn) * Matrix4x4.CreateTranslation(ToGame(bone.At));
    }
}
