/*
 * Counts taps and throws a jewel from the tapped place at every third one, by default. Activate
 * lets Chip show a puff that destroys itself, then calls ThrowJewel when the count is full.
 */
namespace Pelmora.WorldProps.Habitats.Cave;

/// <summary>Crystals that chip at each tap, and throw out a jewel now and then.</summary>
public sealed class CrayonCrystals : Touchable
{
    private const string Spawner = "JewelSpawner";

    private int _hitCount;

    public required Template HitPuff { get; set; }
    public required Template JewelPrefab { get; set; }

    /// <summary>The taps for one jewel.</summary>
    public int SpawnCrystalThreshsold { get; set; } = 3;

    /// <summary>When more lie about, the oldest vanishes.</summary>
    public int JewelMax { get; set; } = 20;

    public override void Activate(Vector2 position, Vector3 hitPoint, ActivateType type)
    {
        Chip(hitPoint);
        Log.Message("Crack");
        if (++_hitCount < SpawnCrystalThreshsold)
            return;

        // Cleared before the throw, so a failed spawn also costs a full new count.
        _hitCount = 0;
        ThrowJewel(hitPoint);
    }

    private void Chip(Vector3 place)
    {
        var puff = HitPuff.Spawn(Node, Node.ToLocal(place + Vector3.UnitY * 0.2f));
        Managers.SoundManager.PlaySound("Cave_CrystalChip");
        puff.Get<SkeletonUtil>().PlayAnimation("hit", loop: false, puff.Destroy);
    }

    private void ThrowJewel(Vector3 place)
    {
        if (Map is not EnvironmentMap map || map.SpawnObject(Spawner, JewelPrefab, place, Node) is not ColorJewel jewel)
            return;

        this.PlayHere("Cave_ChipSpawn");
        // Set before the forced drop, so that the jewel flies off with it: upwards, towards
        // smaller z, and more often to smaller x.
        jewel.DragVelocity = new(Chance.Range(-1, 0.5f), Chance.Range(0.6f, 1.2f), Chance.Range(-1, -0.4f));
        map.ForceDropObject(jewel);
        jewel.Initialize();
        // Jewels of the mine cart have another spawner name and do not count.
        if (map.GetSpawnCount(Spawner) > JewelMax)
            map.RemoveOldestSpawnObject(Spawner, destroy: true);
    }
}
