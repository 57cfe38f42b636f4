namespace Pelmora.Navigation;

/// <summary>The one button of the navigation bar that a location shows.</summary>
public enum NavigationButtonType
{
    Back,
    Cancel,
    Home,
    Confirm,
    None,
}
