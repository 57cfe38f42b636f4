namespace Pelmora.Startup;

/// <summary>Marks the way to the page for grown-ups while a card there tells something that none of them has seen.</summary>
public sealed class ParentAlertMark : Component
{
    private List<string> _alerts = [];

    protected override void OnEnabled()
    {
        Show();
        Managers.DataHub.GetParentPageData(page => _alerts = page?.Alerts ?? []);
    }

    // The page lies over the title screen, so the cards may have been seen at any time.
    protected override void Update() => Show();

    private void Show() => Node.Get<Image>().Enabled = _alerts.Exists(static id => !SaveUtil.HasSeenParentAlert(id));
}
