namespace Pelmora.Navigation;

/// <summary>The way out of a location: one button in the upper left corner.</summary>
public sealed class NavigationDialog_Ctrl : DialogController
{
    /// <summary>One for each <see cref="NavigationButtonType"/>, in its order.</summary>
    public IReadOnlyList<Node> Buttons { get; set; } = [];

    public void SetUp(string location, NavigationButtonType type)
    {
        for (var i = 0; i < Buttons.Count; i++)
            Buttons[i].IsSwitchedOn = i == (int)type;
    }

    public void GoBack() => Managers.LocationManager?.GoBack();
}
