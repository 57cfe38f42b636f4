/*
 * Passes Setup and Reset on to the balls in Doughs; Setup also hides the tray's node, which stays
 * dark until the dough station switches it on.
 */
namespace Pelmora.Activities.Arcade.Pizza;

/// <summary>The tray of dough balls.</summary>
public sealed class CosmicPizzaDoughs : Component
{
    public enum Type
    {
        Tan,
        Yellow,
        Blue,
        Red,
        CandyCane,
    }

    public required Node Tray { get; set; }
    public IReadOnlyList<CosmicPizzaDough> Doughs { get; set; } = [];

    public void Setup()
    {
        Node.IsSwitchedOn = false;
        foreach (var dough in Doughs)
            dough.Setup();
    }

    public void Reset()
    {
        foreach (var dough in Doughs)
            dough.Reset();
    }
}
