using Pelmora.Navigation;

namespace Pelmora.Drawing.Library;

/// <summary>Asks before something that a child has made is thrown away. The list that shows it does the rest.</summary>
public sealed class DeletePageConfirm_Ctrl : CoveringDialog
{
    private string _pageId = "";
    private ColoringType _type;

    public required Image PageThumb { get; set; }
    public required Node Container { get; set; }

    protected override Node Panel => Container;

    public static void Ask(string pageId, Picture? thumb, ColoringType type) =>
        Managers.DialogManager.ShowAsync<DeletePageConfirm_Ctrl>("DeletePageConfirmDialog", "Standard", dialog => dialog.SetUp(pageId, thumb, type));

    public void SetUp(string pageId, Picture? thumb, ColoringType type)
    {
        (_pageId, _type) = (pageId, type);
        PageThumb.Picture = thumb;
    }

    public void DeletePage()
    {
        // A second tap finds nothing left to delete.
        if (_pageId.Length > 0)
        {
            Managers.SoundManager.PlaySound("Library_ThrowAway");
            Signal.Send(SignalType.DeleteColoringPage, _pageId, _type);
        }

        _pageId = "";
        Cancel();
    }

    protected override void OnEnter()
    {
        base.OnEnter();
        SetNavigation(NavigationButtonType.Cancel);
    }

    protected override void OnExit()
    {
        base.OnExit();
        SetNavigation(NavigationButtonType.Home);
        FadeContents(Node, 0, 0.4f, Exited);
    }

    private static void SetNavigation(NavigationButtonType style) =>
        (Managers.DialogManager.GetActiveDialog<DialogController>("NavigationDialog") as INavigationBar)?.SetStyle(style);
}
