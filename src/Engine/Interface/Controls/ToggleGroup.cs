using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Interface.Controls;

/// <summary>Toggles of which at most one is on.</summary>
public sealed class ToggleGroup : Component
{
    private readonly List<Toggle> _toggles = [];

    /// <summary>Lets the last one be switched off too.</summary>
    public bool AllowsNone { get; set; }

    public IReadOnlyList<Toggle> Toggles => _toggles;
    public Toggle? Chosen => _toggles.Find(static toggle => toggle.IsOn);

    internal void Add(Toggle toggle)
    {
        _toggles.Add(toggle);
        if (toggle.IsOn)
            SwitchOffOthers(toggle);
    }

    internal void Remove(Toggle toggle) => _toggles.Remove(toggle);

    /// <summary>Whether a toggle is the last one on, and one must be.</summary>
    internal bool Needs(Toggle toggle)
    {
        var isNeeded = !AllowsNone;
        for (var i = 0; i < _toggles.Count; i++)
            isNeeded &= _toggles[i] == toggle || !_toggles[i].IsOn;
        return isNeeded;
    }

    internal void SwitchOffOthers(Toggle chosen)
    {
        for (var i = 0; i < _toggles.Count; i++)
        {
            if (_toggles[i] != chosen)
                _toggles[i].IsOn = false;
        }
    }
}
