namespace Pelmora.World.Characters;

/// <summary>Knows whether any camera sees the figure at its node.</summary>
public sealed class CharacterVisibility : Component
{
    public bool IsVisible { get; set; }

    protected override void OnCreated() => Find<Drawable>()?.VisibilityChanged += isVisible => IsVisible = isVisible;
}
