namespace Pelmora.Drawing.Library;

/// <summary>
/// The base of the questions that the library asks: a panel comes up before a veil, and the way back closes it.
/// </summary>
public abstract class CoveringDialog : DialogController
{
    protected const float SlideWay = 1200;

    /// <summary>Covers the library.</summary>
    public required Node Background { get; set; }

    /// <summary>Asks aloud, for as long as the dialog is there.</summary>
    public SoundId Question { get; set; }

    protected abstract Node Panel { get; }

    public void Cancel() => Managers.DialogManager.Remove(Name);

    public void SayQuestion() => Managers.SoundManager.Ask(Node, Question);

    protected override void OnInitialize()
    {
        foreach (var graphic in Background.FindAll<Graphic>(evenInactive: true))
            graphic.SetAlpha(0);
        Panel.Box?.Place -= new Vector2(0, SlideWay);
        // A reminder, or the end of the time to play, may lead away while the child has not answered.
        Listen(SignalType.LocationLeaving, _ => Cancel());
    }

    protected override void OnEnter()
    {
        FadeContents(Background, 0.95f, 0.5f);
        SlideUp(Panel, SlideWay, 0.6f, Entered, ease: EaseType.EaseOutQuint);
        // Its way back closes this dialog, so it stays in sight.
        if (Managers.DialogManager.IsActiveUI("NavigationDialog"))
            Managers.DialogManager.MoveToFront("NavigationDialog");
        SayQuestion();
        if (Managers.LocationManager.CurrentLocation is { } location)
            WhileShown(location.TakeWayBack(Cancel));
    }

    protected override void OnExit() => Managers.SoundManager.EndQuestion(Node);
}
