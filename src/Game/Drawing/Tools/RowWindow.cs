using Pelmora.Presentation.Carousels;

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

    /// <summary>Stands on the middle of the lower edge, and has two slots more than are in sight.</summary>
    public required InfiniteScroll Scroll { get; set; }

    /// <summary>What holds the slots.</summary>
    public required Node Row { get; set; }

    /// <summary>Shown while there is more than can be seen.</summary>
    public required Node Arrows { get; set; }

    /// <summary>An odd number, since a row rests with an item in its middle.</summary>
    public int ItemsInSight { get; set; } = 7;

    public void ShowNext() => Scroll.GlideBy(-ItemsInSight);
    public void ShowPrevious() => Scroll.GlideBy(ItemsInSight);

    protected override void LateUpdate()
    {
        Arrows.IsSwitchedOn = Scroll is { Initialized: true, ScrollingIsEnabled: true };
        if (!Scroll.Initialized)
            return;
        var count = Scroll.ScrollingIsEnabled ? ItemsInSight : Math.Max(Scroll.Width, ItemsInSight * FewestShare);
        var size = Node.UseBox().Size;
        var scale = size.X / (count * Scroll.HorzSpacing);
        Scroll.Node.LocalScale = new(scale);
        Scroll.Node.UseBox().Size = size / scale;

        for (var i = 0; i < Row.Children.Count; i++)
        {
            var slot = Row.Children[i];
            var fromMiddle = MathF.Abs(Row.UseBox().Place.X + slot.UseBox().Place.X) / Scroll.HorzSpacing;
            slot.LocalScale = new(Math.Clamp(1.5f * ((count - 1) / 2f - fromMiddle) + 1, Gone, 1));
        }
    }
}
