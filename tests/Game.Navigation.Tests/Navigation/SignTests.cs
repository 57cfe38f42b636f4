using System.Numerics;
using Pelmora.Engine.Content;

namespace Pelmora.Tests.Navigation;

public sealed class SignTests : InTheStreet
{
    private static ActivitySelector Sign(string name) => HeadlessGame.Find($"{name}Sign")!.Get<ActivitySelector>();

    [Test]
    public void EveryActivityHasASignAndAButtonWithPictureAndVoice()
    {
        var map = Managers.ActivityLauncher.ActivityMap;
        var buttons = ((QuickNav)World.QuickNav!).TabData.SelectMany(tab => tab.Stations).ToList();
        foreach (var activity in Enum.GetValues<PetActivityType>().Except([PetActivityType.None, PetActivityType.Teleport]))
        {
            var location = ActivitySelector.GetLocationFromActivity(activity);
            Assert.That(Assets.Current.Has<SceneContent>(location), $"{activity} leads to {location}");
            var button = buttons.Find(button => button.ActivityType == activity);
            Assert.That(button, Is.Not.Null, $"{activity} has no button in WorldQuickNavDialog.xml");
            var signs = World.ActivityLocations.GetLocationsFromType(activity);
            // The way to the neighbourhood is the elevator.
            var isNamedAlike = Is.Not.Empty.And.All.EqualTo($"{map.GetActivityType(activity)}");
            Assert.That(
                signs.Select(sign => sign.Id), activity == PetActivityType.World ? Is.Empty : isNamedAlike,
                $"the signs of {activity}");
            foreach (var data in signs.Select(sign => sign.SubId).Append(button!.ActivityDestinationData))
            {
                Managers.SoundManager.StopAllSounds();
                var heard = Play.Sounds.Count();
                ActivitySelector.PlayActivitySound(activity, data);
                Play.Step(2);
                // Who goes on a trip is asked for a pet at once.
                var isNamed = Play.Sounds.Skip(heard)
                    .Any(sound => sound.StartsWith("ActivitySound_") || sound.StartsWith("Elevator_"));
                Assert.That(isNamed, Is.EqualTo(activity != PetActivityType.Travel), $"the spoken name of {activity} {data}");
            }

            var hasPicture = Sign("Hatchery").SpriteLibrary.Entries.Any(entry => entry.Sprite == button.ButtonIcon);
            Assert.That(hasPicture, $"{activity} has no picture in ActivitySigns.xml, or another one than its button");
        }
    }

    [Test]
    public void TwoSignsAtOnceLaunchOneAndTheChildComesBackToIt()
    {
        Managers.LocationManager.SetDestinationData(DestinationKey.SelectorData, "Rocket");
        Play.Tap("ColoringBooksSign/Head");
        Sign("Hatchery").OnSelect();
        Play.Advance(1.2f);
        Assert.That(Launches, Is.Empty);
        Play.Advance(0.6f);
        Sign("TracingBrowser").OnSelect();
        ArriveAt("BookBrowser");
        Assert.That(Launches, Is.EqualTo(["BookBrowser activity_icon"]));
        Assert.That(Play.Sounds.Where(sound => sound.StartsWith("ActivitySound")), Is.EqualTo(["ActivitySound_ColoringPages"]));
        Assert.That(Received(DestinationKey.SelectorData), Is.Empty);

        WorldEnvironment.CameraLocation = new(0, 485, -15);
        Managers.LocationManager.GoTo("World");
        ArriveAt("World");
        Assert.That(Vector3.Distance(World.CameraPosition, Sign("ColoringBooks").Node.Position with { Y = 5, Z = -15 }),
            Is.LessThan(0.5f));
        AssertTheWorldIsFree();
    }

    [Test]
    public void APetSignAsksForThePetAtOnce()
    {
        StandIn("PetFeed");
        Sign("PetFeed").OnSelect();
        Sign("ColoringBooks").OnSelect();
        Play.Advance(1);
        Picker!.Close();
        AssertTheWorldIsFree();
        Assert.That(Launches, Is.Empty);

        Sign("PetFeed").OnSelect();
        var pet = ChoosePet();
        ArriveAt("PetFeed");
        Assert.That((Received(DestinationKey.PetId), Habitat_Environment.S_TargetPetId), Is.EqualTo((pet, pet)));
    }

    [TestCase(false, TestName = "The boat asks who sails, whoever was picked last")]
    [TestCase(true, TestName = "The boat in the menu asks who sails")]
    public void Boat(bool fromMenu)
    {
        Managers.LocationManager.SetDestinationData(DestinationKey.PetId, Managers.PetBuilder.GetUserPetIds()[0]);
        if (fromMenu)
            Play.TapMenu(PetActivityType.Travel, "");
        else
            Sign("Travel").OnSelect();
        Play.Until(() => Picker != null, seconds: 5);
    }

    [Test]
    public void TheRainbowSlideInSpaceLeadsAmongTheStars()
    {
        Play.LookAt(new(-61, 485, District.ViewDepth));
        Play.Tap("RainbowRushSign/Head");
        ChoosePet();
        ArriveAt("RainbowRush");
        Assert.That((HeadlessGame.Find("Space")?.IsActive, HeadlessGame.Find("Sky")?.IsActive), Is.EqualTo((true, false)));
    }

    [Test]
    public void WithoutAnEggOnlyDressingUpLeadsToTheHatchery()
    {
        LoseEggsAndOwnPets();
        foreach (var pause in (float[])[2, 3, 0])
        {
            Sign("Hatchery").OnSelect();
            Play.Advance(pause);
        }

        AssertTheWorldIsFree();
        Assert.That(Play.Sounds.Count(sound => sound == "ActivitySound_OutOfEggs"), Is.EqualTo(2));
        Sign("PetDressUp").OnSelect();
        ArriveAt("Hatchery");
        Assert.That(SaveUtil.Rewards.Eggs, Is.EqualTo(1));
    }

    [Test]
    public void WhatTheGameLacksIsExcusedOnTheSpot()
    {
        var told = true;
        Managers.ActivityLauncher.LaunchActivity(
            new("Attic") { Source = "Event", LocationChangeCallback = success => told = success });
        Assert.That((Message!.Title.Content, told, Launches.Count), Is.EqualTo(("SORRY!", false, 0)));
        Play.Press("Escape");
        AssertTheWorldIsFree();
        Assert.That((Message, Managers.LocationManager.CurrentLocationName), Is.EqualTo((default(GenericMessage_Ctrl), "World")));
    }

    [TestCase("Crafting", null, 80, -40, "JungleFace")]
    [TestCase("Crafting", "Kite", 80, -40, "Kite")]
    [TestCase("Crafting", "", 80, -40, null)]
    public void AStationIsFoundInADistrictThatIsNotLoaded(string id, string? subId, float x, float y, string? found) =>
        Assert.That(World.ActivityLocations.GetActivity(id, subId, new(x, y, 0))?.SubId, Is.EqualTo(found));
}
