namespace Pelmora.WorldProps.Habitats.Toys;

/// <summary>A decoration that has another colour at every visit.</summary>
public sealed class HabitatTintable : Component
{
    public required Drawable Sprite { get; set; }
    public IReadOnlyList<Color> Tints { get; set; } = [];

    protected override void OnStart() => Sprite.TintByChance(Tints);
}
