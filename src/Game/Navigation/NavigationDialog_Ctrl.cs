namespace Pelmora.Navigation;

/// <summary>The bar at the upper edge of most locations: one button that leads out, in the look that the location has chosen.</summary>
public sealed class NavigationDialog_Ctrl : DialogController, INavigationBar
{
    private const float Height = 200;
    private const float SlideSeconds = 0.5f;

    /// <summary>What slides in from above.</summary>
    public required Node TopContainer { get; set; }
    public required Node BackButton { get; set; }
    public required Node CancelButton { get; set; }
    public required Node HomeButton { get; set; }
    public required Node ConfirmButton { get; set; }

    /// <summary>The way out stays closed, as while the world shows something by itself.</summary>
    public bool BackBlocked { get; set; }

    public void SetUp(string location, NavigationButtonType style) => SetStyle(style);

    public void SetStyle(NavigationButtonType style)
    {
        BackButton.IsSwitchedOn = style == NavigationButtonType.Back;
        CancelButton.IsSwitchedOn = style == NavigationButtonType.Cancel;
        HomeButton.IsSwitchedOn = style == NavigationButtonType.Home;
        ConfirmButton.IsSwitchedOn = style == NavigationButtonType.Confirm;
    }

    /// <summary>Hides the bar behind something large. It stays where it is and works on.</summary>
    public void ToggleVisibility(bool isOn) => TopContainer.FindOrAdd<CanvasGroup>().Alpha = isOn ? 1 : 0;

    public void SelectBack()
    {
        if (!BackBlocked)
            Managers.LocationManager.GoBack();
    }

    protected override void OnInitialize() => TopContainer.LocalPosition += new Vector3(0, Height, 0);

    protected override void OnEnter()
    {
        ToggleVisibility(true);
        SlideDown(TopContainer, Height, SlideSeconds, () => Entered());
    }

    protected override void OnExit() => SlideUp(TopContainer, Height, SlideSeconds, () => Exited());
}
