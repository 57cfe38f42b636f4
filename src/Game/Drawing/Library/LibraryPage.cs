/*
 * Supplies what library pages share in the scrolling row: a spinner that is on from
 * initialization, marks that follow focus, and a press that sounds and squashes the container.
 */
namespace Pelmora.Drawing.Library;

/// <summary>The base of the pages in the row of a library.</summary>
public abstract class LibraryPage : InfiniteScrollModule
{
    private static readonly Vector2 DividerPlace = new(480, 0);

    private KivTween.Set? _squash;

    public required Image PageThumb { get; set; }
    public required Node LoadSpinner { get; set; }
    public required Node NewBadge { get; set; }
    public required Node PageContainer { get; set; }

    /// <summary>Show while the page is in the middle.</summary>
    public IReadOnlyList<Node> FocusMarks { get; set; } = [];

    public override void SetDivider(bool active, bool top)
    {
        base.SetDivider(active, top);
        // Without an active divider, both boxes keep the places they have.
        if (!active || Divider == null)
            return;
        PageContainer.Box?.Place = default;
        Divider.Box?.Place = DividerPlace;
    }

    public override void Touch()
    {
        Managers.SoundManager.PlaySound("General_Button_Press");
        // A quick second touch would otherwise leave two sets scaling the same container; the
        // targets are absolute, so a squash cut short still ends at 1.
        _squash?.Kill();
        _squash = Tween.CreateSet("squash");
        var track = _squash.AddTrack(0);
        track.AddScaleTo(PageContainer, 0.94f, 0.08f, EaseType.EaseOutQuad);
        track.AddScaleTo(PageContainer, 1, 0.25f, EaseType.EaseOutBack);
        _squash.Play();
    }

    public override void Focus() => MarkFocused(true);
    public override void Unfocus() => MarkFocused(false);
    public override void MarkSelected() { }

    protected override void Initialize() => LoadSpinner.IsSwitchedOn = true;

    /// <summary>
    /// The list is read on each call, so marks assigned while the page is focused stay as they are
    /// until focus next changes.
    /// </summary>
    private void MarkFocused(bool isFocused)
    {
        foreach (var mark in FocusMarks)
            mark.IsSwitchedOn = isFocused;
    }
}
