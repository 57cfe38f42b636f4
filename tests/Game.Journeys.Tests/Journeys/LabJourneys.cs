/*
 * Plays the crafting and gardening activities from end to end in a running game. A test enters a
 * place with GoBySign or GoByMenu, does the child's work through Play, and returns with ComeHome,
 * whose result carries the Dust and the Things that were won. The entry has to come first, since
 * Play and Place act on what is open. Several tests then look into the scene as well, so that a
 * thing must be both recorded and visible.
 */
using System.Numerics;
using Pelmora.Activities.Lab.Crafting;
using Pelmora.Engine.Scenes;
using Pelmora.GardenAr.CameraView;
using Pelmora.GardenAr.Garden;

namespace Pelmora.Tests.Journeys;

/// <summary>Things that are made to stay.</summary>
public sealed class LabJourneys : Journey
{
    [Test]
    public void ACastIsMadeAndStandsInTheGallery()
    {
        GoBySign(PetActivityType.MoldMaker);
        Play.CastWax();
        Play.Advance(4.2f);
        Play.Tap(0.5f, 0.5f);
        Play.Reach("MoldGallery");
        Play.ComeHome();
        GoByMenu(PetActivityType.MoldGallery);
        // Casts that exist but lie out of view are not counted, so exactly one has to be in sight.
        Assert.That(HeadlessGame.Find("Molds")!.FindAll<MoldMakerMoldCast>()
            .Count(cast => Fingers.IsOnScreen(cast.Shape.Node)), Is.EqualTo(1));
        Assert.That(ComeHome().Things.Single(), Does.StartWith("cast "));
    }

    [Test]
    public void WhatIsBuiltIsToBeSeenInTheWorld()
    {
        GoByMenu(PetActivityType.Crafting);
        Play.Craft();
        var won = ComeHome();
        Assert.That(won.Dust, Is.Positive);
        // The toy is found by the id in the winnings, and Single throws if no toy or more than one
        // matches.
        var toy = SceneTree.Current.FindAll<Craftable>().Single(toy => won.Things.Contains($"craft {toy.Id}"));
        Assert.That((toy.HasSaveData, Fingers.IsOnScreen(toy.Node)), Is.EqualTo((true, true)));
    }

    [Test]
    public void AFlowerGrowsInItsBedInTheWorld()
    {
        GoBySign(PetActivityType.Gardening, "GardenPlot2");
        Play.Sow();
        // After the first point, twelve more alternate between X 0.45 for even i and 0.43 for odd
        // i, so the finger goes to and fro over one spot.
        Play.Drag(5, [new(0.24f, 0.7f), .. Enumerable.Range(0, 12).Select(i => new Vector2(i % 2 == 0 ? 0.45f : 0.43f, 0.66f))]);
        Play.Advance(1);
        Assert.That(ComeHome().Things, Does.Contain($"plant GardenPlot2 {GardeningSeedType.Coral}"));
        var bed = SceneTree.Current.FindAll<WorldGardeningPlot>().Single(bed => bed.Id == "GardenPlot2");
        // Without a plant the first value is null, which fails the comparison instead of throwing.
        Assert.That((bed.TargetTransform.FindInChildren<GardeningPlant>()?.IsAdult, Fingers.IsOnScreen(bed.Node)),
            Is.EqualTo((true, true)));
    }

    [Test]
    public void APlantWaitsInTheGreenhouse()
    {
        GoByMenu(PetActivityType.Gardening);
        Play.Plant();
        // Planting leads back to the world without ComeHome, so the second visit has to wait until
        // the world is idle.
        Play.Until(() => Launch.IsShowing("World") && Launch.IsIdle);
        Play.Advance(1);
        GoByMenu(PetActivityType.Gardening);
        var plant = Place<GardeningLocation>().PlantSelection.Pots.Single(pot => pot
            is { HasPlant: true, PlantData.IsUserCreated: true }).PlantData!;
        Assert.That(ComeHome().Things, Does.Contain($"plant {plant.Id} {plant.PlantType}"));
    }

    [Test]
    public void APlantStandsInTheChildsOwnRoom()
    {
        GoBySign(PetActivityType.GardeningAR);
        Play.Tap("OpenTray");
        Play.Advance(1.5f);
        Play.Tap(HeadlessGame.Find("Tray")!.Get<ARGardeningTray>().Plants[0].Node);
        Play.Advance(14);
        Assert.That(HeadlessGame.Find("Plants")!.Get<ARGardeningController>().Plants, Has.Count.EqualTo(1));
        Assert.That(ComeHome().Dust, Is.Positive);
    }
}
