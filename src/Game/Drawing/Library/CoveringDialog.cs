namespace Pelmora.Drawing.Library;

/// <summary>The base of the questions that the library asks: a panel comes up before a veil, and the way back closes it.</summary>
public abstract class CoveringDialog : DialogController
{
    protected const float Hidden = 1200;

    private Action? _goBack;

    /// <summary>Covers the library.</summary>
    public required Node Background { get; set; }
    public required Node Container { get; set; }

    public void Cancel() => Managers.DialogManager.Remove(Name);

    protected override void OnInitialize()
    {
        foreach (var graphic in Background.FindAll<Graphic>(evenInactive: true))
            graphic.SetAlpha(0);
        Container.Box?.Place -= new Vector2(0, Hidden);
    }

    protected override void OnEnter()
    {
        FadeContents(Background, 0.95f, 0.5f);
        SlideUp(Container, Hidden, 0.6f, Entered, ease: EaseType.EaseOutQuint);
        _goBack = Cancel;
        Managers.LocationManager.CurrentLocation?.BackOverride = _goBack;
    }

    protected override void OnExit()
    {
        if (Managers.LocationManager.CurrentLocation is { } location && location.BackOverride == _goBack)
            location.BackOverride = null;
    }
}
