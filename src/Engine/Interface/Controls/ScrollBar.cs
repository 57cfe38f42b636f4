using Pelmora.Engine.Content;
using Pelmora.Engine.Interface.Pointers;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Interface.Controls;

/// <summary>Shows which part of something long is in view, and moves it.</summary>
public sealed class ScrollBar : Control, IDrag
{
    private float _value;
    private float _size = 1;
    private float _grip;

    /// <summary>0 at the left or lower end, 1 at the other.</summary>
    public float Value
    {
        get => _value;
        set
        {
            value = Math.Clamp(value, 0, 1);
            if (_value == value)
                return;
            _value = value;
            ShowHandle();
            Changed.Invoke(value);
        }
    }

    /// <summary>The share of the whole that is in view.</summary>
    public float Size
    {
        get => _size;
        set
        {
            value = Math.Clamp(value, 0, 1);
            if (_size == value)
                return;
            _size = value;
            ShowHandle();
        }
    }

    public bool IsUpright { get; set; }

    /// <summary>Stretches over the part in view; its parent's rectangle is the way.</summary>
    public Node? Handle { get; set; }

    /// <summary>The smallest handle that a finger can still grasp.</summary>
    public float SmallestHandle { get; set; } = 148;

    public BoundEvent<float> Changed { get; } = new();

    private float HandleShare => Math.Min(1, Math.Max(_size, SmallestHandle / Math.Max(Length, 1)));
    private float Length => Handle?.Parent?.Box is not { } way ? 1 : IsUpright ? way.Size.Y : way.Size.X;

    /// <summary>A press beside the handle brings it there; one on it holds it where it was touched.</summary>
    public override void OnPointerDown(PointerEvent pointer)
    {
        base.OnPointerDown(pointer);
        if (!IsUsable || ShareAt(pointer) is not { } share)
            return;
        var start = _value * (1 - HandleShare);
        _grip = share >= start && share <= start + HandleShare ? share - start : HandleShare / 2;
        OnDrag(pointer);
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (IsUsable && HandleShare < 1 && ShareAt(pointer) is { } share)
            Value = (share - _grip) / (1 - HandleShare);
    }

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        ShowHandle();
    }

    private float? ShareAt(PointerEvent pointer)
    {
        if (Handle?.Parent is not { Box: { } box } way
            || Node.FindInParents<Canvas>()?.PointOn(way, pointer.Position) is not { } point)
            return null;
        return IsUpright ? (point.Y - box.Rect.Y) / box.Size.Y : (point.X - box.Rect.X) / box.Size.X;
    }

    private void ShowHandle()
    {
        if (Handle?.Box is not { } handle)
            return;
        var start = _value * (1 - HandleShare);
        handle.AnchorMin = IsUpright ? new(0, start) : new(start, 0);
        handle.AnchorMax = IsUpright ? new(1, start + HandleShare) : new(start + HandleShare, 1);
    }
}
