using Pelmora.Engine.Interface.Pointers;
using Pelmora.Engine.Texts;

namespace Pelmora.Parents.Debug;

public enum TimeIncrement
{
    None,
    Day,
    Hour,
    Minute,
    Second,
}

/// <summary>A whole number that changes while a finger drags sideways.</summary>
public sealed class DebugNumberSlider : DialogModule
{
    private const int WidthWhenUnknown = 2048;

    private int _originalCount;
    private int _count;
    private bool _active;
    private float _startX;
    private int _screenWidth;
    private Action<DebugNumberSlider>? _onChange;

    public required Text CountField { get; set; }
    public required Text Label { get; set; }

    /// <summary>How many steps a drag across the whole screen makes.</summary>
    public float Scale { get; set; }
    public int Max { get; private set; }
    public int Min { get; private set; }
    public TimeIncrement TimeType { get; set; }
    public int Value => _count;

    /// <summary>A finger has changed it since it was last set or applied.</summary>
    public bool Dirty { get; private set; }

    public int ValueAsSeconds => TimeType switch
    {
        TimeIncrement.Hour => _count * 3600,
        TimeIncrement.Minute => _count * 60,
        _ => _count,
    };

    public void SetUp(string caption, int start, int max, int min, float scale, Action<DebugNumberSlider>? onChange)
    {
        (_onChange, Label.Content, Scale) = (onChange, caption, scale);
        if (max < start)
            Log.Warning("Start Value is greater than the Max value in Number Slider.");
        if (start < min)
            Log.Warning("Start Value is smaller than the Min value in Number Slider.");
        (Max, Min) = (Math.Max(max, start), Math.Min(min, start));
        Show(start);
    }

    public void SetValue(int value)
    {
        Show(value);
        Dirty = false;
        OnChangeValue();
    }

    public void Apply() => Dirty = false;

    /// <summary>For a slider that stands in a dialog from the beginning.</summary>
    public void Join(DialogController dialog, string name) => InitializeBase(name, dialog, Node.UseBox().Place);

    protected override void Initialize()
    {
        var finger = Node.Get<PointerEvents>();
        Listen(finger.Down, OnDown);
        Listen(finger.Drag, OnDrag);
        Listen(finger.Up, OnUp);
        Listen(finger.Cancel, OnUp);
        _screenWidth = (int)MathF.Round(App.Current.Get<Screen>().Width) is var width and > 0 ? width : WidthWhenUnknown;
    }

    private void OnDown(PointerEvent pointer)
    {
        if (!_active)
            (_active, _startX, _originalCount) = (true, pointer.Position.X, _count);
    }

    private void OnDrag(PointerEvent pointer)
    {
        if (!_active)
            return;
        Dirty = true;
        Show(_originalCount + (int)MathF.Round(Scale * (pointer.Position.X - _startX) / _screenWidth));
    }

    private void OnUp(PointerEvent pointer)
    {
        if (!_active)
            return;
        _active = false;
        OnChangeValue();
    }

    private void OnChangeValue()
    {
        Log.Message($"Changed Value from: {_originalCount} to: {_count}");
        _onChange?.Invoke(this);
    }

    private void Show(int value)
    {
        _count = Math.Clamp(value, Min, Max);
        CountField.Content = $"{_count}";
    }
}
