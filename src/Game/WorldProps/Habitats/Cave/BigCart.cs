/*
 * Keeps one slot for each attach point and fills the empty ones with new jewels. OnStart makes the
 * slots, so FillCart does nothing before it. A slot becomes free when its jewel reports by signal
 * that it is picked up, or when the jewel no longer exists.
 */
namespace Pelmora.WorldProps.Habitats.Cave;

/// <summary>The mine cart that brings a row of jewels.</summary>
public sealed class BigCart : Component
{
    private List<GemContainer> _gemContainers = [];

    /// <summary>One for each jewel.</summary>
    public required IReadOnlyList<Node> AttachPoints { get; set; }
    public required EnvironmentMap Map { get; set; }
    public required Template GemPrefab { get; set; }

    public IReadOnlyList<GemContainer> GemContainers => _gemContainers;

    /// <summary>Jewels that are still there stay.</summary>
    public void FillCart()
    {
        foreach (var slot in _gemContainers.Where(slot => !slot.Full))
        {
            if (Map.SpawnObject("cart", GemPrefab, slot.AttachPoint.Position, slot.AttachPoint) is not ColorJewel jewel)
                return;
            jewel.Initialize();
            slot.Gem = jewel;
        }
    }

    protected override void OnStart()
    {
        _gemContainers = [.. AttachPoints.Select(point => new GemContainer(point))];
        Listen(SignalType.CaveJewelPickedUp, OnJewelPickedUp);
    }

    private void OnJewelPickedUp(ColorJewel jewel)
    {
        // Jewels from elsewhere send the same signal and are found in no slot.
        if (_gemContainers.Find(slot => slot.Gem == jewel) is not { } slot)
            return;

        // Spawned under its attach point, it would otherwise go on moving with the cart.
        jewel.Container.SetParent(Map.InstantiatedObjects);
        slot.Gem = null;
    }
}

/// <summary>The place of one jewel in the big cart.</summary>
public sealed class GemContainer(Node attachPoint)
{
    public Node AttachPoint => attachPoint;
    public ColorJewel? Gem { get; set; }
    public bool Full => Gem.Exists();
}
