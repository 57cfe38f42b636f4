namespace Pelmora.Presentation.Carousels;

/// <summary>Shows something only while a long page is scrolled to a part of it.</summary>
public sealed class ScrollMarker
{
    public required Node MarkerObject { get; set; }

    /// <summary>Where the part begins, and where it ends. While one of these is switched off, its stand-in counts.</summary>
    public Node? Top { get; set; }
    public Node? FallbackTop { get; set; }
    public Node? Bottom { get; set; }
    public Node? FallbackBottom { get; set; }

    /// <param name="position">How far up the page is scrolled: 0 at its upper end, less below.</param>
    public void SetActive(float position) =>
        MarkerObject.IsSwitchedOn = Passes(Bottom, FallbackBottom, y => y < position)
            && Passes(Top, FallbackTop, y => position <= y);

    private static bool Passes(Node? edge, Node? fallback, Predicate<float> test)
    {
        if (!edge.Exists())
            return true;
        var standing = edge.IsActive ? edge : fallback;
        return standing is { IsActive: true, IsDestroyed: false } && test(standing.UseBox().Place.Y);
    }
}
