namespace Pelmora.Coloring.Library;

/// <summary>Asks what is to hang on a canvas in the world: a free drawing, or a page of a book.</summary>
public sealed class CanvasSelectionDialog : DialogController, ICanvasChoice
{
    /// <summary>A second hand that drums meets nothing that could not be seen yet.</summary>
    private const float SecondsToBeSeen = 0.3f;

    private double _openedAt;

    public required Image OverlayImage { get; set; }

    /// <summary>On the panel.</summary>
    public required PopIn PopIn { get; set; }
    public required Node FreeDrawButton { get; set; }

    /// <summary>The one that was tapped.</summary>
    public new WorldCanvas? Canvas { get; set; }

    public void OnSelect(bool freeDraw)
    {
        if (IsExiting || Clock.Seconds - _openedAt < SecondsToBeSeen
            || Canvas is not { CanvasId: var canvasId, DefaultPageId: var defaultPageId })
            return;
        Close();
        Managers.LocationManager.GoTo(freeDraw ? "FreeDrawBrowser" : "BookBrowser", success =>
        {
            switch (success ? Managers.LocationManager.CurrentLocation : null)
            {
                case FreeDrawLocation drawings:
                    (drawings.CanvasId, drawings.FromWorld) = (canvasId, true);
                    break;
                case BookBrowserLocation books:
                    books.DefaultPage = SaveUtil.WorldArt.GetArt(canvasId) is { Length: > 0 } shown ? shown : defaultPageId;
                    (books.CanvasId, books.FromWorld) = (canvasId, true);
                    break;
            }
        });
    }

    public void Close() => Managers.DialogManager.Remove(Name);

    protected override void OnInitialize()
    {
        _openedAt = Clock.Seconds;
        HideWayBack();
        this.CoverWorld(toggleAudio: false);
        Run(AnimateOverlayRoutine(animateIn: true, 0.15f));
        FreeDrawButton.IsSwitchedOn = true;
        // A reminder, or the end of the time to play, may lead away while the child has not chosen.
        Listen(SignalType.LocationLeaving, _ => Close());
    }

    protected override void OnExit() => Run(AnimateOut());

    private IEnumerator<Step> AnimateOverlayRoutine(bool animateIn, float overTime)
    {
        var (from, to) = animateIn ? (Color.Clear, Color.White) : (Color.White, Color.Clear);
        for (var elapsed = 0f; elapsed < overTime; elapsed += Clock.DeltaSeconds)
        {
            OverlayImage.Color = Color.Lerp(from, to, elapsed / overTime);
            yield return Step.NextFrame;
        }

        OverlayImage.Color = to;
    }

    private IEnumerator<Step> AnimateOut()
    {
        yield return Step.NextFrame;
        Run(AnimateOverlayRoutine(animateIn: false, 0.25f));
        var pop = PopIn.Pop(reverse: true);
        yield return Step.Until(() => !pop.Active);
        PopIn.Node.IsSwitchedOn = false;
        yield return Step.Seconds(0.1f);
        Exited();
    }
}
