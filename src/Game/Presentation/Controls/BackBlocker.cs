namespace Pelmora.Presentation.Controls;

/// <summary>For a dialog that the escape key closes: as long as it is there, that key does not leave the location as well.</summary>
public sealed class BackBlocker : Component
{
    private INavigationBar? _bar;
    private bool _wasBlocked;

    protected override void OnEnabled()
    {
        _bar = Managers.DialogManager.GetDialog("NavigationDialog") as INavigationBar;
        if (_bar != null)
            (_wasBlocked, _bar.BackBlocked) = (_bar.BackBlocked, true);
    }

    protected override void OnDisabled() => _bar?.BackBlocked = _wasBlocked;
}
