/*
 * Plays the lake, the dye tank and the fishing rod of the main street scene without a screen, by
 * taps, drops and simulated time, then reads back materials, pet states, sounds and the rod's
 * step. Each test that needs the scene opens its own Playtime and disposes of it on leaving, so no
 * test depends on another's run. The usual path is to turn the view to the toy, act on it and let
 * time pass before checking. The fishing tests also pin the rod's random ranges or the time of the
 * last reward, to bring about the case they want.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Running;
using Pelmora.Engine.Values;
using Pelmora.WorldProps.Dyes;
using Pelmora.WorldProps.Fishing;

namespace Pelmora.Tests.WorldProps;

public sealed class LakeToyTests
{
    [Test]
    public void TwoDyesMixInTheLakeAndAreThereAtTheNextVisit()
    {
        using var play = new Playtime(District.MainStreet.Scene);
        // Looked up anew at each call, so that the second visit reads the lake found after the
        // unloading and not a reference kept from before it.
        LakeColorBlend Lake() => play.All<LakeColorBlend>().Single();
        play.LookAt(play.Named("RightFall"));

        play.Game.Tap("LeftFall/Buttons/Red");
        play.Game.Advance(2.3f);
        // The expected value is the midpoint of 0.63 and 0.8, which is 0.715.
        Assert.That(Lake().WaterFront.Materials[0].GetFloat("_Opacity"), Is.EqualTo((0.63f + 0.8f) / 2).Within(0.001),
            "one dye makes it half as rich");

        play.Game.Tap("RightFall/Buttons/Blue");
        play.Game.Advance(0.4f);
        play.Game.Tap("RightFall/Buttons/Yellow");
        // The first pass checks the mix after the taps, the second after the district was
        // unloaded. Both expect the same colours, so the mix has to outlast the scene.
        for (var visit = 0; visit < 2; visit++)
        {
            if (visit > 0)
                play.UnloadDistrict();
            play.Game.Advance(2.3f);
            var lake = Lake();
            Assert.That(
                new[] { Shown(lake.WaterRear, "_BaseColorA"), Shown(lake.WaterFront, "_BaseColorABlend"),
                    Shown(lake.WaterRear, "_BaseColorABlend") },
                Is.EqualTo(new[] { 7, 6, 11 }.Select(mix => lake.WaterColorA[mix].ToHex())));
        }
    }

    [Test]
    public void APetFloatsInTheLakeAndTheNextOneWadesOut()
    {
        using var play = new Playtime(District.MainStreet.Scene);
        Character[] pets = [play.NewPet(), play.NewPet()];
        foreach (var pet in pets)
        {
            // Both pets fall on the same spot, and the 1.5 seconds between them let the first take
            // its place before the second arrives.
            play.Drop(pet.DragEnvObject!, new(-55.5f, 2, 8));
            play.Game.Advance(1.5f);
        }

        Assert.That(pets.Select(pet => pet.CurrentlyConstrained), Is.EqualTo([true, false]));
        // With its own behaviour off, the pet has no other aim than the destination set here. It
        // must get from about Z 8 to below 3.
        pets[1].SetBehaviorEnabled(false);
        pets[1].SetNavigationEnabled(true);
        pets[1].SetDestination(new(-55.5f, 0, 1));
        play.Game.Until(() => pets[1].Node.Position.Z < 3, 10);
    }

    [TestCase(-43)]
    [TestCase(-45)]
    [TestCase(-50)]
    public void APetThatIsLetGoOfOverTheLakeComesDownThere(float x)
    {
        using var play = new Playtime(District.MainStreet.Scene);
        var pet = play.NewPet();
        play.Drop(pet.DragEnvObject!, new(x, 3, 15));
        play.Game.Advance(1);
        // For x = -43 the pet may come down between -45.5 and -40.5.
        Assert.That(pet.Node.Position.X, Is.EqualTo(x).Within(2.5f));
    }

    [Test]
    public void APetThatIsPutOnTheJettyStandsThere()
    {
        using var play = new Playtime(District.MainStreet.Scene);
        play.LookAt(play.Named("Jetty"));
        var pet = play.NewPet(new(-52, 0, 2));
        play.Carry(pet.Node.Position + Vector3.UnitY * 0.7f, new(-48.6f, 0.3f, 7));
        play.Game.Advance(3);
        // Being held and making the splash sound are two separate signs of having landed in the
        // lake, and neither may show.
        Assert.That((pet.CurrentlyConstrained, play.Game.Sounds.Any(sound => sound.StartsWith("Item_Dropped_Water"))),
            Is.EqualTo((false, false)));
    }

    [TestCase("Clear", -47)]
    [TestCase("Blue", -40)]
    public void TheBoatCoversNoButtonOfTheTank(string dye, float view)
    {
        using var play = new Playtime(District.MainStreet.Scene);
        play.Game.LookAt(new(view, 5, District.ViewDepth));
        play.Game.Advance(0.5f);
        var button = Camera.Main!.WorldToViewport(play.Named($"ColorTank/Buttons/{dye}").Position);
        // The tap goes by place in the view and not by node, so whatever lies in front of the
        // button would receive it.
        play.Game.Tap(button.X, button.Y - 0.02f);
        play.Game.Advance(2);
        Assert.That(Managers.DialogManager.GetDialog("PetSelectionDialog"), Is.Null);
    }

    [Test]
    public void TheTankEndsInTheLastDyeAndItsBallInTheMixOfBothSides()
    {
        using var play = new Playtime(District.MainStreet.Scene);
        var (tank, ball) = (play.All<MainStreetTankLiquid>().Single(), play.All<ColorCombiner>().Single());
        play.Game.LookAt(new(-52, 5, District.ViewDepth));

        // Only the last two dyes may count: Red alone for the tank, Green and Red in equal parts
        // for the ball. Blue and White must leave no trace.
        foreach (var dye in (string[])["Blue", "White", "Green", "Red"])
        {
            play.Game.Tap($"ColorTank/Buttons/{dye}");
            play.Game.Advance(0.1f);
        }

        play.Game.Advance(3);
        var (red, green) = (tank.MainColor.Red, tank.MainColor.Green);
        Assert.That((Shown(tank.TankWaterRenderer, "_ColorMain"), Shown(ball.Renderer, "_Color")),
            Is.EqualTo((red.ToHex(), Color.Lerp(red, green, 0.5f).ToHex())));
    }

    [Test]
    public void WhoWadesHasItsFeetInTheWater()
    {
        using var play = new Playtime(District.MainStreet.Scene);
        play.Game.LookAt(new(-56, 5, District.ViewDepth));
        var pet = play.NewPet(new(-56, 0, 7.4f)).Node;
        // The pet's own nodes are left out of the search, or its body could count as covering its
        // feet.
        bool IsSeen(float height) => !Renderer.Current.IsCovered(
            play.Map.EnvCam.Node.Position, pet.Position + Vector3.UnitY * height, node => !node.IsBelow(pet));
        Assert.That((IsSeen(0.1f), IsSeen(1.5f)), Is.EqualTo((false, true)));
    }

    [Test]
    public void EveryEntryOfTheCatchTableComesBeforeAnyComesAgain()
    {
        var (table, chance) = (new CatchTable(4, [0.25f, 0.3f]), new Chance(1));

        // Eight draws from six entries give each of 0 to 5 once, and the two left over are 4 and 5
        // again. The order of the draws is not checked.
        Assert.That(Enumerable.Range(0, 8).Select(_ => table.Draw(chance, attempts: 1000)),
            Is.EquivalentTo(new[] { 0, 1, 2, 3, 4, 4, 5, 5 }));
    }

    [TestCase("Catch/CatchChest/Chest")]
    [TestCase("Reel")]
    public void AnEarlyTapMissesAndPatienceBringsTheChestOnceADay(string opener)
    {
        using var play = new Playtime(District.MainStreet.Scene);
        FirstDay.Skip();
        // Equal minimum and maximum delays leave no spread in the waiting, and one nibble at most
        // keeps each round short.
        var (game, rod) = (play.Game, play.All<FishingRod>().Single());
        (rod.DelayMin, rod.DelayMax, rod.NibblesMax) = (0.3f, 0.3f, 1);
        play.LookAt(rod.HookAttach);

        TapRod();
        // The second tap comes before any bite, so the rod must return to Cast with nothing on the
        // hook.
        TapRod();
        game.Advance(2);
        Assert.That((rod.TriggerIndex, rod.Collider.Enabled, rod.HookAttach.Children.Count),
            Is.EqualTo((FishingStep.Cast, false, 0)));

        ChestBehavior? chest = null;
        // Fishes on until a chest hangs on the hook. The limit of 300 taps ends the test if none
        // ever comes.
        for (var taps = 0; taps < 300 && (chest = rod.HookAttach.FindInChildren<ChestBehavior>()) == null; taps++)
        {
            // Holding back during Nibble and Bite is the patience that the early taps above
            // lacked.
            game.Until(() => rod.TriggerIndex is not (FishingStep.Nibble or FishingStep.Bite));
            TapRod();
        }

        Assert.That((rod.ReleaseAttach.Children.Count, rod.FoundChestObject.IsActive), Is.EqualTo((0, false)));
        game.Advance(1.2f);
        Assert.That(game.Sounds, Does.Contain("Fishing_Chest"));
        game.Advance(3);
        // Over four seconds after the catch the chest is still there, so it goes by the tap below
        // and not by time.
        Assert.That(chest!.IsDestroyed, Is.False);
        game.Tap(rod.Node.FindNode(opener)!);
        game.Advance(3.5f);
        Assert.That((Managers.DialogManager.IsActiveUI("RewardDialog"), rod.FoundChestObject.IsActive), Is.EqualTo((true, true)));
        Assert.That((rod.TriggerIndex, chest.IsDestroyed), Is.EqualTo((FishingStep.Cast, true)));

        void TapRod()
        {
            // Sends no tap before the rod's collider is on, so each tap counts as one move in the
            // round.
            game.Until(() => rod.Collider.Enabled);
            game.Tap(rod.Node.FindNode("Reel")!);
        }
    }

    [Test]
    public void TheEmptyChestOfTheDayAnswersATouch()
    {
        using var play = new Playtime(District.MainStreet.Scene);
        // A reward taken just now makes the day's chest count as found, which is what switches the
        // marker on.
        SaveUtil.Rewards.LastFishingRewardTime = Managers.TimeManager.UtcNow.Ticks;
        var marker = play.All<FishingRod>().Single().FoundChestObject;
        play.LookAt(marker);
        play.Game.Until(() => marker.IsActive);
        play.Game.Advance(0.5f);
        play.Game.Tap(marker);
        Assert.That(play.Game.Sounds, Has.Some.StartsWith("World_Knock"));
    }

    [TestCase(0, 0, TestName = "A tap at the float is one at the rod")]
    [TestCase(0.7f, -0.3f, TestName = "So is one at the splashes around it")]
    [TestCase(0.1f, 1.2f, TestName = "So is one at the line")]
    public void WhatSplashesIsPartOfTheRod(float x, float y)
    {
        using var play = new Playtime(District.MainStreet.Scene);
        var (game, rod) = (play.Game, play.All<FishingRod>().Single());
        (rod.DelayMin, rod.DelayMax, rod.NibblesMax, rod.TugsMax) = (0.3f, 0.3f, 0, 0);
        play.LookAt(rod.Node);
        game.Tap(rod.Node.FindNode("Reel")!);
        game.Until(() => rod.TriggerIndex == FishingStep.ReelIn);
        game.Advance(0.5f);
        // The offset is added in world units before the point is turned into a screen place, so
        // 0.7 and -0.3 mean right of and below the hook.
        new Fingers(game).Tap(Camera.Main!.WorldToScreen(rod.HookAttach.Position + new Vector3(x, y, 0)).AsVector2());
        // Two steps leave little time for anything but this tap to bring about Release.
        game.Step(2);
        Assert.That(rod.TriggerIndex, Is.EqualTo(FishingStep.Release));
    }

    [Test]
    public void WhoTapsOnInABurstStillSeesTheCatch()
    {
        using var play = new Playtime(District.MainStreet.Scene);
        SaveUtil.Rewards.LastFishingRewardTime = Managers.TimeManager.UtcNow.Ticks;
        var (game, rod) = (play.Game, play.All<FishingRod>().Single());
        (rod.DelayMin, rod.DelayMax, rod.NibblesMax, rod.TugsMax) = (0.3f, 0.3f, 0, 0);
        play.LookAt(rod.Node);
        game.Tap(rod.Node.FindNode("Reel")!);
        game.Until(() => rod.TriggerIndex == FishingStep.ReelIn);
        // The first tap reels in. The other three, 0.4 seconds apart, must not send the catch away
        // before it was seen.
        for (var taps = 0; taps < 4; taps++)
        {
            game.Tap(rod.HookAttach);
            game.Advance(0.4f);
        }

        Assert.That((rod.TriggerIndex, rod.HookAttach.Children.Count), Is.EqualTo((FishingStep.Release, 1)));
        game.Advance(1);
        // After another second the catch has been shown long enough, and a tap on it ends the
        // round.
        game.Tap(rod.HookAttach.Children[0]);
        game.Step(2);
        Assert.That(rod.TriggerIndex, Is.EqualTo(FishingStep.Cast));
    }

    [Test]
    public void WhoWatchesTheRodTakesNoTapsFromIt()
    {
        using var play = new Playtime(District.MainStreet.Scene);
        var rod = play.All<FishingRod>().Single();
        play.LookAt(rod.Node);
        // The pet stands close before the rod, with its behaviour off so that it stays there while
        // the tap is made.
        play.NewPet(rod.Node.Position + new Vector3(-0.6f, 0, -1.5f)).SetBehaviorEnabled(false);
        play.Game.Tap(rod.Node.FindNode("Reel")!);
        play.Game.Step(2);
        Assert.That(rod.TriggerIndex, Is.Not.EqualTo(FishingStep.Cast));
    }

    /// <summary>
    /// Hex text makes colours comparable by plain equality and readable in a failure message. Only
    /// the first material is read.
    /// </summary>
    private static string Shown(Drawable drawable, string property) => drawable.Materials[0].GetColor(property).ToHex();
}
