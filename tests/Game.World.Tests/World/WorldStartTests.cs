/*
 * Plays visits to the world in a headless game and checks where the camera begins, what is loaded
 * and what carries over from one visit to the next. Every test gets a game of its own, on a set
 * clock and brought up in the ErrorRecovery location. What a visit should find, in static fields
 * or in the save, is written before Go opens the world. Leaving through Go and coming back makes
 * the next visit, so state that outlives the world shows itself there.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Files;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.World;

/// <summary>Where the world begins, and what it remembers.</summary>
public sealed class WorldStartTests
{
    private HeadlessGame _game = null!;

    /// <summary>
    /// Read anew at each use, because the static is null while another location is open; a
    /// reference kept across Go would belong to the visit before.
    /// </summary>
    private static WorldEnvironment World => WorldEnvironment.S_World_Environment!;

    [SetUp]
    public void Begin()
    {
        _game = new();
        _game.App.Clock.SetUtc(new(2026, 10, 20, 10, 0, 0));
        _game.Start("ErrorRecovery");
        _game.Until(() => Launch.IsShowing("ErrorRecovery") && Launch.IsIdle);
    }

    [TearDown]
    public void End() => _game.Dispose();

    [Test]
    public void TheNextVisitBeginsWhereTheLastOneEnded()
    {
        Go("World");
        _game.LookAt(new(60, -35, -15));
        Go("BookBrowser");
        // Proves that the world was really closed, so the place found below was remembered and not
        // just left standing.
        Assert.That(WorldEnvironment.S_World_Environment, Is.Null);
        Go("World");
        Assert.That(Vector3.Distance(World.CameraPosition, new(60, -35, -15)), Is.LessThan(0.01f));
        Assert.That(Managers.MusicManager.CurrMusic, Is.EqualTo(MusicId.Music_World_Cave));
    }

    /// <summary>
    /// The remembered place lies in WorldCave, as the last two cases show, so any other district
    /// means that it was overridden. A focus point that was used is left empty; one that was passed
    /// over or is unknown keeps its value.
    /// </summary>
    [TestCase(PetActivityType.None, "", "Space", "WorldSpace", "", TestName = "A focus point overrides the remembered place")]
    [TestCase(PetActivityType.Wash, "", "", "WorldClouds", "", TestName = "So does the station of an activity")]
    [TestCase(PetActivityType.None, "Nowhere", "Space", "WorldCave", "Space",
        TestName = "A station's id, even an unknown one, leaves the focus point unused")]
    [TestCase(PetActivityType.None, "", "Nowhere", "WorldCave", "Nowhere", TestName = "An unknown focus point changes nothing")]
    public void StartPlace(PetActivityType activity, string stationId, string focusPoint, string district, string focusPointLeft)
    {
        // All of these are static, so each case sets every one of them, also the empty ones, and
        // does so before the world opens.
        WorldEnvironment.CameraLocation = new(60, -35, -15);
        (WorldEnvironment.S_ReturnActivity, WorldEnvironment.S_ReturnActivityID, WorldEnvironment.S_WorldFocusPointID) =
            (activity, stationId, focusPoint);
        Go("World");
        Assert.That(World.LoadedScenes, Is.EqualTo([district]));
        // X is zeroed on the camera's side, so only height and depth are compared, not how far
        // along the district the view begins.
        Assert.That(World.CameraPosition with { X = 0 },
            Is.EqualTo(new Vector3(0, District.Named(district)!.Landing.Y, District.ViewDepth)));
        Assert.That((WorldEnvironment.S_ReturnActivity, WorldEnvironment.S_WorldFocusPointID),
            Is.EqualTo((PetActivityType.None, focusPointLeft)));
    }

    [Test]
    public void WhatIsSaidOfAPictureIsHeardToItsEnd()
    {
        SoundId praise = "Coloring_Finished";
        Managers.SoundManager.PlaySound(praise);
        var start = _game.App.Clock.Seconds;
        // Calls GoTo directly, because Go would first wait for the world to be idle. That time
        // would count as well and could hide a line that was cut short.
        Managers.LocationManager.GoTo("World");
        _game.Until(() => Managers.SoundManager.LineNow != praise);
        Assert.That(_game.App.Clock.Seconds - start,
            Is.GreaterThanOrEqualTo(Managers.SoundManager.GetAudioLength(praise) - 0.1f));
    }

    /// <summary>
    /// Three and four sessions stand on either side of the limit; the tutorial counts as seen in
    /// both, so only the session count differs.
    /// </summary>
    [TestCase(3, false)]
    [TestCase(4, true)]
    public void OnlyAChildWhoKnowsTheWorldBeginsSomewhereElseEachTime(int sessions, bool varies)
    {
        Managers.SaveManager.SaveFile!.SeenTutorials.Add("PixelArtMoveWorldTutorial");
        Managers.SaveManager.DeviceSave.SessionCount = sessions;
        var places = new HashSet<float>();
        for (var visit = 0; visit < 6; visit++)
        {
            // Without this reset each visit would begin where the last one ended, and the places
            // could not vary.
            WorldEnvironment.CameraLocation = Vector3.Zero;
            Go("World");
            places.Add(World.CameraPosition.X);
            Go("ErrorRecovery");
        }

        // Six visits to the same X leave one entry in the set. The message lists the places if the
        // check fails.
        Assert.That(places.Count > 1, Is.EqualTo(varies), string.Join(" ", places));
    }

    [Test]
    public void AClassBeginsAtTheBooksAndAgainAfterEachTitle()
    {
        Preferences.Current.Set("EDUCATION_ACCOUNT", "TRUE");
        Managers.AccountManager.IsCredentialAuthenticated = true;
        // With this tutorial seen and four sessions the start would otherwise vary, so arriving at
        // the books shows that the class takes precedence.
        Managers.SaveManager.SaveFile!.SeenTutorials.Add("PixelArtMoveWorldTutorial");
        Managers.SaveManager.DeviceSave.SessionCount = 4;
        var books = new Vector3(30, 5, -15);
        Go("TitleSplash");
        Go("World");
        Assert.That(World.CameraPosition, Is.EqualTo(books));

        // Between two titles a class keeps its place like anybody else; only the title below sends
        // it back to the books.
        _game.LookAt(new(60, -35, -15));
        Go("BookBrowser");
        Go("World");
        Assert.That(Vector3.Distance(World.CameraPosition, new(60, -35, -15)), Is.LessThan(0.01f));

        Go("TitleSplash");
        Go("World");
        Assert.That((World.CameraPosition, World.LoadedScenes.Single()), Is.EqualTo((books, "WorldMainStreet")));
    }

    /// <summary>
    /// The limit lies between these two: 34 pictures a second count as slow, 35 do not.
    /// </summary>
    [TestCase(34, true)]
    [TestCase(35, false)]
    public void ASlowComputerDoesWithoutTheSecondLight(int picturesASecond, bool isSlow)
    {
        Draw(picturesASecond);
        Go("World");
        // The light is still on at first even for the slow case, since the verdict only comes
        // during the three seconds that follow.
        Assert.That(World.DirectionalLight2.Enabled);
        _game.Advance(3);
        Assert.That((Managers.SaveManager.DeviceSave.IsLowEndDevice, World.DirectionalLight2.Enabled),
            Is.EqualTo((isSlow, !isSlow)));

        // The next visit begins with what is known, and measures again.
        Go("ErrorRecovery");
        // Now the pictures come fast in both cases. A computer found slow still begins without the
        // light, and gets it back after the new measurement.
        Draw(60);
        Go("World");
        Assert.That(World.DirectionalLight2.Enabled, Is.EqualTo(!isSlow));
        _game.Advance(3);
        Assert.That((Managers.SaveManager.DeviceSave.IsLowEndDevice, World.DirectionalLight2.Enabled), Is.EqualTo((false, true)));

        static void Draw(int picturesASecond)
        {
            // Fills the record with 600 pictures of equal length; at 34 a second each lasts about
            // 0.029 s, some 17.6 s together.
            for (var i = 0; i < 600; i++)
                FrameRate.Current.Add(1.0 / picturesASecond);
        }
    }

    [TestCase(5)]
    [TestCase(485)]
    public void ANewPetArrivesBeforeTheHatchery(float lastHeight)
    {
        var definition = Managers.PetBuilder.GenerateRandomPet();
        Managers.PetBuilder.AddUserPet(definition, save: false);
        Managers.SaveManager.DeviceSave.RecentPets.Add(definition.Id);
        (Habitat_Environment.S_TargetPetId, Habitat_Environment.S_NewPet) = (definition.Id, true);
        // The two heights are far apart, yet both must end at the same view of the hatchery.
        WorldEnvironment.CameraLocation = new(-10, lastHeight, -15);
        Go("World");
        _game.Until(() => _game.Sounds.Contains("World_NewFriend") && _game.Sounds.Contains("Open_Pet_Spawn"), 3);
        _game.Advance(2);
        var pet = World.GetCharacter(definition.Id)!;
        // Checked while the camera is still locked; the wait below then expects it to be released
        // and the pet to act by itself.
        Assert.That((World.CameraMovementDisabled, World.CameraPosition), Is.EqualTo((true, new Vector3(47, 3.2f, -9.5f))));
        Assert.That(Fingers.IsOnScreen(pet.Node) && WorldEnvironment.SceneLoaded("WorldMainStreet"));

        _game.Until(() => !World.CameraMovementDisabled && pet.IsBehaviorEnabled, 5);
        Assert.That(Habitat_Environment.S_NewPet, Is.False, "it is new only once");
    }

    [Test]
    public void AToyThatWasSavedOutsideEveryDistrictStandsWhereItBegan()
    {
        Go("World");
        var toy = SceneTree.Current.FindAll<PersistentWorldPositionEnvObj>().First(one => one.PersistToDisk);
        // Id and place are copied before leaving, because the next visit is searched for the toy
        // by its id.
        var (id, home) = (toy.Id, toy.EnvObj.MoveTarget.Position);
        Go("ErrorRecovery");
        // Written while the world is closed, so that the next visit reads it as the saved place.
        Managers.SaveManager.WorldSave.UpdateWorldVectorEntry(id, new(0, -500, 5));
        Go("World");
        Assert.That(SceneTree.Current.FindAll<PersistentWorldPositionEnvObj>()
            .Single(one => one.Id == id).EnvObj.MoveTarget.Position, Is.EqualTo(home));
    }

    [Test]
    public void TheWorldWearsTheSeasonAndHasItsStateSaved()
    {
        Go("World");
        Assert.That(SceneTree.Current.FindAll<Sprite>().Where(picture => picture.Node.Name == "Toy")
            .Select(toy => Fingers.IsOnScreen(toy.Node)), Has.Some.True);
        var saves = Managers.SaveManager;
        saves.WorldSave.AddWorldIntEntry("Fountain", 1);
        // Nothing here asks for a save; the world has to write the file by itself within 11
        // seconds.
        _game.Until(() => File.ReadAllText(saves.WorldFilePath).Contains("\"Fountain\""), 11);
    }

    private void Go(string location)
    {
        // GoTo only sets the change going, so the game is run until the location shows and nothing
        // is left to load.
        Managers.LocationManager.GoTo(location);
        _game.Until(() => Launch.IsShowing(location) && Launch.IsIdle);
    }
}
