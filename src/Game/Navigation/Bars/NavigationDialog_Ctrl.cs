using Pelmora.Engine.Files;

namespace Pelmora.Navigation.Bars;

/// <summary>
/// The bar at the upper edge of most locations: one button that leads out, in the look that the location has chosen.
/// </summary>
public sealed class NavigationDialog_Ctrl : DialogController, INavigationBar
{
    private const float Height = 200;
    private const float SlideSeconds = 0.5f;

    /// <summary>What slides in from above.</summary>
    public required Node TopContainer { get; set; }
    public Node? TopLeftContainer { get; set; }
    public Node? TopRightContainer { get; set; }
    public required Node BackButton { get; set; }
    public required Node CancelButton { get; set; }
    public required Node HomeButton { get; set; }
    public required Node ConfirmButton { get; set; }

    /// <summary>Shows in the world only: activities keep the room beside the way out for themselves.</summary>
    public Node? GalleryButton { get; set; }

    /// <summary>A bundle that a developer can have fetched, to try the connection.</summary>
    public string TestContentAddress { get; set; } = "";

    /// <summary>The way out stays closed, as while the world shows something by itself.</summary>
    public bool BackBlocked { get; set; }

    public void SetUp(string location, NavigationButtonType style)
    {
        SetStyle(style);
        // A child that is on its way out of a room, and goes on tapping, does not want to leave the game.
        HomeButton.Get<UIBackButton>().RestSeconds =
            Managers.LocationManager.CurrentLocationParentName == LocationManager.TitleLocation ? 1.5f : 0;
    }

    public void SetStyle(NavigationButtonType style)
    {
        BackButton.IsSwitchedOn = style == NavigationButtonType.Back;
        CancelButton.IsSwitchedOn = style == NavigationButtonType.Cancel;
        HomeButton.IsSwitchedOn = style == NavigationButtonType.Home;
        ConfirmButton.IsSwitchedOn = style == NavigationButtonType.Confirm;
    }

    /// <summary>Hides the way out behind something large. It stays where it is and works on.</summary>
    public void ToggleVisibility(bool isOn)
    {
        // The bar may be switched off as a whole just now, and must not come back unseen.
        foreach (var button in new[] { BackButton, CancelButton, HomeButton, ConfirmButton }.Where(button => button.IsSwitchedOn))
            AlphaContentsInstant(button, isOn ? 1 : 0);
    }

    public void SelectBack() => Attention.OnArrival(() =>
    {
        // The bar still slides out for a moment when the way back is hidden already.
        if (!BackBlocked && !Managers.LocationManager.IsWayBackHidden)
            Managers.LocationManager.GoBack();
    });

    public void SelectGallery() => Attention.OnArrival(() =>
    {
        if (Attention.IsOpening)
            return;
        Managers.LocationManager.SetDestinationData(DestinationKey.ReturnLocation, Managers.LocationManager.CurrentLocationName);
        Managers.LocationManager.GoTo("Gallery");
    });

    public void SelectAccount() => Managers.DialogManager.ShowAsync("MemberDebugDialog", "Standard");

    /// <summary>The account button looks the same whoever is signed in.</summary>
    public void RefreshAccountButton() { }

    public void OnDebug()
    {
        if (!Uri.TryCreate($"{TestContentAddress}?version={Chance.Range(0, 4111)}", UriKind.Absolute, out var address))
            return;
        var web = WebFiles.Current;
        _ = Task.Run(() => web.Read(address, seconds: 20));
    }

    protected override void OnInitialize()
    {
        MoveBy(TopContainer, new(0, Height));
        GalleryButton?.IsSwitchedOn = WorldEnvironment.S_World_Environment != null;
    }

    protected override void OnEnter()
    {
        ToggleVisibility(true);
        SlideDown(TopContainer, Height, SlideSeconds, Entered);
    }

    protected override void OnExit() => SlideUp(TopContainer, Height, SlideSeconds, Exited);
}
