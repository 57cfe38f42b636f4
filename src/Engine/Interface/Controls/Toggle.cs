using Pelmora.Engine.Content;
using Pelmora.Engine.Interface.Pointers;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Interface.Controls;

/// <summary>A switch that stays where it was put. In a group, only one is on.</summary>
public sealed class Toggle : Control, IPointerClick
{
    private bool _isOn;
    private ToggleGroup? _group;

    public bool IsOn
    {
        get => _isOn;
        set
        {
            if (SetSilently(value))
                Changed.Invoke(value);
        }
    }

    /// <summary>Shown only while it is on.</summary>
    public Node? Mark { get; set; }

    /// <summary>Shown only while it is off.</summary>
    public Node? Blank { get; set; }

    public ToggleGroup? Group
    {
        get => _group;
        set
        {
            if (_group == value)
                return;
            _group?.Remove(this);
            _group = value;
            if (IsRunning)
                _group?.Add(this);
        }
    }

    public BoundEvent<bool> Changed { get; } = new();

    /// <summary>Sets it without telling anybody. False when that changes nothing, or when the group needs it as it is.</summary>
    public bool SetSilently(bool isOn)
    {
        if (_isOn == isOn || !isOn && IsRunning && _group?.Needs(this) == true)
            return false;
        _isOn = isOn;
        ShowMark();
        if (isOn && IsRunning)
            _group?.SwitchOffOthers(this);
        return true;
    }

    public void OnPointerClick(PointerEvent pointer)
    {
        if (IsUsable)
            IsOn = !IsOn;
    }

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        ShowMark();
        _group?.Add(this);
    }

    protected internal override void OnDisabled()
    {
        base.OnDisabled();
        _group?.Remove(this);
    }

    private void ShowMark()
    {
        if (Mark.Exists())
            Mark.IsSwitchedOn = _isOn;
        if (Blank.Exists())
            Blank.IsSwitchedOn = !_isOn;
    }
}
