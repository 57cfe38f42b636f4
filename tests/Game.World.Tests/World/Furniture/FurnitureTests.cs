/*
 * Drives the street furniture of the world through a headless game: a test starts a district, taps
 * or drags at a place on the screen, advances game time and reads back nodes, sounds, pixels or
 * dialogs. Time passes only when the game is stepped or advanced, so the wait before an assertion
 * is part of what is tested. Places on the screen are fractions of its width and height, while the
 * x given at the start is a world coordinate. Much of the state is reached through statics such as
 * SceneTree.Current and Managers, which is why a HeadlessGame has to be running before a helper
 * like Canvas is called.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Effects;
using Pelmora.Engine.Files;
using Pelmora.Engine.Interface;
using Pelmora.Engine.Physics;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Tests.World.Furniture;

public sealed class FurnitureTests
{
    [Test]
    public void TheClockTellsTheTimeAndItsTowerChimes()
    {
        using var game = new HeadlessGame();
        game.StartInWorld(District.MainStreet, x: 8);
        var clock = SceneTree.Current.FindAll<WorldClockTower>().Single();
        // The custom zone lies two hours ahead, so 16:30 UTC reads as 18:30 on the tower. The hour
        // hand stands at 6.5 hours times 30 degrees, which is 195, and the minute hand at 180. The
        // hands turn towards negative Z, hence 360 - 195 = 165 for the first; for 180 the sign
        // makes no difference.
        game.App.Clock.TimeZone = TimeZoneInfo.CreateCustomTimeZone("East", TimeSpan.FromHours(2), "", "");
        game.App.Clock.SetUtc(game.App.Clock.UtcNow.Date.AddHours(16.5));
        game.Advance(1.1f);
        Assert.That(new[] { clock.HourHand.LocalAngles.Z, clock.MinuteHand.LocalAngles.Z },
            Is.EqualTo(new[] { 360 - 195f, 180 }).Within(0.3f));

        game.Tap(clock.HourHand);
        game.Step(3);
        Assert.That(clock.Node.LocalScale, Is.Not.EqualTo(Vector3.One));
        // The second tap falls while the tower is still out of scale from the first. A tap that
        // took the current scale as its rest size would leave the tower misshapen, so the scale
        // must return to exactly one.
        game.Tap(clock.HourHand);
        game.Advance(1);
        Assert.That(clock.Node.LocalScale, Is.EqualTo(Vector3.One));
        Assert.That(game.Sounds, Does.Contain("World_Chime"));
    }

    [Test]
    public void SmallFlowersAnswerATap()
    {
        using var game = new HeadlessGame();
        game.StartInWorld(District.MainStreet, x: 20);
        // Strewn things lie along a whole strip, and a tap reaches only what the camera sees, so
        // the first flower on the screen is taken and not simply the first one.
        var flower = SceneTree.Current.FindAll<Strewn>().SelectMany(strip => strip.Node.Children)
            .First(thing => thing.Name == "Flower" && Fingers.IsOnScreen(thing));
        game.Tap(flower);
        game.Advance(0.1f);
        Assert.That(game.Sounds, Does.Contain("World_Flower"));
    }

    [Test]
    public void TheTreeShowsTheEggsThatWait()
    {
        using var game = new HeadlessGame();
        game.StartInWorld(District.MainStreet);
        var tree = SceneTree.Current.FindAll<WorldEggTreeController>().Single();

        // Eleven eggs light only five nodes while the text still gives the full number. Zero comes
        // between the two other counts, so that eggs must be switched off and then on again by the
        // same tree.
        foreach (var (eggs, shown) in new[] { (11, 5), (0, 0), (2, 2) })
        {
            // The count is changed behind the tree's back, without any signal from the test, so
            // the tree has to notice it by itself within the 2.1 seconds.
            SaveUtil.Rewards.Eggs = eggs;
            game.Advance(2.1f);
            Assert.That((tree.Eggs.Count(egg => egg.IsActive), tree.EggText.Content), Is.EqualTo((shown, $"{eggs}")));
            Assert.That(tree.Button.BackgroundImage!.Color == tree.LockedColor, Is.EqualTo(eggs == 0));
        }
    }

    [Test]
    public void ACanvasShowsItsOwnPictureUntilThatIsDeleted()
    {
        using var game = new HeadlessGame();
        game.StartInWorld(District.Cave);
        var id = ColoringSerialization.GenerateFreeDrawId();
        var file = Path.Combine(game.DataFolder, "red.png");
        File.WriteAllBytes(file, Texture.FromPixels(1, 1, [255, 0, 0, 255]).EncodePng());
        // The picture is entered in the history before its id is put on the wall, so that the
        // canvas finds a file for that id when the camera arrives.
        Managers.ArtOrganizer.AddToArtWorkSaveHistory(id, file, file);
        Managers.ArtOrganizer.SetWorldCanvasInfo("Wall1", id);

        game.LookAt(new(34, 5, -15));
        Assert.That((IsRed("Wall1"), IsRed("Wall2")), Is.EqualTo((true, false)));

        var blank = ColoringSerialization.GenerateFreeDrawId();
        Managers.ArtOrganizer.SetWorldCanvasInfo("Wall1", blank);
        var sheet = ColoringSerialization.GetColoringSavePath(blank);
        // This save data holds no effects, which makes it the blank sheet of the assertion below;
        // the test of the next days puts one effect into its data to get a drawn picture.
        ColoringSerialization.WriteJsonToDisk(RecordJson.Write(new ColoringSaveData()), sheet);
        Managers.ArtOrganizer.AddToArtWorkSaveHistory(blank, sheet, file);
        GoAwayAndBack();
        Assert.That(IsRed("Wall1"), "a sheet that has stayed blank takes nothing off the wall");

        // With the file gone from the disk too, the canvas must fall back to its default sprite.
        // The texture is compared by reference, so an equal copy would not pass.
        Managers.ArtOrganizer.RemoveFromArtWorkSaveHistory(id, ColoringType.FreeDraw, removeFromDisk: true);
        GoAwayAndBack();
        Assert.That(IsRed("Wall1"), Is.False);
        Assert.That(Canvas("Wall1").CanvasMaterial!.GetTexture("_Picture"), Is.SameAs(Canvas("Wall1").DefaultSprite!.Texture));

        void GoAwayAndBack()
        {
            // The view drops forty units below the cave and returns. What the wall shows is
            // therefore judged after a fresh arrival, not from a texture that stayed in view.
            game.LookAt(new(34, -35, -15));
            game.LookAt(new(34, 5, -15));
        }

        // The pattern with var matches whatever it is given and only names the projected point,
        // which keeps this a single expression. The colour is read from the rendered picture, so a
        // canvas that is hidden or off the screen does not count as red even if its material is.
        bool IsRed(string canvas) =>
            WorldEnvironment.S_Env_Camera!.WorldToViewport(Canvas(canvas).Node.Position) is var place
            && game.ColorAt(place.X, place.Y) == "FF0000";
    }

    [Test]
    public void APictureThatGaveWayToABlankSheetHangsAgainOnTheNextDays()
    {
        string folder;
        using (var game = new HeadlessGame())
        {
            game.Start("ErrorRecovery");
            game.Until(() => Launch.IsIdle);
            ColoringSerialization.WriteJsonToDisk(
                RecordJson.Write(new ColoringSaveData { Effects = [new()] }), ColoringSerialization.GetColoringSavePath("fd_sun"));
            SafeFile.Write(ColoringSerialization.GetThumbnailPath("fd_sun"), Texture.Create(4, 3).EncodeJpeg(90));
            Managers.ArtOrganizer.Refresh();
            // The first picture hangs for no time at all before fd_blank replaces it. Nothing is
            // saved under fd_blank, so the following days can only show a sprite if the earlier
            // picture comes back.
            Managers.ArtOrganizer.SetWorldCanvasInfo("Wall1", "fd_sun");
            Managers.ArtOrganizer.SetWorldCanvasInfo("Wall1", "fd_blank");
            game.Advance(1);
            // The copy is taken while the game still runs, before the using block disposes it, so
            // the next day starts from what had reached the disk by then.
            folder = game.CopyAsKilled();
        }

        // Both days run on the same folder. Day 3 reads what day 2 left behind, so a picture that
        // came back once but was not kept would fail there.
        for (var day = 2; day <= 3; day++)
        {
            using var game = new HeadlessGame(dataFolder: folder);
            game.Start("ErrorRecovery");
            game.Until(() => Launch.IsIdle);
            Assert.That(Managers.ArtOrganizer.GetWorldCanvasSprite("Wall1"), Is.Not.Null, $"on day {day}");
            game.Advance(1);
        }

        Directory.Delete(folder, true);
    }

    [TestCase("Gallery1", "CanvasSelectionDialog", TestName = "A canvas on a house asks what to draw")]
    [TestCase("GlowStudio", "GlowBrowser", TestName = "The glowing canvas leads straight to the glowing pages")]
    public void Pressing(string canvas, string shown)
    {
        using var game = new HeadlessGame();
        // Assigning to the discard lets a conditional expression stand as a statement. The glowing
        // canvas is the one case in the cave; the other is looked for on the main street at x 93.
        _ = canvas == "GlowStudio" ? game.StartInWorld(District.Cave, x: 0) : game.StartInWorld(District.MainStreet, x: 93);
        game.Tap(Canvas(canvas).Node);
        game.Advance(5);
        Assert.That(Launch.IsShowing(shown) || Managers.DialogManager.IsActiveUI(shown));
    }

    [Test]
    public void AHintComesBackAfterTwoDialogsAndGoesWithTheStreet()
    {
        using var game = new HeadlessGame();
        var hints = game.StartInWorld(District.MainStreet).ExplorePrompt!;
        (bool Upper, bool Lower) Seen() => (IsSeen(hints.UpperPrompt.Node), IsSeen(hints.LowerPrompt.Node));
        // A hint may be hidden by switching its node off or by fading its group to zero, and
        // either counts as unseen.
        static bool IsSeen(Node hint) => hint.IsActive && hint.Get<CanvasGroup>().Alpha > 0;

        hints.ShowPrompt(upper: true);
        // Hiding twice and showing once must bring the hint back: visibility is a plain switch and
        // does not count how many dialogs are open. Only the upper hint returns, because only that
        // one was asked for.
        hints.SetVisibility(false);
        hints.SetVisibility(false);
        Assert.That(Seen(), Is.EqualTo((false, false)));
        hints.SetVisibility(true);
        Assert.That(Seen(), Is.EqualTo((true, false)));

        game.LookAt(new(30, 62, -15));
        game.Advance(3);
        Assert.That(Seen(), Is.EqualTo((false, false)));
    }

    /// <summary>
    /// The numbers are the camera's x and then the tap as fractions of the screen. They depend on
    /// how the district is laid out, so furniture that is moved needs new ones here.
    /// </summary>
    [TestCase("WorldMainStreet", -54, 0.3f, 0.36f, TestName = "The lake splashes")]
    [TestCase("WorldMainStreet", -54, 0.27f, 0.48f, TestName = "So do its waterfalls")]
    [TestCase("WorldCave", -28, 0.38f, 0.62f, TestName = "So do the basins of the cave")]
    [TestCase("WorldMainStreet", -52, 0.7f, 0.69f, TestName = "So does the tank of the fish")]
    public void Water(string district, float x, float screenX, float screenY)
    {
        using var game = new HeadlessGame();
        game.StartInWorld(District.Named(district)!, x);
        game.Tap(screenX, screenY);
        game.Step(3);
        // Three steps are few enough that the splash node still exists when it is looked for.
        // Sound and drops are checked together, since either could fail alone.
        Assert.That((game.Sounds.Any(sound => sound.StartsWith("World_Splash")), HeadlessGame.Find("WaterSplash") != null),
            Is.EqualTo((true, true)));
    }

    [TestCase("WorldClouds", 8, 0.44f, 0.26f, "World_Keys", TestName = "The planks of a bridge sound")]
    [TestCase("WorldClouds", -14, 0.215f, 0.61f, "Cloud_Pinwheel", TestName = "A pinwheel whirls")]
    [TestCase("WorldSpace", 6, 0.312f, 0.435f, "World_Beeps", TestName = "A saucer beeps")]
    [TestCase("WorldNeighborhood", 47, 0.5f, 0.65f, "World_Tree", TestName = "A tree behind the fence rustles")]
    [TestCase("WorldNeighborhood", -25, 0.5f, 0.5f, "World_Knock", TestName = "A log for the fire knocks")]
    public void Toylike(string district, float x, float screenX, float screenY, string heard)
    {
        using var game = new HeadlessGame();
        game.StartInWorld(District.Named(district)!, x);
        game.Tap(screenX, screenY);
        game.Advance(0.2f);
        Assert.That(game.Sounds, Has.Some.StartsWith(heard));
    }

    [TestCase(2.8f, 0, TestName = "A finger that rests on a sign for long has tapped it")]
    [TestCase(0.5f, 0.02f, TestName = "So has one that slips")]
    public void SlowTap(float seconds, float slip)
    {
        using var game = new HeadlessGame();
        game.StartInWorld(District.MainStreet, x: 50);
        // The place of the sign comes in pixels, and dividing by the screen size turns it into the
        // fractions that Drag takes. The slip is added to both axes.
        var sign = Fingers.PlaceOf(HeadlessGame.Find("ElevatorSign/Head")!) / game.App.Get<Screen>().Size;
        game.Drag(seconds, sign, sign + new Vector2(slip));
        game.Advance(1);
        Assert.That(Managers.DialogManager.GetDialog(Elevator_Ctrl.DialogName), Is.Not.Null);
    }

    // The view reaches 8 to each side and 5 up and down, less the margin of 1.
    [TestCase("", 0, 0, TestName = "In the open a seeking camera rests on its target")]
    [TestCase("-2 0", 5.5f, 0, TestName = "It keeps clear of a wall")]
    [TestCase("-2 0, 3 0", 5.5f, 0, TestName = "Of two walls the left one counts")]
    [TestCase("3 0, -4.5 -2", -4.5f, 2.5f, TestName = "The floor is sought from where the wall has put it")]
    public void Seeking(string walls, float x, float y)
    {
        using var game = new HeadlessGame();
        // Dropping empty entries makes the empty string give no walls at all, instead of one box
        // with a broken position. The appended 0 completes each pair to a position in three
        // dimensions.
        var boxes = walls.Split(", ", StringSplitOptions.RemoveEmptyEntries)
            .Select(wall => $"""<Node layer="9" position="{wall} 0"><FlatBox size="1 1" /></Node>""");
        game.Write("Walls.xml", $"<Node>{string.Concat(boxes)}</Node>");
        game.Spawn("Walls");
        var eye = new Node("Eye") { Position = new(9, 9, 0) };
        eye.Add(new Camera { IsOrthographic = true, Size = 5 });
        // Bit 9 of the mask matches layer 9 of the boxes above; if the two differed, the camera
        // would see no walls and rest on its target.
        eye.Add(new SeekingCamera { Target = new("Target"), TerrainMask = 1 << 9 });

        game.Advance(3);

        // A box at -2 ends at -1.5, and adding 8 - 1 gives x 5.5. In the last case the wall at 3
        // begins at 2.5, which puts x at -4.5. The box there has its top at -1.5, so y is -1.5 + 5
        // - 1 = 2.5. Seen from x 0 that box would not lie below the camera.
        Assert.That(Vector3.Distance(eye.Position, new(x, y, -10)), Is.LessThan(0.05f), $"{eye.Position}");
    }

    /// <summary>
    /// Single throws when no canvas or more than one has the id, so a test never goes on with the
    /// wrong one.
    /// </summary>
    private static WorldCanvas Canvas(string id) =>
        SceneTree.Current.FindAll<WorldCanvas>().Single(canvas => canvas.CanvasId == id);
}
