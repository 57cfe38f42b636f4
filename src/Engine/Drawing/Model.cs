using System.Numerics;
using Pelmora.Engine.Content;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Drawing;

/// <summary>
/// Shows a mesh. When the mesh has bones, they are nodes below this one, found by their names or made in their places, so
/// that animations can move them and things can hang on them.
/// </summary>
public sealed class Model : Drawable, IMakesNodes
{
    private Mesh? _mesh;
    private Node?[] _bones = [];
    private Matrix4x4[] _toBone = [];
    private Matrix4x4[] _moves = [];
    private bool _isBound;

    /// <summary>Brings its own materials, unless others were chosen.</summary>
    public Mesh? Mesh
    {
        get => _mesh;
        set
        {
            if (Materials.Count == 0 || Materials == _mesh?.Materials)
                Materials = value?.Materials ?? [];
            _mesh = value;
            _isBound = false;
        }
    }

    /// <summary>Keeps the sun from what is behind it; off for grounds and clouds.</summary>
    public bool CastsShadow { get; set; } = true;

    /// <summary>Nobody looks at it closely, so good machines draw it with as few triangles as slow ones.</summary>
    public bool IsMinor { get; set; }

    /// <summary>One node for each bone of the mesh. What hangs on an absent one stays behind.</summary>
    public IReadOnlyList<Node?> Bones
    {
        get
        {
            Bind();
            return _bones;
        }
        set
        {
            if (_mesh == null || value.Count != _mesh.Bones.Count)
                throw new ArgumentException($"{value.Count} bones do not fit '{_mesh?.Name}'.", nameof(value));
            _bones = [.. value];
            FindRest(_mesh);
        }
    }

    public override Bounds Bounds
    {
        get
        {
            if (_mesh == null)
                return new(Node.Position, default);
            if (_mesh.Bones.Count == 0)
                return _mesh.Bounds.Transformed(Node.WorldMatrix);
            // Arms and jumps reach beyond the box of the mesh at rest.
            var bounds = _mesh.Bounds.Transformed(MoveOf(0));
            return bounds with { Size = bounds.Size * 1.4f };
        }
    }

    void IMakesNodes.MakeNodes() => Bind();

    protected internal override void OnCreated() => Bind();

    protected internal override void Draw(DrawList list)
    {
        if (_mesh == null)
            return;
        Bind();
        var mesh = _mesh.For(list.PixelsPerUnit(Node.WorldMatrix), IsMinor ? PictureQuality.Light : Renderer.Current.Quality);
        for (var i = 0; i < _moves.Length; i++)
            _moves[i] = MoveOf(i);
        for (var part = 0; part < mesh.Parts.Count; part++)
        {
            if (MaterialOf(mesh, part) is { } material)
                list.Mesh(mesh, part, material, _moves.Length == 0 ? Node.WorldMatrix : Matrix4x4.Identity,
                    _moves, Color, CastsShadow);
        }
    }

    /// <summary>Where the corners of the mesh are now, in the node's own space.</summary>
    public Vector3[] CornersInPose()
    {
        if (_mesh == null)
            return [];
        Bind();
        if (_bones.Length == 0)
            return [.. _mesh.Positions];
        var toNode = Node.WorldToLocal;
        var moves = Enumerable.Range(0, _bones.Length).Select(bone => MoveOf(bone) * toNode).ToArray();
        return [.. _mesh.Positions.Select((place, corner) =>
        {
            var (bones, weights) = (_mesh.BoneIndices.ElementAtOrDefault(corner), _mesh.BoneWeights.ElementAtOrDefault(corner));
            if (weights == Vector4.Zero)
                return Vector3.Transform(place, moves[0]);
            var moved = Vector3.Zero;
            for (var i = 0; i < 4; i++)
                moved += Vector3.Transform(place, moves[(int)bones[i]]) * weights[i];
            return moved;
        })];
    }

    /// <summary>Whether one cannot see a place from another because of it. What bends counts as it stands at rest.</summary>
    internal bool Covers(Vector3 eye, Vector3 place)
    {
        if (_mesh == null || Color.A < 1 || !Bounds.IsCrossed(eye, place)
            || !Materials.All(static material => material.Shader.Mixing == Mixing.Solid))
            return false;
        Bind();
        return Matrix4x4.Invert(_bones.Length > 0 ? MoveOf(0) : Node.WorldMatrix, out var toMesh)
            && _mesh.Covers(Vector3.Transform(eye, toMesh), Vector3.Transform(place, toMesh));
    }

    internal Material? MaterialOf(Mesh mesh, int part) =>
        _mesh!.SlotOf(mesh, part) is var slot && slot < Materials.Count ? Materials[slot] : null;

    /// <summary>From the mesh at rest to where the bone holds it in the world.</summary>
    private Matrix4x4 MoveOf(int bone) =>
        bone < _bones.Length && _bones[bone].Exists() ? _toBone[bone] * _bones[bone]!.WorldMatrix : Node.WorldMatrix;

    private void Bind()
    {
        if (_isBound || _mesh == null)
            return;
        var bones = new Node?[_mesh.Bones.Count];
        for (var i = 0; i < bones.Length; i++)
        {
            var bone = _mesh.Bones[i];
            bones[i] = Node.FindNode(bone.Name);
            if (bones[i] != null)
                continue;
            var above = bone.Parent < 0 ? Matrix4x4.Identity : _mesh.Bones[bone.Parent].RestPlace;
            Matrix4x4.Invert(above, out var toParent);
            Matrix4x4.Decompose(bone.RestPlace * toParent, out var scale, out var rotation, out var position);
            bones[i] = new Node(bone.Name, bone.Parent < 0 ? Node : bones[bone.Parent])
            {
                LocalPosition = position,
                LocalRotation = rotation,
                LocalScale = scale,
            };
        }

        _bones = bones;
        FindRest(_mesh);
    }

    private void FindRest(Mesh mesh)
    {
        _isBound = true;
        if (_bones.Length > Painter.MostBones)
            Log.Error($"{this}: '{mesh.Name}' has {_bones.Length} bones, but only {Painter.MostBones} can be drawn");
        _moves = new Matrix4x4[_bones.Length];
        _toBone = [.. mesh.Bones.Select(bone => Matrix4x4.Invert(bone.RestPlace, out var toBone) ? toBone : Matrix4x4.Identity)];
    }
}
