using Pelmora.Engine.Content;
using Pelmora.Engine.Interface.Pointers;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Interface.Controls;

/// <summary>A value that is set by sliding a handle along the control, or by touching the place where it should be.</summary>
public sealed class Slider : Control, IDrag
{
    private float _value;
    private float _min;
    private float _max = 1;

    public float Min
    {
        get => _min;
        set
        {
            _min = value;
            Value = _value;
        }
    }

    public float Max
    {
        get => _max;
        set
        {
            _max = value;
            Value = _value;
        }
    }

    public bool IsWhole { get; set; }

    public float Value
    {
        get => _value;
        set
        {
            if (SetSilently(value))
                Changed.Invoke(_value);
        }
    }

    /// <summary>The value as a share of its range, 0 to 1.</summary>
    public float Share
    {
        get => _max == _min ? 0 : (_value - _min) / (_max - _min);
        set => Value = _min + (_max - _min) * value;
    }

    /// <summary>Where the least value is.</summary>
    public Side From { get; set; }

    /// <summary>Moves along its parent; the parent's rectangle is the way.</summary>
    public Node? Handle { get; set; }

    /// <summary>Stretches from the least value to the handle, within its parent.</summary>
    public Node? Fill { get; set; }

    public BoundEvent<float> Changed { get; } = new();

    private bool IsUpright => From is Side.Bottom or Side.Top;
    private bool IsReversed => From is Side.Right or Side.Top;

    /// <summary>Sets the value without telling anybody; false when it is the same as before.</summary>
    public bool SetSilently(float value)
    {
        value = Math.Clamp(IsWhole ? MathF.Round(value) : value, Math.Min(_min, _max), Math.Max(_min, _max));
        var isNew = value != _value;
        _value = value;
        ShowValue();
        return isNew;
    }

    public override void OnPointerDown(PointerEvent pointer)
    {
        base.OnPointerDown(pointer);
        OnDrag(pointer);
    }

    public void OnDrag(PointerEvent pointer)
    {
        var way = Handle?.Parent ?? Node;
        if (!IsUsable || Node.FindInParents<Canvas>()?.PointOn(way, pointer.Position) is not { } point || way.Box is not { } box)
            return;
        var share = IsUpright ? (point.Y - box.Rect.Y) / box.Size.Y : (point.X - box.Rect.X) / box.Size.X;
        if (float.IsFinite(share))
            Share = Math.Clamp(IsReversed ? 1 - share : share, 0, 1);
    }

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        ShowValue();
    }

    private void ShowValue()
    {
        var at = IsReversed ? 1 - Share : Share;
        if (Handle?.Box is { } handle)
        {
            handle.AnchorMin = IsUpright ? handle.AnchorMin with { Y = at } : handle.AnchorMin with { X = at };
            handle.AnchorMax = IsUpright ? handle.AnchorMax with { Y = at } : handle.AnchorMax with { X = at };
        }

        if (Fill?.Box is { } fill)
        {
            var (min, max) = IsReversed ? (at, 1f) : (0f, at);
            fill.AnchorMin = IsUpright ? new(0, min) : new(min, 0);
            fill.AnchorMax = IsUpright ? new(1, max) : new(max, 1);
        }
    }
}
