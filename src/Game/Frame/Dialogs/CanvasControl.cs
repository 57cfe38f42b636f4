namespace Pelmora.Frame.Dialogs;

/// <summary>Makes the canvas on its node one that dialogs are shown on, under the node's name.</summary>
public sealed class CanvasControl : Component
{
    /// <summary>Stacks dialogs by their sorting order; otherwise the newest is on top.</summary>
    public bool UseDialogSortOrder { get; set; }

    /// <summary>The widest that a canvas gets between the bars of a very wide window, by its height.</summary>
    private const float WidestBetweenBars = 16 / 9f;

    private Node? _room;

    /// <summary>Keeps the dialogs between the bars of a very wide window.</summary>
    public bool StaysBetweenBars { get; set; }

    public Canvas MyCanvas => Node.Get<Canvas>();
    public Camera? MyCamera => MyCanvas.ShownBy;

    /// <summary>Holds the dialogs.</summary>
    internal Node Room => _room ??= new("Dialogs", Node);

    /// <summary>How wide each of the two bars is on a canvas of this size.</summary>
    internal static float BarWidth(Vector2 size) => Math.Max(0, (size.X - size.Y * WidestBetweenBars) / 2);

    protected override void Update()
    {
        var bar = StaysBetweenBars ? BarWidth(MyCanvas.Size) : 0;
        var box = Room.UseBox();
        if (box.AnchorMax != Vector2.One || box.ExtraSize.X != -2 * bar)
            box.Stretch(left: bar, right: bar);
    }

    /// <summary>Finds a newly placed dialog its place among the others.</summary>
    internal void Sort()
    {
        if (!UseDialogSortOrder)
            return;
        foreach (var dialog in Room.Children.Select(child => child.Find<DialogController>()).OfType<DialogController>()
            .OrderBy(dialog => dialog.SortingOrder).ToArray())
        {
            dialog.Node.SiblingIndex = Room.Children.Count;
        }
    }
}
