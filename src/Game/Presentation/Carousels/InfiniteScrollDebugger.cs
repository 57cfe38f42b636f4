namespace Pelmora.Presentation.Carousels;

/// <summary>Marks where the slots of a row are, where they change ends, and where they will come in.</summary>
public sealed class InfiniteScrollDebugger : Component
{
    public required Node LeftEdge { get; set; }
    public required Node RightEdge { get; set; }
    public required Node LeftBounds { get; set; }
    public required Node RightBounds { get; set; }
    public required Node LeftTarget { get; set; }
    public required Node RightTarget { get; set; }
    public required Node Center { get; set; }

    /// <param name="halfRow">From the middle to where slots change ends.</param>
    /// <param name="left">The leftmost slot, seen from the middle of what moves; so is the rightmost.</param>
    public void UpdatePositions(float halfRow, Vector2 container, Vector2 left, Vector2 right, float spacing)
    {
        const float Height = 75;
        Put(LeftBounds, new(-halfRow, 115));
        Put(RightBounds, new(halfRow, 115));
        Put(Center, container + new Vector2(0, Height));
        Put(LeftEdge, new(container.X + left.X, Height));
        Put(RightEdge, new(container.X + right.X, Height));
        Put(LeftTarget, new(container.X + left.X - spacing, left.Y));
        Put(RightTarget, new(container.X + right.X + spacing, right.Y));
    }

    private static void Put(Node marker, Vector2 place) => marker.UseBox().Place = place;
}
