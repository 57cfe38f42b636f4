namespace Pelmora.Presentation.Controls;

/// <summary>Switches something on and off, for buttons and events of a scene.</summary>
public sealed class ToggleActive : Component
{
    public required Node Target { get; set; }

    public void Toggle()
    {
        if (Target.Exists())
            Target.IsSwitchedOn = !Target.IsSwitchedOn;
    }
}
