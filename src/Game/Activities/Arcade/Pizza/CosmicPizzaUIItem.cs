namespace Pelmora.Activities.Arcade.Pizza;

/// <summary>Tells what lies in a tray.</summary>
public sealed class CosmicPizzaUIItem
{
    public string Id { get; set; } = "";
    public string Group { get; set; } = "";
}
