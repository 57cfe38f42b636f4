
/*
 * Checks two ways into a pet activity through a headless game: a pet's wish touched in the world,
 * and a thing to wear won in PetWash. After a change of location both tests wait until the new one
 * shows and Launch is idle, because the change runs over several steps and input sent too early
 * would meet the old scene. What happened is read from the shared statics Managers and SaveUtil,
 * and both tests end in World by way of Escape.
 */
namespace Pelmora.Tests.Activities.Pet;

public sealed class WishTests
{
    [TestCase(PetActivityType.Feed, "PetFeed")]
    [TestCase(PetActivityType.Wash, "PetWash")]
    [TestCase(PetActivityType.Dress, "PetDressUp")]
    [TestCase(PetActivityType.Dance, "PetDance")]
    [TestCase(PetActivityType.Selfie, "PetSelfie")]
    [TestCase(PetActivityType.PetDash, "PetDash")]
    [TestCase(PetActivityType.SimonDance, "SimonDanceGame")]
    [TestCase(PetActivityType.RainbowRush, "RainbowRush")]
    public void AWishLeadsThereWithThatPetAndBackToTheWorld(PetActivityType wish, string location)
    {
        using var game = new HeadlessGame();
        var world = game.StartInWorld(District.MainStreet, x: 32);
        game.Until(() => world.Characters.Count > 0);
        var pet = world.Characters[0];
        var petId = pet.Id;
        world.StartRequest(pet, wish);
        world.Requests.Single().Bubble.Node.Get<RequestBubble>().OnTouched();
        game.Until(() => Launch.IsShowing(location) && Launch.IsIdle);
        var arrived = Managers.LocationManager.CurrentLocation!.LocationStateInfo.Get(DestinationKey.PetId);
        Assert.That(arrived, Is.EqualTo(petId));
        game.Press("Escape");
        game.Until(() => Launch.IsShowing("World") && Launch.IsIdle);
    }

    [Test]
    public void AThingToWearWonInTheTubIsTriedOnAtOnce()
    {
        using var game = new HeadlessGame(320, 200);
        game.Write("RewardSchedule.json",
            """{ "RewardTypes": [11], "WorldRewardTypes": [11], "RewardActions": [{ "Type": 11, "Location": "PetDressUp" }] }""");
        game.Start("PetsMap");
        game.Until(() => Launch.IsShowing("PetsMap") && Launch.IsIdle);
        FirstDay.Skip();
        FirstDay.Hatch(3);
        SaveUtil.Rewards.TotalRewards = 20;
        Managers.LocationManager.GoTo("PetWash");
        game.Until(() => Launch.IsShowing("PetWash") && Launch.IsIdle);

        Managers.RewardManager.AddCreativityDust(100);
        // The pattern also matches null, so the tapping goes on while there is no Try button at
        // all as well as while it is inactive. The count of 100 keeps a prize that never comes
        // from hanging the test.
        for (var taps = 0; taps < 100 && HeadlessGame.Find("Try") is not { IsActive: true }; taps++)
        {
            game.Tap(0.5f, 0.4f);
            game.Advance(0.5f);
        }

        game.Advance(0.5f);
        game.Tap("Try");
        game.Until(() => Launch.IsShowing("PetDressUp") && Launch.IsIdle);
        game.Tap(0.5f, 0.1f);
        game.Press("Escape");
        game.Until(() => Launch.IsShowing("World") && Launch.IsIdle);
        var prize = SaveUtil.Rewards.GetPlayerUnlocked().Single(item => item.RewardUnlocked).Key.ID;
        var dressed = Managers.PetBuilder.PetsList.Where(pet => pet.Accessories.Contains(prize));
        // The whole sequence is compared: exactly one pet may wear the prize, and it must not be a
        // companion. No wearer gives an empty list and two give two entries, so both fail.
        Assert.That(dressed.Select(pet => PetBuilder.IsCompanionPet(pet.Id)), Is.EqualTo([false]));
    }
}
