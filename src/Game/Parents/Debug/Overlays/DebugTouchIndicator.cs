using System.Globalization;
using Pelmora.Engine.Texts;

namespace Pelmora.Parents.Debug.Overlays;

/// <summary>Tells what one finger does.</summary>
public sealed class DebugTouchIndicator : Component
{
    private TouchTypes _touchType;

    public required Image Indicator { get; set; }

    /// <summary>Shown while pinches and turns are wanted.</summary>
    public required Image ActiveIndicator { get; set; }
    public required Text Label { get; set; }
    public Color DOWN { get; set; } = new(0.85f, 0.1f, 0.2f);
    public Color NONE { get; set; } = new(0.2f, 0.2f, 0.2f);
    public Color DRAG { get; set; } = new(0.5f, 0.1f, 0.6f);
    public bool IsAvailable => _touchType == TouchTypes.NONE;

    public void SetPointer(Pointer pointer) => Show(pointer, TouchTypes.DOWN, DOWN);

    /// <summary>Like <see cref="SetPointer"/>, but tells a finger that drags apart.</summary>
    public void UpdatePointer(Pointer pointer)
    {
        if (pointer.Drag)
            Show(pointer, TouchTypes.DRAG, DRAG);
        else
            SetPointer(pointer);
    }

    public void Clear() => (_touchType, Indicator.Color, Label.Content) = (TouchTypes.NONE, NONE, "empty");
    public void SetActive(bool isActive) => ActiveIndicator.Node.IsSwitchedOn = isActive;

    protected override void OnStart() => Clear();

    private void Show(Pointer pointer, TouchTypes type, Color color)
    {
        (_touchType, Indicator.Color) = (type, color);
        Label.Content = string.Create(CultureInfo.InvariantCulture,
            $"{pointer.TouchId} Pos: {new Vector3(pointer.Position, 0)} - {(float)pointer.TouchTime}");
    }
}
