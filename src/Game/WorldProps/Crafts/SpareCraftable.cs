using Pelmora.Activities.Lab.Crafting;

namespace Pelmora.WorldProps.Crafts;

/// <summary>Keeps a place free for one more of a kind, until the child has built it.</summary>
public sealed class SpareCraftable : Component
{
    public required Craftable Craftable { get; set; }

    protected override void OnCreated() => Craftable.OnSetupComplete = () => Craftable.Node.IsSwitchedOn = Craftable.HasSaveData;
}
