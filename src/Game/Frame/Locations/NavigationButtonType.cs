namespace Pelmora.Frame.Locations;

/// <summary>The one button of the navigation bar that a location shows.</summary>
public enum NavigationButtonType
{
    Back,
    Cancel,
    Home,
    Confirm,
    None,
}
