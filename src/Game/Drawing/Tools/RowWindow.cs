namespace Pelmora.Drawing.Tools;

/// <summary>
/// Shows a number of whole items of a row within its node, however far apart the row keeps them. Nothing is ever cut off: items
/// shrink away at both ends, and arrows there bring the next ones.
/// </summary>
public sealed class RowWindow : Component
{
    /// <summary>A node that has no size cannot tell whether it is touched.</summary>
    private const float Gone = 0.001f;

    /// <summary>A short row grows to fill the window, as far as this share of its places.</summary>
    private const float FewestShare = 0.8f;

    /// <summary>Below this size on the screen, the items of a crowded row are too slim for a small finger.</summary>
    private const float CrampedScale = 0.9f;

    private const float WaveEverySeconds = 3;
    private const float WaveItemsPerSecond = 11;
    private const float WaveItemsWide = 3;

    private float _seconds;
    private Vector2 _arrowsPlace;

    /// <summary>Stands on the middle of the lower edge, and has two slots more than are in sight.</summary>
    public required InfiniteScroll Scroll { get; set; }

    /// <summary>Shown while there is more than can be seen.</summary>
    public required Node Arrows { get; set; }

    /// <summary>An odd number, since a row rests with an item in its middle.</summary>
    public int ItemsInSight { get; set; } = 7;

    /// <summary>Where there is room for more items that are so wide, they are in sight too.</summary>
    public float ItemWidth { get; set; } = float.PositiveInfinity;

    /// <summary>In a wider row the items stand farther apart, and are no larger.</summary>
    public float UsualWidth { get; set; } = 2040;

    /// <summary>What the row gains in a narrow window, where its arrows make way and go to <see cref="CrampedArrows"/>.</summary>
    public float CrampedGain { get; set; }
    public Vector2 CrampedArrows { get; set; }

    /// <summary>By how much the items grow, one after the other, to ask for a choice.</summary>
    public float Wave { get; set; }

    private bool IsInSmallBox => Node.FindInParents<ColoringTools_Ctrl>()?.Box.LocalScale.X < CrampedScale;

    // The widest windows have room for more than there are slots.
    private int InSight =>
        Math.Max(ItemsInSight, Math.Min((int)(Node.UseBox().Size.X / ItemWidth - 1) / 2 * 2 + 1, Scroll.Width - 2));

    public void ShowNext() => Scroll.GlideBy(-InSight);
    public void ShowPrevious() => Scroll.GlideBy(InSight);

    protected override void OnCreated() => _arrowsPlace = Arrows.UseBox().Place;

    protected override void LateUpdate()
    {
        Arrows.IsSwitchedOn = Scroll is { Initialized: true, ScrollingIsEnabled: true };
        if (!Scroll.Initialized)
            return;
        var count = Scroll.ScrollingIsEnabled ? InSight : Math.Max(Scroll.Width, InSight * FewestShare);
        var size = Node.UseBox().Size;
        var isCramped = CrampedGain > 0 && count >= InSight && IsInSmallBox;
        size.X += isCramped ? CrampedGain : 0;
        Arrows.UseBox().Place = isCramped ? CrampedArrows : _arrowsPlace;
        var usual = Math.Min(size.X, UsualWidth + (isCramped ? CrampedGain : 0));
        var scale = new Vector2(size.X, usual) / (count * Scroll.HorzSpacing);
        Scroll.Node.LocalScale = new(scale, 1);
        Scroll.Node.UseBox().Size = size / scale;
        var itemScale = new Vector3(usual / size.X, 1, 1);
        var addedGap = new Vector2(Scroll.HorzSpacing * (size.X / usual - 1), 0);

        _seconds += Clock.DeltaSeconds;
        var crest = (_seconds % WaveEverySeconds - WaveEverySeconds * 0.7f) * WaveItemsPerSecond;
        foreach (var slot in Scroll.Slots)
        {
            var fromMiddle = Scroll.Offset(slot) / Scroll.HorzSpacing;
            var lift =
                Easing.Ease(EaseType.EaseInOutQuad, 0, Wave, Math.Max(0, 1 - MathF.Abs(fromMiddle - crest) * 2 / WaveItemsWide));
            slot.Node.LocalScale = itemScale * (ShareInSight(fromMiddle) * (1 + lift));
            // Nothing is divided from an item that is out of sight.
            slot.Module?.Divider?.LocalScale = new(ShareInSight(fromMiddle + 1));
            // Its line stands in the middle.
            slot.Module?.Divider?.UseBox().Size = addedGap;
        }

        float ShareInSight(float place) => Math.Clamp(1.5f * ((count - 1) / 2f - MathF.Abs(place)) + 1, Gone, 1);
    }
}
