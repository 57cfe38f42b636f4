using System.Numerics;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Interface;

/// <summary>
/// The rectangle of an interface node. Its corners hold on to anchors, which are shares (0 to 1) of the parent's rectangle.
/// </summary>
public sealed class Box(Node node)
{
    private Vector2 _anchorMin = new(0.5f);
    private Vector2 _anchorMax = new(0.5f);
    private Vector2 _pivot = new(0.5f);
    private Vector2 _place;
    private Vector2 _extraSize = new(100);
    private float _depth;
    private Vector2 _size;
    private int _sizeVersion = -1;

    public Vector2 AnchorMin { get => _anchorMin; set => Change(ref _anchorMin, value); }
    public Vector2 AnchorMax { get => _anchorMax; set => Change(ref _anchorMax, value); }

    /// <summary>The point of the rectangle that its place speaks of and around which it turns, as shares of its size.</summary>
    public Vector2 Pivot { get => _pivot; set => Change(ref _pivot, value); }

    /// <summary>Where the pivot is, seen from the anchors; y goes up.</summary>
    public Vector2 Place { get => _place; set => Change(ref _place, value); }

    /// <summary>The size beyond the stretch between the anchors; the size itself when the anchors lie together.</summary>
    public Vector2 ExtraSize { get => _extraSize; set => Change(ref _extraSize, value); }

    public Vector2 Size
    {
        get
        {
            if (_sizeVersion != node.PlaceVersion)
            {
                _size = (node.Parent?.Box?.Size ?? Vector2.Zero) * (_anchorMax - _anchorMin) + _extraSize;
                _sizeVersion = node.PlaceVersion;
            }

            return _size;
        }
        set => ExtraSize = value - (node.Parent?.Box?.Size ?? Vector2.Zero) * (_anchorMax - _anchorMin);
    }

    /// <summary>The rectangle in the node's own space, where the pivot is the origin.</summary>
    public Rect Rect => new(-_pivot.X * Size.X, -_pivot.Y * Size.Y, Size.X, Size.Y);

    internal Vector3 LocalPosition
    {
        get => new(AnchorPoint + _place, _depth);
        set
        {
            _depth = value.Z;
            _place = new Vector2(value.X, value.Y) - AnchorPoint;
        }
    }

    private Vector2 AnchorPoint
    {
        get
        {
            if (node.Parent?.Box is not { } parent)
                return Vector2.Zero;
            return parent.Rect.Min + parent.Size * (_anchorMin + (_anchorMax - _anchorMin) * _pivot);
        }
    }

    /// <summary>Holds on to two corners of the parent with these distances: left, bottom, right, top.</summary>
    public void Stretch(float left = 0, float bottom = 0, float right = 0, float top = 0)
    {
        (_anchorMin, _anchorMax) = (Vector2.Zero, Vector2.One);
        _extraSize = new(-left - right, -bottom - top);
        _place = new Vector2(left, bottom) + _extraSize * _pivot;
        node.ChangePlace();
    }

    private void Change(ref Vector2 field, Vector2 value)
    {
        if (field == value)
            return;
        field = value;
        node.ChangePlace();
    }
}
