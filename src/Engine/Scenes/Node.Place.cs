using System.Numerics;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Scenes;

// Where the node is: x right, y up, z into the screen; degrees, turned about z, then x, then y.
public sealed partial class Node
{
    private Vector3 _localPosition;
    private Quaternion _localRotation = Quaternion.Identity;
    private Vector3 _localScale = Vector3.One;
    private Matrix4x4 _world = Matrix4x4.Identity;
    private bool _isWorldStale = true;

    /// <summary>Counts up whenever the node's place in the world may have changed.</summary>
    public int PlaceVersion { get; private set; }

    /// <summary>The rectangle of an interface node; none on others.</summary>
    public Interface.Box? Box { get; private set; }

    public Vector3 LocalPosition
    {
        get => Box == null ? _localPosition : Box.LocalPosition;
        set
        {
            if (Box == null)
                _localPosition = value;
            else
                Box.LocalPosition = value;
            ChangePlace();
        }
    }

    public Quaternion LocalRotation
    {
        get => _localRotation;
        set
        {
            _localRotation = value;
            ChangePlace();
        }
    }

    public Vector3 LocalScale
    {
        get => _localScale;
        set
        {
            _localScale = value;
            ChangePlace();
        }
    }

    /// <summary>All three at once, for who moves many nodes in every frame.</summary>
    internal void Place(Vector3 position, Quaternion rotation, Vector3 scale)
    {
        (_localRotation, _localScale) = (rotation, scale);
        LocalPosition = position;
    }

    /// <summary>Reads back as 0 to 360 degrees.</summary>
    public Vector3 LocalAngles
    {
        get => Angles.Of(_localRotation);
        set => LocalRotation = Angles.Turn(value);
    }

    public Vector3 Position
    {
        get => WorldMatrix.Translation;
        set => LocalPosition = Parent == null ? value : Vector3.Transform(value, Parent.WorldToLocal);
    }

    public Quaternion Rotation
    {
        get => Parent == null ? _localRotation : Quaternion.Normalize(Parent.Rotation * _localRotation);
        set => LocalRotation = Parent == null ? value : Quaternion.Normalize(Quaternion.Inverse(Parent.Rotation) * value);
    }

    public Vector3 WorldAngles
    {
        get => Angles.Of(Rotation);
        set => Rotation = Angles.Turn(value);
    }

    /// <summary>
    /// The product of all scales from the root down; exact as long as nothing is turned inside a stretched parent.
    /// </summary>
    public Vector3 WorldScale
    {
        get => Parent == null ? _localScale : Parent.WorldScale * _localScale;
        set
        {
            var above = Parent?.WorldScale ?? Vector3.One;
            LocalScale = new(Ratio(value.X, above.X), Ratio(value.Y, above.Y), Ratio(value.Z, above.Z));
        }
    }

    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);
    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);

    /// <summary>Away from the viewer for a node that is not turned.</summary>
    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Rotation);

    public Matrix4x4 WorldMatrix
    {
        get
        {
            if (!_isWorldStale)
                return _world;

            _world = LocalMatrix;
            if (Parent != null)
                _world *= Parent.WorldMatrix;
            _isWorldStale = false;
            return _world;
        }
    }

    public Matrix4x4 WorldToLocal => Matrix4x4.Invert(WorldMatrix, out var inverse) ? inverse : Matrix4x4.Identity;

    private Matrix4x4 LocalMatrix => Matrix4x4.CreateScale(_localScale)
        * Matrix4x4.CreateFromQuaternion(_localRotation)
        * Matrix4x4.CreateTranslation(LocalPosition);

    public Vector3 ToWorld(Vector3 local) => Vector3.Transform(local, WorldMatrix);
    public Vector3 ToLocal(Vector3 world) => Vector3.Transform(world, WorldToLocal);

    /// <summary>
    /// Leads from the space of this node to that of another one of the same tree. Where both have shrunk to nearly nothing, the
    /// way through the world would lose too many digits.
    /// </summary>
    public Matrix4x4 MatrixTo(Node other)
    {
        var (up, down, shared) = (Matrix4x4.Identity, Matrix4x4.Identity, this);
        for (; shared != other && !other.IsBelow(shared); shared = shared.Parent!)
            up *= shared.LocalMatrix;
        for (var node = other; node != shared; node = node.Parent!)
            down *= node.LocalMatrix;
        return Matrix4x4.Invert(down, out var inverse) ? up * inverse : up;
    }

    /// <summary>Turns the node so that its forward axis points at a place.</summary>
    public void LookAt(Vector3 target, Vector3? up = null)
    {
        var direction = target - Position;
        if (direction.LengthSquared() > 1e-12f)
            Rotation = Angles.Facing(direction, up ?? Vector3.UnitY);
    }

    /// <summary>Makes this and all below it interface nodes, placed by anchors within their parents' rectangles.</summary>
    public Interface.Box UseBox()
    {
        if (Box == null)
        {
            Box = new Interface.Box(this);
            // A rectangle that has just been made stands at its anchors.
            if (_localPosition != default)
                Box.LocalPosition = _localPosition;
            ChangePlace();
            for (var i = 0; i < _children.Count; i++)
                _children[i].UseBox();
        }

        return Box;
    }

    internal void ChangePlace()
    {
        PlaceVersion++;
        // Everything below a stale node is stale already, unless somebody has looked since.
        _isWorldStale = true;
        for (var i = 0; i < _children.Count; i++)
            _children[i].ChangePlace();
    }

    private static float Ratio(float value, float above) => above == 0 ? value : value / above;
}
