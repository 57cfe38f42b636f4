namespace Pelmora.Presentation.Controls;

/// <summary>For a dialog that the escape key closes: as long as it is there, that key does not leave the location as well.</summary>
public sealed class BackBlocker : Component
{
    private INavigationBar? _bar;

    protected override void OnEnabled()
    {
        _bar = Managers.DialogManager.GetDialog("NavigationDialog") as INavigationBar;
        _bar?.Covers += 1;
    }

    protected override void OnDisabled() => _bar?.Covers -= 1;
}
