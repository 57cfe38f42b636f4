namespace Pelmora.Drawing.Library;

/// <summary>
/// The base of the questions that the library asks: a panel comes up before a veil, and the way back closes it.
/// </summary>
public abstract class CoveringDialog : DialogController
{
    protected const float Hidden = 1200;

    private Action? _goBack;

    /// <summary>The way back of a question that this one lies over.</summary>
    private Action? _goBackBefore;

    /// <summary>Covers the library.</summary>
    public required Node Background { get; set; }

    /// <summary>Asks aloud, for as long as the dialog is there.</summary>
    public SoundId Question { get; set; }

    protected abstract Node Panel { get; }

    /// <summary>The child is still where it was asked.</summary>
    protected bool HoldsWayBack => _goBack != null && Managers.LocationManager.CurrentLocation?.BackOverride == _goBack;

    public void Cancel() => Managers.DialogManager.Remove(Name);

    public void SayQuestion() => Managers.SoundManager.Ask(Node, Question);

    protected override void OnInitialize()
    {
        foreach (var graphic in Background.FindAll<Graphic>(evenInactive: true))
            graphic.SetAlpha(0);
        Panel.Box?.Place -= new Vector2(0, Hidden);
        // A reminder, or the end of the time to play, may lead away while the child has not answered.
        Listen(SignalType.LocationLeaving, _ => Cancel());
    }

    protected override void OnEnter()
    {
        FadeContents(Background, 0.95f, 0.5f);
        SlideUp(Panel, Hidden, 0.6f, Entered, ease: EaseType.EaseOutQuint);
        // Its way back closes this dialog, so it stays in sight.
        if (Managers.DialogManager.IsActiveUI("NavigationDialog"))
            Managers.DialogManager.MoveToFront("NavigationDialog");
        SayQuestion();
        (_goBack, _goBackBefore) = (Cancel, Managers.LocationManager.CurrentLocation?.BackOverride);
        Managers.LocationManager.CurrentLocation?.BackOverride = _goBack;
    }

    protected override void OnExit()
    {
        Managers.SoundManager.EndQuestion(Node);
        if (HoldsWayBack)
            Managers.LocationManager.CurrentLocation?.BackOverride = _goBackBefore;
    }
}
