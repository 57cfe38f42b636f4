namespace Pelmora.Presentation.Carousels;

/// <summary>Fills a carousel anew when the window has another shape.</summary>
public sealed class RowFit(InfiniteScroll scroll, RowFinger finger)
{
    private const float WindowRestsSeconds = 0.2f;

    private FrameTask? _fitting;

    /// <summary>None unless the window has had another shape since the row was filled.</summary>
    private Func<IEnumerator<Step>>? _fitAnew;

    /// <summary>What is in the middle while the row is filled anew; else none.</summary>
    public BaseInventoryData? MiddleBefore { get; private set; }

    /// <summary>
    /// For a row whose spacing or number of slots depends on the window: fills it by this now, and again whenever the window has
    /// another shape, with the same item in the middle.
    /// </summary>
    public void FillToFit(Action fill)
    {
        var (slots, scale) = (scroll.Width, scroll.Row.LocalScale);
        fill();
        scroll.Listen(App.Current.Get<Screen>().Resized, () =>
        {
            _fitAnew = FitAnew;
            FitWhileShown();
        });

        IEnumerator<Step> FitAnew()
        {
            // A window that is being drawn larger changes in every frame.
            yield return Step.Seconds(WindowRestsSeconds);
            yield return Step.Until(() => !finger.IsDown && scroll.IsScrollingWanted);
            MiddleBefore = scroll.ScrollingIsEnabled ? FindMiddle() : null;
            (scroll.Width, scroll.Row.LocalScale) = (slots, scale);
            fill();
            (MiddleBefore, _fitAnew) = (null, null);
        }
    }

    /// <summary>A divider that just runs through the middle is nothing to rest on.</summary>
    private BaseInventoryData? FindMiddle() => scroll.Slots
        .Where(slot => slot.Module is { } module && !InfiniteScroll.IsDivider(module.Id))
        .MinBy(slot => MathF.Abs(scroll.Offset(slot)))?.Module?.BaseData;

    /// <summary>A row that is switched off waits until it is shown again.</summary>
    public void FitWhileShown()
    {
        _fitting?.Stop();
        if (_fitAnew != null && scroll.Node.IsActive)
            _fitting = scroll.Run(_fitAnew());
    }
}
