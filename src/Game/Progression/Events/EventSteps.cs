namespace Pelmora.Progression.Events;

/// <summary>
/// How every event comes and goes: its callout slides into the corner, and the event itself changes places with the map behind
/// the loading screen.
/// </summary>
public static class EventSteps
{
    private const string Curtain = "LoadingScreen";
    private const float CoveredSeconds = 0.5f;

    /// <summary>While it covers a change, the curtain grows from another corner than between locations.</summary>
    private const float CurtainOffset = -0.4f;

    /// <summary>Brings a callout in from the lower left; a badge pops up when it has come to rest.</summary>
    public static void SlideIn(DialogController callout, string tag, Node? badge = null)
    {
        callout.Node.LocalPosition += new Vector3(-700, -700, 0);
        badge?.LocalScale = Vector3.Zero;
        var entrance = callout.Tween.CreateSet(tag);
        var track = entrance.AddTrack(0);
        track.AddWait(0.5f);
        track.AddLocalMoveTo(callout.Node, Vector3.Zero, 0.5f, EaseType.EaseOutCirc);
        if (badge != null)
            track.AddScaleTo(badge, 1, 1, EaseType.EaseOutBounce);
        entrance.Play();
    }

    /// <summary>Closes the curtain and opens the event behind it.</summary>
    /// <param name="closing">when the curtain begins to close</param>
    public static void HandOver(Action open, float seconds = CoveredSeconds, Action? closing = null) => Attention.OnArrival(() =>
    {
        if (Attention.IsTaken)
            return;
        var (opening, map) = (Attention.Take(), Managers.LocationManager.CurrentLocation);
        CloseCurtain(curtain =>
        {
            curtain.SetOffset(CurtainOffset, CurtainOffset);
            closing?.Invoke();
        }, seconds, _ =>
        {
            // The way back works on while the curtain closes, and the event must not follow the child.
            if (Managers.LocationManager.IsReady && Managers.LocationManager.CurrentLocation == map)
                open();
            opening.Dispose();
        });
    });

    /// <summary>An event that has set itself up shows itself.</summary>
    public static void EndOpening()
    {
        if (Managers.DialogManager.GetActiveDialog<LoadingScreen_Ctrl>(Curtain) is { } curtain)
        {
            // An event on the same canvas has come up over it.
            Managers.DialogManager.MoveToFront(Curtain);
            curtain.SetOffset(0, 0);
        }

        Managers.DialogManager.Hide(Curtain);
    }

    /// <summary>Closes the curtain, takes the event away behind it, and shows the map again.</summary>
    /// <param name="leaving">just before the dialog goes</param>
    public static void Close([NamesDialog] string dialog, Action? leaving = null) =>
        CloseCurtain(_ => { }, CoveredSeconds, curtain =>
        {
            leaving?.Invoke();
            Managers.DialogManager.Remove(dialog);
            curtain.SetOffset(CurtainOffset, CurtainOffset);
            Managers.DialogManager.Hide(Curtain);
        });

    /// <summary>Lets an event that is left stand still.</summary>
    public static void StopAnimations(DialogController dialog) =>
        dialog.Tween.Kill("bounce", "intro", "delay", "fadein", "RewardAnimationSequence");

    // The wait belongs to nobody: whoever asked for it may be gone by then, and the curtain would stay for good.
    private static void CloseCurtain(Action<LoadingScreen_Ctrl> closing, float seconds, Action<LoadingScreen_Ctrl> covered) =>
        Managers.DialogManager.ShowAsync<LoadingScreen_Ctrl>(Curtain, "ForegroundDialog", loaded: curtain =>
        {
            Managers.DialogManager.MoveToFront(Curtain);
            closing(curtain!);
            KivTween.Wait(seconds, () => covered(curtain!), "Loading");
        });
}
