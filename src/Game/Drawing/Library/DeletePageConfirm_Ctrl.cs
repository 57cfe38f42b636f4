namespace Pelmora.Drawing.Library;

/// <summary>Asks before something that a child has made is thrown away. The list that shows it does the rest.</summary>
public sealed class DeletePageConfirm_Ctrl : CoveringDialog
{
    private string _pageId = "";
    private ColoringType _type;
    private Action? _confirmed;

    public required Image PageThumb { get; set; }
    public required Node Container { get; set; }

    protected override Node Panel => Container;

    public static void Ask(string pageId, Picture? thumb, ColoringType type) =>
        Managers.DialogManager.ShowAsync<DeletePageConfirm_Ctrl>("DeletePageConfirmDialog", "Standard",
            dialog => dialog.SetUp(pageId, thumb, type));

    /// <summary>For a picture that no list throws away.</summary>
    public static void Ask(Picture? thumb, Action confirmed) =>
        Managers.DialogManager.ShowAsync<DeletePageConfirm_Ctrl>(
            "DeletePageConfirmDialog", "Standard", dialog => (dialog.PageThumb.Picture, dialog._confirmed) = (thumb, confirmed));

    public void SetUp(string pageId, Picture? thumb, ColoringType type)
    {
        (_pageId, _type) = (pageId, type);
        PageThumb.Picture = thumb;
    }

    public void DeletePage()
    {
        // Small hands tap in bursts: no tap counts while the question comes or goes.
        if (!IsEntered)
            return;
        Managers.SoundManager.PlaySound("Library_ThrowAway");
        if (_confirmed == null)
            Signal.Send(SignalType.DeleteColoringPage, _pageId, _type);
        Cancel();
        _confirmed?.Invoke();
    }

    protected override void OnEnter()
    {
        base.OnEnter();
        SetNavigation(NavigationButtonType.Cancel);
    }

    protected override void OnExit()
    {
        SetNavigation(Managers.LocationManager.CurrentLocation?.NavigationStyle ?? NavigationButtonType.Home);
        base.OnExit();
        FadeContents(Node, 0, 0.4f, Exited);
    }

    private static void SetNavigation(NavigationButtonType style) =>
        (Managers.DialogManager.GetActiveDialog<DialogController>("NavigationDialog") as INavigationBar)?.SetStyle(style);
}
