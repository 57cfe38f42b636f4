namespace Pelmora.Presentation.Carousels;

/// <summary>One of the places of a row, and what stands in it now.</summary>
public sealed class ScrollSlot(Node node)
{
    public Node Node { get; } = node;
    public InfiniteScrollModule? Module { get; internal set; }
    internal Box Box { get; } = node.UseBox();

    /// <summary>Seen from the middle of what moves.</summary>
    internal float X
    {
        get => Box.Place.X;
        set => Box.Place = Box.Place with { X = value };
    }
}

/// <summary>Where a finger pulls an item out of its row.</summary>
public enum DirectionType
{
    None,
    Up,
    Down,
    Left,
    Right,
}
