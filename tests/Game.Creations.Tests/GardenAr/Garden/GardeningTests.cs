/*
 * Plays the gardening scene in a headless game, from planting and watering to growing, tickling
 * and removing plants. Most tests call Visit, which starts the game on a temporary data folder at
 * a fixed time, then send gestures and advance the game so that animations and prompts can run.
 * Location, Plants and Shelf read the running game, so they need one that has been started. Where
 * a step is not itself under test, a direct call such as Location.SelectSeed stands in for its
 * gestures. The two tests at the end check the rule that turns food into flowers, and a rendered
 * sheet of plants.
 */
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Effects;
using Pelmora.Engine.Input;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;
using Pelmora.GardenAr.Garden;
using Food = Pelmora.Save.GardeningFertilizerType;
using Stage = Pelmora.Save.GardeningPlantData.GardeningPlantGrowthStage;

namespace Pelmora.Tests.GardenAr.Garden;

public sealed class GardeningTests
{
    /// <summary>
    /// The time at which a visit begins unless a test names another. Tests of growth set the clock
    /// to this plus some minutes.
    /// </summary>
    private static readonly DateTime Morning = new(2026, 3, 1, 10, 0, 0);

    /// <summary>
    /// Begin makes a new folder before each test. Two visits within one test share it, which is how
    /// the second finds what the first has saved.
    /// </summary>
    private string _dataFolder = "";

    private static GardeningLocation Location => HeadlessGame.Find("Location")!.Get<GardeningLocation>();
    /// <summary>
    /// Reads the plants from the save file and not from the scene, so a check on them also shows
    /// that a change has reached the record.
    /// </summary>
    private static List<GardeningPlantData> Plants => Managers.SaveManager.SaveFile!.Plants.GetPlants();
    /// <summary>
    /// The nine pots are found by node name, Pot0 to Pot8, so this works while the shelf's scene is
    /// loaded.
    /// </summary>
    private static IEnumerable<GardeningPot> Shelf =>
        Enumerable.Range(0, 9).Select(pot => HeadlessGame.Find($"Pot{pot}")!.Get<GardeningPot>());

    [SetUp]
    public void Begin() => _dataFolder = Directory.CreateTempSubdirectory("pelmora-garden-").FullName;

    /// <summary>
    /// Runs after the test's using has disposed of the game, so the folder is deleted with its
    /// contents once the game is done with it.
    /// </summary>
    [TearDown]
    public void End() => Directory.Delete(_dataFolder, true);

    [Test]
    public void WhatIsPlantedByTouchWaitsUnderItsCover()
    {
        var planted = "";
        using (var game = Visit())
        {
            game.Tap("Pot0");
            game.Advance(3.5f);
            game.Tap(0.5f, 0.68f);
            game.Advance(5);
            // How much one shake pours is not fixed here, so it shakes again, up to nine times,
            // and stops once the tank of water is shown. The Until after it covers a last shake
            // that has just filled the bar.
            for (var i = 0; i < 9 && !IsShown("TankWater"); i++)
                game.Drag(1.5f, [new(0.5f, 0.72f), .. Shaking(0.5f, 0.5f, 0.12f)]);
            game.Until(() => IsShown("TankWater"));
            game.Advance(2);
            // Takes a color for the water, which brings the can down to where the next drag grips
            // it.
            game.Tap(0.3f, 0.08f);
            game.Advance(1);
            // Grips the can at its place on the left, carries it over the pot and holds it there
            // with tiny moves until the seed has become a sprout.
            game.Drag(7, [new(0.24f, 0.7f), .. Shaking(0.44f, 0.66f, 0.01f)]);
            game.Until(() => Plants.Exists(plant => plant.Growth == Stage.Sprout && plant.IsUserCreated));
            game.Advance(8);

            // A new save already holds plants on the shelf, so IsUserCreated picks out the one
            // planted here.
            var plant = Plants.Single(plant => plant.IsUserCreated);
            planted = plant.Id;
            // All the food came from the bottle in the middle, the cone one, so all three flowers
            // are cones.
            Assert.That((plant.Index, plant.PlantType, plant.Flowers.ConvertAll(flower => flower.Type)),
                Is.EqualTo((0, GardeningSeedType.Cactus, new List<Food> { Food.Cone, Food.Cone, Food.Cone })));
        }

        // A second game on the same folder, 13 minutes after the first began, has to load the
        // plant from the save and find it grown.
        using (var game = Visit(Morning.AddMinutes(13)))
        {
            Assert.That(HeadlessGame.Find("Pot0/Cover")!.IsActive);
            game.Tap("Pot0");
            game.Advance(7);
            Assert.That(HeadlessGame.Find("Focus")!.FindInChildren<GardeningPlantPrefab>()?.Node.Name,
                Is.EqualTo("GardenPlantCactus"));
            var uncovered = Plants.Single(plant => plant.IsUserCreated);
            // The cover was still on before the tap. Comparing the id shows that it is the same
            // plant that was uncovered, and not a new one.
            Assert.That((uncovered.Id, uncovered.Growth), Is.EqualTo((planted, Stage.Grown)));
        }
    }

    [Test]
    public void AQuickHandPoursFromOneBottleAfterTheOther()
    {
        using var game = Visit(plot: "GardenPlot2");
        Location.OpenChooseFertilizer();
        game.Advance(2);
        var food = SceneTree.Current.Find<GardeningFertilizerSelection>()!;
        // Shakes the middle bottle for a second. The next drag starts at 0.34, where another
        // bottle stands, with no pause between the two.
        game.Drag(1, [new(0.5f, 0.72f), .. Shaking(0.5f, 0.5f, 0.12f)]);
        var before = food.FillRect.UseBox().Size.X;
        game.Drag(1, [new(0.34f, 0.72f), .. Shaking(0.5f, 0.5f, 0.12f)]);
        Assert.That(before, Is.GreaterThan(5));
        // The bar must widen by more than 5 again, so the second bottle has to pour as well,
        // although it was gripped right after the first was let go.
        Assert.That(food.FillRect.UseBox().Size.X, Is.GreaterThan(before + 5));
        game.Advance(1);
        Assert.That(food.Fertilizer.Select(bottle => bottle.BottleImage.Color), Is.All.EqualTo(Color.White));
    }

    [TestCase("", "Continue", TestName = "Who leaves a pot half planted for the shelf is asked")]
    [TestCase("GardenPlot2", "Top/Back", TestName = "So is who leaves a bed half planted for the world")]
    public void HalfPlanted(string plot, string wayOut)
    {
        using var game = Visit(plot: plot);
        // On the shelf a pot has to be opened before it can be planted. With a plot the visit
        // begins at that bed already.
        if (plot.Length == 0)
        {
            game.Tap("Pot0");
            game.Advance(3.5f);
        }

        Location.SelectSeed(GardeningSeedType.Coral);
        game.Advance(2);
        game.Drag(1, [new(0.5f, 0.72f), .. Shaking(0.5f, 0.5f, 0.12f)]);
        var poured = Location.FoodSelection.FillRect.UseBox().Size.X;
        Answer("Stay");
        // Staying must change nothing: the food step is still shown and the bar has exactly the
        // width it had before the question.
        Assert.That((IsShown("Food"), Location.FoodSelection.FillRect.UseBox().Size.X), Is.EqualTo((true, poured)));
        Answer("Panel/Leave");
        // Leaving a pot leads back to the choice of plants on the shelf, leaving a bed leads to
        // the world.
        game.Until(() => plot.Length == 0 ? Location.PlantSelection.Node.IsActive : Launch.IsShowing("World"));

        // Asks to leave, waits until the dialog has fully entered, and presses one of its buttons
        // twice.
        void Answer(string button)
        {
            game.Tap(wayOut);
            game.Until(() => Managers.DialogManager.GetDialog("UnfinishedDialog") is { IsEntered: true });
            game.Advance(1);
            // The place is worked out before the first tap, as a share of the screen, so that the
            // second tap lands on the same spot even when the button has gone by then.
            var place = Fingers.PlaceOf(HeadlessGame.Find(button)!) / App.Current.Get<Screen>().Size;
            game.Tap(place.X, place.Y);
            game.Advance(0.2f);
            // Small children tap twice, and on the shelf a pot stands there.
            game.Tap(place.X, place.Y);
            game.Advance(2);
        }
    }

    [Test]
    public void WhoHasAColorAndDoesNotPourIsShownHow()
    {
        using var game = VisitWithTheCanInReach();
        game.Advance(45);
        // Looks at the last gardening sound after 45 seconds of waiting, so a request for a color
        // that came later than the one for pouring would fail here.
        Assert.That(game.Sounds.Last(sound => sound.StartsWith("Gardening", StringComparison.Ordinal)), Is.EqualTo("Gardening_Pour"),
            "no color is asked for any more");
        game.DoAsShown();
        // The loop sounds once water flows, so following the hand must really pour.
        Assert.That(game.Sounds, Does.Contain("Gardening_Watering_Loop"));
    }

    [Test]
    public void AGentleHandPoursToo()
    {
        using var game = Visit();
        game.Tap("Pot0");
        game.Advance(3.5f);
        game.Tap(0.5f, 0.68f);
        game.Advance(5);
        // Swings 0.04 to each side where the other tests swing 0.12, and shakes for 8 seconds to
        // make up for the smaller moves.
        game.Drag(8, [new(0.5f, 0.72f), .. Shaking(0.5f, 0.5f, 0.04f)]);
        Assert.That(SceneTree.Current.Find<GardeningFertilizerSelection>()!.FillRect.UseBox().Size.X, Is.GreaterThan(10));
    }

    [Test]
    public void WhoDoesAsTheHandShowsShakesFlowersIntoThePot()
    {
        using var game = Visit(plot: "GardenPlot2");
        Location.SelectSeed(GardeningSeedType.Coral);
        // ShownBottle is the one that the demonstrating hand carries. One more step lets the
        // bottle in the row hide before that is checked, as the same bottle must not be seen
        // twice.
        game.Until(() => Location.FoodSelection.ShownBottle.IsActive);
        game.Step();
        Assert.That(IsShown("ConeFood/Looks"), Is.False, "it is in the hand");
        game.DoAsShown();
        Assert.That(Location.FoodSelection.FillRect.UseBox().Size.X, Is.GreaterThan(10));
        // Once the child has poured, the hand's bottle is gone and the real one is back in its
        // row.
        Assert.That((Location.FoodSelection.ShownBottle.IsActive, IsShown("ConeFood/Looks")), Is.EqualTo((false, true)));
    }

    [Test]
    public void ABottleThatIsOnlyHeldOverThePotPoursNothing()
    {
        using var game = Visit(plot: "GardenPlot2");
        Location.SelectSeed(GardeningSeedType.Coral);
        game.Advance(2);
        // The finger goes down, pulls the bottle loose with a small move and carries it over the
        // pot. It is not lifted, so the bottle hangs there without shaking for the 2 seconds that
        // follow.
        foreach (var (phase, y) in new[] { (TouchPhase.Began, 0.72f), (TouchPhase.Moved, 0.71f), (TouchPhase.Moved, 0.5f) })
            game.Touch(phase, 0.5f, y);

        game.Advance(2);
        Assert.That(Location.FoodSelection.HasPoured, Is.False);
    }

    [Test]
    public void WhatIsShakenOutLiesInThePotUntilThePlantGrows()
    {
        using var game = Visit(plot: "GardenPlot2");
        Location.SelectSeed(GardeningSeedType.Coral);
        game.Advance(2);
        // To the left of the pot, to its right and before it.
        List<int> heap = [0];
        // Starts from a heap of 0 and adds the count after each shake. Ordered and Unique together
        // demand that it rises each time, so the first shake must leave flowers too.
        foreach (var (x, y) in new[] { (0.42f, 0.5f), (0.58f, 0.5f), (0.5f, 0.4f) })
        {
            game.Drag(2, [new(0.5f, 0.72f), .. Shaking(x, y, 0.05f)]);
            game.Advance(1.5f);
            var flowers = Strewn();
            // Each flower must lie less than 0.09 from the middle of the pot, even though the
            // bottle was shaken beside it.
            Assert.That(flowers.Select(flower => flower.Place.Length()), Is.All.LessThan(0.09f), "on the earth");
            heap.Add(flowers.Count);
        }

        Assert.That(heap, Is.Ordered.And.Unique);
        Location.SelectFertilizer([Food.Rose, Food.Rose, Food.Rose]);
        game.Advance(2);
        // Choosing the food moves on to the water and must leave the heap as it was. The flowers
        // go once the water is settled and the plant grows.
        Assert.That(Strewn(), Has.Count.EqualTo(heap[^1]));
        Location.SelectWaterColor([Color.White, Color.White, Color.White]);
        game.Advance(2);
        Assert.That(Strewn(), Is.Empty);

        // Gathers the living particles of all the kinds of flower below the node, counted anew at
        // each call.
        static List<Particle> Strewn() =>
            [.. HeadlessGame.Find("Strewn")!.FindAll<Particles>().SelectMany(kind => kind.Living.ToArray())];
    }

    [Test]
    public void TheHandOpensAPacketOfSeeds()
    {
        using var game = Visit();
        game.Tap("Pot0");
        game.Advance(3);
        game.DoAsShown();
        Assert.That(SceneTree.Current.FindAll<GardeningSeedPacket>().Any(packet => packet.TornPacket.IsSwitchedOn));
    }

    /// <summary>
    /// The finger starts on the packet in the middle at (0.5, 0.68). A slip of 0.01 counts as a
    /// tap, and a pull of 0.33 down with 0.02 aside still opens it. One of 0.2 aside with 0.08 down
    /// moves the line instead.
    /// </summary>
    [TestCase(0.51f, 0.67f, true, TestName = "A finger that slips as it taps opens the packet of seeds")]
    [TestCase(0.52f, 0.35f, true, TestName = "So does one that pulls it down into the pot")]
    [TestCase(0.7f, 0.6f, false, TestName = "One that goes sideways pulls at the line")]
    public void APacketUnderAMovingFinger(float x, float y, bool isOpened)
    {
        using var game = Visit();
        game.Tap("Pot0");
        game.Advance(3.5f);
        game.Drag(0.5f, new(0.5f, 0.68f), new(x, y));
        game.Advance(1);
        Assert.That(SceneTree.Current.FindAll<GardeningSeedPacket>().Any(packet => packet.TornPacket.IsSwitchedOn),
            Is.EqualTo(isOpened));
    }

    [Test]
    public void TheHandTakesAColorForTheWater()
    {
        using var game = Visit(plot: "GardenPlot2");
        Location.SelectSeed(GardeningSeedType.Coral);
        Location.SelectFertilizer([Food.Swirl, Food.Cone, Food.Cone]);
        // Waits for the spoken request, as the hand's gesture belongs to that prompt.
        game.Until(() => game.Sounds.Contains("Gardening_Color_Water"));
        Assert.That(SceneTree.Current.FindAll<InfiniteScrollModule>().Select(color => color.Id), Is.Unique,
            "each color is offered once");
        game.DoAsShown();
        // The can's holder moves down to a smaller Y when a color is taken, so its height shows
        // that the choice was made.
        Assert.That(HeadlessGame.Find("CanHolder")!.UseBox().Place.Y, Is.LessThan(700),
            "the can comes down once a color is chosen");
    }

    [Test]
    public void TheHandLeadsToTheCameraView()
    {
        using var game = Visit();
        // The prompt marks the moment at which the hand points to the camera, so the gesture is
        // copied after it.
        game.Until(() => game.Sounds.Contains("AR_Want_To_Place_Your_Plant"));
        game.DoAsShown();
        game.Until(() => Launch.IsShowing("ARActivityScene"));
    }

    [Test]
    public void TheFirstButterflyComesAtOnce()
    {
        using var game = Visit();
        // The limit of one second comes on top of the second that Visit lets pass after loading.
        game.Until(() => SceneTree.Current.Find<GardeningButterfly>() != null, seconds: 1);
    }

    [Test]
    public void NobodySpeaksOfThirstThatIsQuenchedOrOfAButterflyThatHasGone()
    {
        using var game = Visit();
        // Finds the pot by the state of its plant, as the sprout is the one that asks for water.
        game.Tap($"Pot{Plants.Single(plant => plant.Growth == Stage.Sprout).Index}");
        game.Advance(4);
        game.Drag(7, [new(0.24f, 0.7f), .. Shaking(0.44f, 0.66f, 0.01f)]);
        game.Advance(60);
        // One request may be spoken before the watering. A second one in the following minute
        // would mean that the prompt outlived the thirst.
        Assert.That(game.Sounds.Count(sound => sound == "Gardening_Water_Prompt"), Is.EqualTo(1));

        game.Tap("Continue");
        game.Advance(3);
        game.Tap("Pot5");
        game.Advance(4);
        game.Tap(0.5f, 0.5f);
        // The tap on the grown plant brings a butterfly. The 90 seconds are there for it to leave,
        // and for a remark that comes too late to be heard.
        game.Advance(90);
        Assert.That(game.Sounds.Count(sound => sound == "Gardening_Look_A_Butterfly"), Is.EqualTo(1));
    }

    [Test]
    public void AButterflyComesBehindTheQuestionWhetherThePlantIsToGo()
    {
        using var game = Visit();
        game.Tap("Pot5");
        game.Advance(4);
        game.Tap(0.5f, 0.5f);
        game.Tap("Remove");
        var butterfly = SceneTree.Current.FindAll<GardeningButterfly>().Single().Node;
        var question = HeadlessGame.Find("Confirmation")!;
        // The order of the siblings decides what is drawn in front, so it is noted once while the
        // question is open.
        var shown = question.Parent!.Children.ToList();
        // Counts the sounds so far, so that the check at the end looks at what was heard after the
        // question came up.
        var heard = game.Sounds.Count();
        while (butterfly.Exists())
        {
            // The butterfly must hang below a sibling that comes before the question. If the
            // question is at index 4, then 0 to 3 pass. FindIndex gives -1 when it is below none
            // of them, which fails as well.
            Assert.That(shown.FindIndex(butterfly.IsBelow), Is.InRange(0, shown.IndexOf(question) - 1));
            game.Advance(0.5f);
        }

        Assert.That(game.Sounds.Skip(heard), Does.Contain("Gardening_Butterfly_Landing").And.Not.Contain("Gardening_Look_A_Butterfly"));
    }

    [TestCase("Pot0", TestName = "An empty pot")]
    [TestCase("Pot5", TestName = "A pot with a plant")]
    public void FromNearbyItHasTheSameColor(string pot)
    {
        using var game = Visit();
        game.Tap(pot);
        game.Advance(3);
        // Compares the names of the clay's materials, in the pot on the shelf and in the one seen
        // close up.
        Assert.That(ColorOf("Focus"), Is.EqualTo(ColorOf(pot)));

        static string ColorOf(string pot) => HeadlessGame.Find($"{pot}/Clay")!.Get<Model>().Materials[0].Name;
    }

    [Test]
    public void APlantGrowsBeforeTheEyesOfWhoWaits()
    {
        using var game = Visit();
        game.Tap("Pot3");
        game.Advance(4);
        // Moves the clock alone, while the child is looking at the sprout. It must then turn into
        // the grown plant at once, without the cover that it would get on the shelf.
        game.App.Clock.SetUtc(Morning.AddMinutes(10));
        game.Advance(3);
        Assert.That(HeadlessGame.Find("Focus")!.FindInChildren<GardeningPlantPrefab>()?.Node.Name,
            Is.EqualTo("GardenPlantVenus"));
        Assert.That(Plants.Single(plant => plant.Index == 3).Growth, Is.EqualTo(Stage.Grown));
    }

    [Test]
    public void APlantGetsItsCoverWhileTheChildLooksAtTheShelf()
    {
        using var game = Visit();
        // The same ten minutes pass as for a plant that is watched, but here nobody looks at it
        // closely, so it waits under a cover and a voice tells of it.
        game.App.Clock.SetUtc(Morning.AddMinutes(10));
        game.Advance(7);
        Assert.That(HeadlessGame.Find("Pot3/Cover")!.IsActive);
        Assert.That(game.Sounds, Does.Contain("Gardening_One_Of_Your_Plants"));
    }

    /// <summary>
    /// What is heard depends on the stage: leaves rustle on a sprout, while a grown plant gives off
    /// pollen.
    /// </summary>
    [TestCase("Pot3", "Gardening_Leafy_Shuffle", TestName = "A sprout")]
    [TestCase("Pot5", "Gardening_Pollen", TestName = "A grown plant")]
    public void IsTickledEvenByAFingerThatSlips(string pot, string heard)
    {
        using var game = Visit();
        game.Tap(pot);
        game.Advance(4);
        game.TapClumsily(0.5f, 0.5f);
        Assert.That(game.Sounds, Does.Contain(heard));
    }

    [Test]
    public void APlantStandsAsItWasTurned()
    {
        using var game = Visit();
        game.Tap("Pot5");
        game.Advance(5);
        // Reads the rotation from the saved plant and not from its node. No time is advanced after
        // the drag, so the value must be stored by the time the finger has lifted.
        var before = Turn();
        game.Drag(0.5f, new(0.45f, 0.6f), new(0.55f, 0.6f));
        Assert.That(Turn(), Is.Not.EqualTo(before).Within(5), "it is kept as soon as the finger lifts");

        static float Turn() => Plants.Single(plant => plant.Index == 5).Rotation;
    }

    /// <summary>
    /// The close view is one node, Focus, that serves each pot in turn, so what belongs to the last
    /// plant must be cleared for the next.
    /// </summary>
    [TestCase("Pot3", "Focus/Timer", TestName = "An empty pot has no hourglass of the sprout that was looked at before")]
    [TestCase("Pot5", "Focus/Pollen", TestName = "Nor pollen of a grown plant")]
    public void AnEmptyPot(string before, string shown)
    {
        using var game = Visit();
        game.Tap(before);
        game.Advance(4);
        game.Tap(0.5f, 0.5f);
        game.Advance(0.5f);
        // Makes sure that the thing was there for the first pot, without which its absence later
        // would prove nothing.
        Assert.That(IsShown(shown));
        game.Tap("Continue");
        game.Advance(2.5f);
        game.Tap("Pot0");
        game.Advance(4);
        Assert.That(IsShown(shown), Is.False);
    }

    [TestCase(-3)]
    [TestCase(-1)]
    [TestCase(2)]
    public void TheSeedsThatAreTappedComeToTheMiddle(int places)
    {
        using var game = Visit();
        game.Tap("Pot0");
        game.Advance(3.5f);
        var line = Location.SeedSelection;
        // Sorted from left to right, so that an offset in the list is a number of places on the
        // screen: -3 is the third packet to the left of the middle.
        var packets = line.SeedPackets.Where(packet => packet.Node.IsActive).OrderBy(packet => packet.Node.Position.X).ToList();
        var tapped = packets[packets.IndexOf(line.GetCenterPacket()!) + places];
        // The first tap brings the packet to the middle. The second, once it has come to rest
        // there, opens it.
        game.Tap(tapped.Packet);
        game.Advance(3);
        Assert.That(line.GetCenterPacket()!.Type, Is.EqualTo(tapped.Type));
        game.Tap(tapped.Packet);
        game.Advance(1);
        Assert.That(tapped.TornPacket.IsSwitchedOn);
    }

    [Test]
    public void TheLineComesToRestWhenTwoFingersHavePulledAPacketOffItsEnd()
    {
        using var game = Visit();
        game.Tap("Pot0");
        game.Advance(3.5f);
        // Both fingers sweep left in 20 moves of 0.023, the first from 0.49 to 0.03 and the second
        // from 0.51 to 0.05. They go down in the first round and lift in the last.
        for (var step = 0; step <= 20; step++)
        {
            for (var finger = 0; finger < 2; finger++)
            {
                var phase = step == 0 ? TouchPhase.Began : step == 20 ? TouchPhase.Ended : TouchPhase.Moved;
                // Steps is 0 here, so that the touches of both fingers fall into the same step of
                // the game, which is run after the inner loop.
                game.Touch(phase, 0.49f + finger * 0.02f - step * 0.023f, 0.7f, finger, steps: 0);
            }

            game.Step();
        }

        game.Advance(4);
        // If the line has come to rest, a packet stands in the middle again and this tap opens it.
        game.Tap(0.5f, 0.68f);
        game.Advance(1);
        Assert.That(SceneTree.Current.FindAll<GardeningSeedPacket>().Any(packet => packet.TornPacket.IsSwitchedOn));
    }

    [Test]
    public void APlantInABedGrowsAsSoonAsItIsWatered()
    {
        using var game = Visit(plot: "GardenPlot2");
        Location.SelectSeed(GardeningSeedType.Coral);
        Location.SelectFertilizer([Food.Swirl, Food.Cone, Food.Cone]);
        // Settles the water without the can. The drag further down then does the watering by hand.
        Location.SelectWaterColor([Color.White, Color.Black, Color.White]);
        game.Advance(10);
        game.Drag(5, [new(0.24f, 0.7f), .. Shaking(0.44f, 0.66f, 0.01f)]);
        game.Advance(1);
        // Compares the whole list, so the bed must hold this plant and nothing else. Its id is the
        // name of the plot, and it is grown at once, where a plant in a pot would first be a
        // sprout.
        Assert.That(Plants.ConvertAll(plant => (plant.Id, plant.PlantType, plant.Growth)),
            Is.EqualTo(new[] { ("GardenPlot2", GardeningSeedType.Coral, Stage.Grown) }));

        game.Advance(2);
        game.Tap("PlantCamera");
        // Waits for the scene to be idle as well as shown, so that the tap on Back meets a scene
        // that can answer it.
        game.Until(() => Launch.IsShowing("ARActivityScene") && Launch.IsIdle);
        game.Tap("Back");
        game.Until(() => Launch.IsShowing("World") && Launch.IsIdle);
    }

    [Test]
    public void WhoClosesTheWindowRightAfterTheLastDropHasPlanted()
    {
        using var game = Visit(plot: "GardenPlot2");
        Location.SelectSeed(GardeningSeedType.Coral);
        Location.SelectFertilizer([Food.Swirl, Food.Cone, Food.Cone]);
        game.Advance(2);
        Location.SelectWaterColor([Color.White, Color.Black, Color.White]);
        // A tenth of a second leaves the growing still under way when the window closes, so the
        // plant must be saved before its animation has ended.
        game.Advance(0.1f);
        Lifecycle.Current.Close();
        game.Until(() => Lifecycle.Current.HasEnded);
        Assert.That(Plants.Single(plant => plant.IsUserCreated).Growth, Is.EqualTo(Stage.Sprout));
    }

    [Test]
    public void TheCanHangsInItsPlaceAgainAfterItWasTakenOutOfTheHand()
    {
        using var game = VisitWithTheCanInReach();
        game.Drag(7, [new(0.24f, 0.7f), .. Shaking(0.44f, 0.66f, 0.01f)]);
        game.Until(() => Plants.Exists(plant => plant.Growth == Stage.Sprout));
        game.Advance(8);
        // The can's local position must be exactly zero, its resting place, even though it was
        // taken out of the hand while still in use.
        Assert.That((IsShown("Can"), HeadlessGame.Find("Can")!.LocalPosition.Length()), Is.EqualTo((true, 0)));
    }

    [Test]
    public void ASecondFingerDoesNotTakeTheCanAway()
    {
        // The first finger grips the can and carries it to the pot without lifting. The second
        // goes down on the same spot, moves away and lifts, as a child's other hand might.
        using var game = VisitWithTheCanInReach();
        game.Touch(TouchPhase.Began, 0.24f, 0.7f);
        game.Touch(TouchPhase.Moved, 0.25f, 0.7f);
        game.Touch(TouchPhase.Moved, 0.44f, 0.66f);
        game.Advance(1);
        var held = HeadlessGame.Find("Can")!.LocalPosition.X;
        game.Touch(TouchPhase.Began, 0.44f, 0.66f, finger: 1);
        game.Touch(TouchPhase.Moved, 0.6f, 0.66f, finger: 1);
        game.Touch(TouchPhase.Ended, 0.6f, 0.66f, finger: 1);
        game.Advance(1);
        // The first value proves that the can had really left its place, by more than 2. The
        // second shows that it stayed with the first finger, to within 0.05.
        Assert.That((held > 2, HeadlessGame.Find("Can")!.LocalPosition.X - held), Is.EqualTo((true, 0)).Within(0.05));
    }

    [Test]
    public void WhoChoosesAColorAtOnceStillGetsTheWholeTank()
    {
        using var game = Visit(plot: "GardenPlot2");
        Location.OpenChooseWater();
        // Chooses the color while the tank and the can may still be on their way in. Both must
        // then end in their places, at 0, and not stop halfway.
        game.Advance(1.2f);
        HeadlessGame.Find("Water")!.Get<GardeningWaterSelection>().SelectColor(Color.White);
        game.Advance(1);
        Assert.That((HeadlessGame.Find("Tank")!.LocalPosition.X, HeadlessGame.Find("CanHolder")!.Box!.Place.Y),
            Is.EqualTo((0, 0)));
    }

    [Test]
    public void TheHandComesBackWhenAPlantIsToStay()
    {
        using var game = Visit();
        game.Tap("Pot5");
        game.Advance(4);
        game.Tap("Remove");
        game.Advance(2);
        // While the question about removing the plant is open, the hand must not be seen.
        Assert.That(Managers.OnboardingManager.IsSeen, Is.False);
        // Escape answers the question with no. The hand may take up to 15 seconds to return, and
        // the question must be gone by then.
        game.Press("Escape");
        game.Until(() => Managers.OnboardingManager.IsSeen, 15);
        Assert.That(HeadlessGame.Find("Confirmation")!.IsActive, Is.False, "not before the question has gone");
    }

    [Test]
    public void AnEmptiedPotStaysEmptyWhenAnotherIsPlanted()
    {
        using var game = Visit();
        Tap("Pot5", 4);
        Tap("Remove", 1);
        Tap("TakeOut", 2);
        Tap("Continue", 2.5f);
        Tap("Pot1", 4);
        Location.SelectSeed(GardeningSeedType.Coral);
        Location.SelectFertilizer([Food.Swirl, Food.Cone, Food.Cone]);
        game.Advance(2);
        Location.SelectWaterColor([Color.White, Color.Black, Color.White]);
        game.Advance(9);
        Tap("Continue", 2.5f);
        // The shelf begins with plants in pots 3, 5 and 8. Taking out 5 and planting 1 must leave
        // 1, 3 and 8, so saving the new plant must not bring back the old one.
        Assert.That(Shelf.Where(pot => pot.HasPlant).Select(pot => pot.Index), Is.EqualTo(new[] { 1, 3, 8 }));
        Tap("Pot5", 4);
        Assert.That(Location.SeedSelection.Node.IsActive, "it offers seeds");

        // Taps a node and gives the game the time that this step needs before the next.
        void Tap(string node, float seconds)
        {
            game.Tap(node);
            game.Advance(seconds);
        }
    }

    [Test]
    public void NoPlantIsOutOfReachOrThereTwice()
    {
        using var game = new HeadlessGame(dataFolder: _dataFolder);
        // Starts in another scene, so that the save file is loaded and can be filled with odd
        // records before the garden reads it.
        game.Start("ErrorRecovery");
        game.Until(() => Launch.IsIdle);
        var record = Managers.SaveManager.SaveFile!.Plants;
        record.SavePlant(new() { Id = "never finished", Index = 1 });
        record.SavePlant(new() { Id = "known", Index = 2, Growth = Stage.Grown });
        // 99 stands for a kind of plant and of flower that the enums do not know. The plant must
        // still be shown.
        record.SavePlant(new() { Id = "of no kind", Index = 4, Growth = Stage.Grown, PlantType = (GardeningSeedType)99,
            Flowers = [new() { Type = (Food)99 }] });
        // There are pots 0 to 8, so this one is moved to the first free pot, which is 0.
        record.SavePlant(new() { Id = "in no pot", Index = 25, Growth = Stage.Grown });
        // Its planting lies three years ahead of the clock. It counts as grown and waits under its
        // cover, instead of staying a sprout for years.
        record.SavePlant(
            new() { Id = "from the future", Index = 6, Growth = Stage.Sprout, DatePlanted = Morning.AddYears(3).Ticks });
        record.SavePlant(new() { Id = "in a bed", IsWorldPlant = true, Growth = Stage.Grown });

        Managers.LocationManager.GoTo("Gardening");
        game.Until(() => Launch.IsShowing("Gardening") && Launch.IsIdle);
        // The unfinished plant is dropped and the one of the bed stays off the shelf, so four of
        // the six records are left, each in a pot of its own.
        Assert.That(Shelf.Where(pot => pot.HasPlant).Select(pot => $"{pot.Index} {pot.PlantData.Id} {pot.PlantData.Growth}"),
            Is.EqualTo(new[] { "0 in no pot Grown", "2 known Grown", "4 of no kind Grown", "6 from the future GrownCovered" }));
    }

    /// <summary>
    /// An amount of 0.2 is left out beside larger ones, while 0.26 counts. Of 0.3 and 0.6, the
    /// larger share gets two of the three flowers. The result runs from the smallest share to the
    /// largest and not in the order of pouring: 0.26, 0.35, 0.4 gives Cone, Tulip, Rose. Numbers
    /// are read with the invariant culture, so that the point works on any machine.
    /// </summary>
    [TestCase("Alien 0.9", "Alien Alien Alien", TestName = "One kind alone makes all three flowers")]
    [TestCase("Rose 0.2, Cone 0.3, Tulip 0.6", "Cone Tulip Tulip", TestName = "A little of a kind does not count")]
    [TestCase("Rose 0.4, Cone 0.26, Tulip 0.35", "Cone Tulip Rose", TestName = "Three kinds make three flowers")]
    [TestCase("Rose 0.2, Cone 0.2, Tulip 0.2, Swirl 0.2", "Rose Rose Rose", TestName = "Of many small shares the first wins")]
    public void FoodMakesFlowers(string poured, string flowers) => Assert.That(
        string.Join(' ', GardeningFertilizerSelection.Result([.. poured.Split(", ").Select(one => one.Split(' '))
            .Select(one => (Enum.Parse<Food>(one[0]), float.Parse(one[1], System.Globalization.CultureInfo.InvariantCulture)))])),
        Is.EqualTo(flowers));

    [Test]
    public void EveryPlantShowsTheFacesOfTwoFlowersHoweverItIsTurned()
    {
        using var game = new HeadlessGame(1600, 1300);
        game.Start("GardenProof");
        game.Until(() => Launch.IsShowing("GardenProof") && Launch.IsIdle);
        game.Advance(1);
        var plants = HeadlessGame.Find("Sheet")!.Get<GardenProof>().Plants;
        var broken = new List<string>();
        // Twelve views, from 0 to 330 degrees. The plants are turned together and one step is run
        // before the picture is taken, so that it shows the new turn.
        for (var turn = 0; turn < 360; turn += 30)
        {
            foreach (var plant in plants)
                plant.Rotation = turn;
            game.Step();
            var picture = game.Look();
            foreach (var plant in plants)
            {
                var seen = plant.Node.FindAll<GardeningFlower>().Count(flower => ShowsFace(picture, flower));
                // Faults are collected rather than asserted one by one, so that a failure lists
                // each plant and angle at once.
                if (seen < 2)
                    broken.Add($"{plant.Data!.PlantType} {plant.Data.Flowers[0].Type} at {turn} degrees: {seen}");
            }
        }

        Assert.That(broken, Is.Empty);
    }

    private static bool ShowsFace(Texture picture, GardeningFlower flower)
    {
        // The middle of a cup is dark, and its rim is not.
        var (camera, middle) = (Camera.Main!, flower.Renderer.Bounds.Center);
        // The flower must face within about 69 degrees of the camera's direction, as the cosine
        // has to exceed 0.35. Then three points across it are tried, and one that shows a color is
        // enough, so a face that is partly hidden can still count.
        return System.Numerics.Vector3.Dot(flower.Node.Forward, camera.Node.Forward) > 0.35f
            && new[] { -0.03f, 0, 0.03f }.Any(
                aside => ShowsColors(picture, camera.WorldToViewport(middle + camera.Node.Right * aside)));
    }

    /// <summary>
    /// Whether one of the three colours is to be seen there: all of them are strong, and no plant has their like.
    /// </summary>
    private static bool ShowsColors(Texture picture, System.Numerics.Vector3 place)
    {
        // Turns viewport shares into a pixel. A place at 0.5 in a picture 1600 wide is column 800.
        var color = picture.GetPixel((int)(place.X * picture.Width), (int)(place.Y * picture.Height));
        var (first, second, third) = GardenProof.Colors;
        // The limit leaves room for light and shade: a difference of 0.3 in each of red, green and
        // blue has length 0.52 and passes, while 0.4 in each has 0.69 and does not.
        return new[] { first, second, third }.Any(one => (one.ToVector() - color.ToVector()).Length() < 0.55f);
    }

    /// <summary>
    /// A node that does not exist counts as not shown, so this can be asked before the node has
    /// been made.
    /// </summary>
    private static bool IsShown(string node) => HeadlessGame.Find(node) is { IsActive: true };

    /// <summary>
    /// Twelve points that jump from side to side at one height. For x 0.5 and width 0.12 they are
    /// 0.62, 0.38, 0.62 and so on.
    /// </summary>
    private static IEnumerable<System.Numerics.Vector2> Shaking(float x, float y, float width) =>
        Enumerable.Range(0, 12).Select(i => new System.Numerics.Vector2(x + (i % 2 == 0 ? width : -width), y));

    /// <summary>
    /// Goes to the point where a color is chosen and the can hangs ready to be gripped at (0.24,
    /// 0.7). The caller owns the game and has to dispose of it.
    /// </summary>
    private HeadlessGame VisitWithTheCanInReach()
    {
        var game = Visit(plot: "GardenPlot2");
        Location.SelectSeed(GardeningSeedType.Coral);
        Location.SelectFertilizer([Food.Swirl, Food.Cone, Food.Cone]);
        game.Advance(2.5f);
        game.Tap(0.3f, 0.08f);
        game.Advance(1);
        return game;
    }

    /// <summary>
    /// Starts the game and returns it once the garden is ready for touches. The caller disposes of
    /// it.
    /// </summary>
    private HeadlessGame Visit(DateTime? now = null, string plot = "")
    {
        var game = new HeadlessGame(dataFolder: _dataFolder);
        // Set before the start, so that the scene already reckons the age of its plants by this
        // time as it loads.
        game.App.Clock.SetUtc(now ?? Morning);
        // The plot is handed over as the scene's data and decides whether the visit opens at the
        // shelf or at that bed.
        game.Start("Gardening", new Dictionary<string, string> { ["SelectorData"] = plot });
        game.Until(() => Launch.IsShowing("Gardening") && Launch.IsIdle);
        game.Advance(1);
        return game;
    }
}
