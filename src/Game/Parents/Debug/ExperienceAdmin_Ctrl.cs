using Pelmora.Engine.Texts;

namespace Pelmora.Parents.Debug;

public enum AdminArea
{
    Settings,
    Timers,
    Themes,
    Bundles,
    Resets,
}

/// <summary>The frame for the settings of an exhibition. Nothing fills it yet.</summary>
public sealed class ExperienceAdmin_Ctrl : DialogController
{
    public AdminArea ActiveArea { get; set; }

    public void Close() => Managers.DialogManager.Remove(Name);
}

/// <summary>A season that an exhibition can be held in.</summary>
public sealed class ExperienceThemeSelector : DialogModule
{
    private Action<string>? _selectAction;

    public required Text ThemeName { get; set; }
    public required Text Active { get; set; }
    public required Image Checkmark { get; set; }
    public bool IsActive { get; private set; }
    public string ID { get; private set; } = "";

    public void SetUp(ThemeData theme, Action<string> select, bool isActive)
    {
        (ID, ThemeName.Content, _selectAction) = (theme.Id, theme.ThemeName, select);
        SetActive(isActive);
    }

    public void SetActive(bool isActive)
    {
        Checkmark.Node.IsSwitchedOn = IsActive = isActive;
        Active.Content = isActive ? "ACTIVE" : "INACTIVE";
    }

    public void OnSelect() => _selectAction?.Invoke(ID);
}
