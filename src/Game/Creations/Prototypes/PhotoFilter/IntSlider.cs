using System.Globalization;
using Pelmora.Engine.Interface.Pointers;
using Pelmora.Engine.Texts;

namespace Pelmora.Creations.Prototypes.PhotoFilter;

/// <summary>
/// Sets a whole number by a handle in a slot. What it costs to use the number decides whether that waits for the release.
/// </summary>
public sealed class IntSlider : Component
{
    private const float HandleWidth = 20;

    private Box _handle = null!;
    private float _slotSize;
    private float _tickScale;
    private float _xPos;
    private bool _initialized;

    public required IntSliderEvents SliderEvents { get; set; }
    public required Text ValueString { get; set; }
    public required Node Slot { get; set; }
    public int MinValue { get; set; }
    public int MaxValue { get; set; } = 100;

    /// <summary>Also becomes the value.</summary>
    public int DefaultValue { get; set => field = Value = value; }

    /// <summary>Takes the value while the handle is still held.</summary>
    public bool LiveUpdate { get; set; }
    public int Value { get; private set; }

    /// <summary>The handle goes there when the slider is shown anew.</summary>
    public void ChangeDefaultValue(int value) => DefaultValue = value;

    /// <summary>Measures the slot, which may have no width yet.</summary>
    public void Select()
    {
        var width = Slot.UseBox().Size.X;
        if (width == 0)
            return;
        _slotSize = width - HandleWidth;
        _tickScale = 1 / _slotSize;
        _initialized = true;
    }

    public void SetDefaultValue()
    {
        Select();
        var share = MinValue == MaxValue ? 0 : Math.Clamp((float)(DefaultValue - MinValue) / (MaxValue - MinValue), 0, 1);
        _xPos = _slotSize * share;
        _handle.Place = new(_xPos, 0);
        SetValue(_xPos, takeValue: true);
    }

    public void SetValue(float position, bool takeValue)
    {
        // Rounding may leave the place of a value a hair below it.
        const float Hair = 0.001f;
        var value = (int)MathF.Floor(MinValue + (MaxValue - MinValue) * Math.Clamp(position * _tickScale, 0, 1) + Hair);
        ValueString.Content = value.ToString(CultureInfo.InvariantCulture);
        if (value == Value)
            return;
        if (takeValue || LiveUpdate)
            Value = value;
        Log.Message($"New Value: {Value}");
    }

    /// <summary>Whoever has pulled too far has to come back all the way before the handle follows again.</summary>
    public void MoveSlider(Vector2 delta)
    {
        Log.Message($"Move Slider to: {delta}");
        _xPos += delta.X;
        _handle.Place = new(Math.Clamp(_xPos, 0, _slotSize), 0);
        SetValue(_handle.Place.X, takeValue: false);
    }

    public void EndDrag()
    {
        _xPos = _handle.Place.X;
        SetValue(_xPos, takeValue: true);
    }

    protected override void OnEnabled() => _initialized = false;

    protected override void OnStart()
    {
        SliderEvents.Setup(this);
        _handle = SliderEvents.Node.UseBox();
        Log.Message($"Slot Size = {_slotSize}");
    }

    protected override void Update()
    {
        if (!_initialized)
            SetDefaultValue();
    }
}

/// <summary>On the handle of a slider: tells it what fingers do.</summary>
public sealed class IntSliderEvents : Component, IPointerDown, IDrag, IPointerUp
{
    private IntSlider? _controller;

    public void Setup(IntSlider slider) => _controller = slider;

    public void OnPointerDown(PointerEvent pointer)
    {
        Log.Message("OnPointerDown called.");
        _controller?.Select();
    }

    public void OnDrag(PointerEvent pointer) => _controller?.MoveSlider(pointer.Movement);

    public void OnPointerUp(PointerEvent pointer)
    {
        Log.Message("OnPointerUp called.");
        _controller?.EndDrag();
    }
}
