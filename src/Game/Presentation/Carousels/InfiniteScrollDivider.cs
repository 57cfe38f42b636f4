namespace Pelmora.Presentation.Carousels;

/// <summary>Keeps a divider at its height while its row moves up or down.</summary>
public sealed class InfiniteScrollDivider : Component
{
    public required Node Rect { get; set; }
    public required Node Container { get; set; }

    protected override void Update() => Rect.UseBox().Place = Rect.UseBox().Place with { Y = -Container.UseBox().Place.Y };
}
