/*
 * Puts each thing of the wardrobe on one default pet and checks that it yields pieces to wear and
 * has both its icon and the icon's shadow. The inventory of pet parts must have loaded before the
 * body is built and dressed.
 */
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;

namespace Pelmora.Tests.Pets;

public sealed class WardrobeTests
{
    [Test]
    public void EverythingInTheWardrobeCanBeSeenAndWorn()
    {
        using var game = new HeadlessGame();
        game.Add<AssetBundleHelperManager>();
        var wardrobe = game.Add<DataHub>().GetData<AccessoriesData>()!.Accessories;
        var pets = game.Add<PetBuilder>();
        var inventory = game.Add<Inventory>();
        var loading = inventory.Run(inventory.LoadType(InvType.PetPart));
        game.Until(() => !loading.Running);
        var body = pets.InstantiatePet(PetBuilder.GenerateDefaultPet(), null)!.Get<PetBase>();
        pets.PreLoadAccessories(null);

        foreach (var thing in wardrobe)
        {
            // Whatever the body wears of this type goes first, while other types stay on. That
            // leaves one thing per type for the count at the end.
            PetBuilder.RemoveAccessoriesForNewType(body, thing.Type);
            var pieces = 0;
            pets.ApplyAccessory(body, thing.AccessoryId, worn => pieces = worn.Count);
            game.Step();
            Assert.That(pieces, Is.Positive, thing.Id);
            Assert.That(Assets.Current.Has<Picture>(thing.Icon)
                && Assets.Current.Has<Picture>(thing.Icon + "_Shadow"), thing.Icon);
        }

        var all = new List<string>();
        body.GetAccessoryIds(all);
        Assert.That(all, Has.Count.InRange(3, 7), "one thing of each kind at most");
    }
}
