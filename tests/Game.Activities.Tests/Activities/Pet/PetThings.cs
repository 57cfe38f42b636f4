/*
 * Fetches inventory items without visiting a location: it adds the managers, runs the load to its
 * end and fails on an empty list, so that a loop over the result cannot pass unchecked.
 */
namespace Pelmora.Tests.Activities.Pet;

/// <summary>What pets are given, fetched the way their activities fetch it.</summary>
internal static class PetThings
{
    public static T[] Load<T>(HeadlessGame game, InvType kind) where T : BaseInventoryData
    {
        game.Add<AssetBundleHelperManager>();
        game.Add<DataHub>();
        var inventory = game.Add<Inventory>();
        var loading = inventory.Run(inventory.LoadType(kind));
        game.Until(() => !loading.Running);
        var things = inventory.GetItemList<T>(kind);
        Assert.That(things, Is.Not.Empty, kind.ToString());
        return things;
    }
}
