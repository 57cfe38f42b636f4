/*
 * Listens for dropped jewels, gives their colour to the pool whose bounds contain them, and
 * removes them.
 */
namespace Pelmora.WorldProps.Habitats.Cave;

/// <summary>Dissolves the jewels that come to rest in one of its pools.</summary>
public sealed class CavePools : Component
{
    public required EnvironmentMap Map { get; set; }
    public IReadOnlyList<CavePool> Pools { get; set; } = [];

    protected override void OnStart() => Listen(SignalType.CaveJewelDropped, OnJewelDropped);

    private void OnJewelDropped(ColorJewel jewel)
    {
        // Read once before the loop, since the filter runs between its rounds, when the jewel is
        // already removed.
        var place = jewel.Node.Position;
        foreach (var pool in Pools.Where(pool => pool.Collider.Bounds.Contains(place)))
        {
            Log.Message("Jewel is in pool");
            Map.RemoveEnvObject(jewel);
            pool.ChangeColor(jewel.MyColor);
            jewel.RemoveFromScene();
        }
    }
}
