namespace Pelmora.Presentation.Carousels;

/// <summary>Keeps a divider at its height while its row moves up or down.</summary>
public sealed class InfiniteScrollDivider : Component
{
    public Node? Rect { get; set; }
    public Node? Container { get; set; }

    protected override void Update()
    {
        if (Rect.Exists() && Container.Exists())
            Rect.UseBox().Place = Rect.UseBox().Place with { Y = -Container.UseBox().Place.Y };
    }
}
