namespace Pelmora.Navigation.QuickMenu;

/// <summary>Marks where in a scene the prizes of a section go.</summary>
public sealed class QuickNavTarget : Component
{
    public GameSection Section { get; set; }
    public Node? NewBadge { get; set; }
    public Node? RewardTarget { get; set; }
}
