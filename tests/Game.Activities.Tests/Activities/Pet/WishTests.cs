using Pelmora.Activities.Pet;
using Pelmora.Engine.Platform;

namespace Pelmora.Tests.Activities.Pet;

public sealed class WishTests
{
    [TestCase(PetActivityType.Feed, "PetFeed")]
    [TestCase(PetActivityType.Wash, "PetWash")]
    [TestCase(PetActivityType.Dress, "PetDressUp")]
    [TestCase(PetActivityType.Dance, "PetDance")]
    [TestCase(PetActivityType.Selfie, "PetSelfie")]
    public void AWishLeadsThereWithThatPetAndBackToTheWorld(PetActivityType wish, string location)
    {
        using var game = new HeadlessGame();
        game.Permissions.Known[AndroidPermissions.Camera] = PermissionAnswer.Granted;
        var world = game.StartInWorld(District.MainStreet, x: 32);
        game.Until(() => world.Characters.Count > 0);
        var pet = world.Characters[0];
        var petId = pet.Id;
        world.StartRequest(pet, wish);
        world.Requests.Single().Bubble.Node.Get<RequestBubble>().OnTouched();
        game.Until(() => Launch.IsShowing(location) && Launch.IsIdle);
        Assert.That(Managers.LocationManager.GetCurrentLocation<PetActivityLocation>()!.CurrentPetId, Is.EqualTo(petId));
        game.Press("Escape");
        game.Until(() => Launch.IsShowing("World") && Launch.IsIdle);
    }
}
