/*
 * Tests the habitats as places to arrive at, act in and leave: travel, the activity menu, pets'
 * wishes, the saved layout and the photos on show. Tests that need particular pets start a
 * HeadlessGame and hatch or remove them, while the others open a habitat directly as a Playtime. A
 * change of location takes game time, so journeys are followed by Arrive, and the habitat is
 * looked up again afterwards. Data for a destination must be set before the journey to it begins.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Scenes;
using Pelmora.WorldProps.Habitats.Jungle;
using Pelmora.WorldProps.Habitats.Toys;

namespace Pelmora.Tests.WorldProps;

public sealed class HabitatTests
{
    /// <summary>
    /// The damaged-file test plants its text here before the beach is first visited, and expects
    /// the path to be free afterwards.
    /// </summary>
    private static string BeachFile => Data.PDP_PATH + "GameSave/HabitatSave_HabitatBeach.txt";

    [TestCase("HabitatBeach")]
    [TestCase("HabitatJungle")]
    [TestCase("HabitatCave")]
    public void APetSailsThereAndASignLeadsBackToTheWorld(string habitat)
    {
        using var game = new HeadlessGame();
        var pet = game.StartInWorld(District.MainStreet).Characters[0].Id;
        Managers.ActivityLauncher.LaunchActivity(
            new(Pelmora.Navigation.Launching.ActivityLauncherType.Travel) { CharacterId = pet });
        Arrive(game, "PetsMap");
        game.Advance(4);
        game.Tap(Managers.LocationManager.GetCurrentLocation<PetsMapLocation>()!.Zones.Single(zone =>
            zone.Id == habitat).Collider.Node);
        Arrive(game, habitat);
        game.Advance(6);
        var traveller = EnvironmentMap.OfHabitat!.GetFocusedPet()!;
        Assert.That((traveller.Id, traveller.Node.IsActive, Camera.Main!.Sees(new(traveller.Node.Position, Vector3.One))),
            Is.EqualTo((pet, true, true)));

        // What it plays there has a sign in the clouds, to which the way home does not lead.
        Managers.ActivityLauncher.LaunchActivity(
            new(Pelmora.Navigation.Launching.ActivityLauncherType.PetWash) { CharacterId = pet });
        Arrive(game, "PetWash");
        Managers.LocationManager.GoBack();
        Arrive(game, habitat);
        traveller = EnvironmentMap.OfHabitat!.GetFocusedPet()!;
        // The pet is switched off so that it cannot catch the tap. The camera is then moved to the
        // X of the sign, which puts the sign in the middle of the screen, at 0.5.
        traveller.Node.IsSwitchedOn = false;
        Camera.Main.Node.XPositionSet(HeadlessGame.Find("WayHome")!.Position.X);
        game.Tap(0.5f, 0.58f);
        Arrive(game, "World");
        Assert.That(Managers.LocationManager.SceneLoaded("WorldMainStreet"));
    }

    [Test]
    public void WithoutAPetAndAnEggTheMenuLeadsToTheHatchery()
    {
        using var game = new HeadlessGame();
        game.Start("ErrorRecovery");
        Arrive(game, "ErrorRecovery");
        Managers.LocationManager.GoTo("HabitatJungle");
        Arrive(game, "HabitatJungle");
        game.ThrowAway(() =>
        {
            SaveUtil.Rewards.Eggs = 0;
            // The ids are copied first, so that removing pets cannot disturb the loop that reads
            // them.
            foreach (var pet in Managers.PetBuilder.GetUserPetIds().ToArray())
                Managers.PetBuilder.Run(Managers.PetBuilder.RemoveUserPet(pet));
        });
        game.Advance(1);
        EnvironmentMap.OfHabitat!.SelectActivity(PetActivityType.Dress);
        Arrive(game, "Hatchery");
    }

    [Test]
    public void WhoWantsToDressACompanionIsAskedForAnotherPet()
    {
        using var game = new HeadlessGame();
        game.Start("ErrorRecovery");
        Arrive(game, "ErrorRecovery");
        FirstDay.Hatch(1);
        Managers.LocationManager.GoTo("HabitatJungle");
        Arrive(game, "HabitatJungle");
        game.Advance(2);
        var habitat = EnvironmentMap.OfHabitat!;
        habitat.FocusPet(habitat.Characters.First(pet => PetBuilder.IsCompanionPet(pet.Id)));
        game.Advance(2);
        // The second round shows that closing the dialog leaves the menu able to open it again.
        for (var times = 0; times < 2; times++)
        {
            habitat.ActivityDialog!.SelectActivity(PetActivityType.Dress);
            game.Until(() => Managers.DialogManager.IsActiveUI("PetSelectionDialog"), seconds: 5);
            game.Advance(1);
            Managers.DialogManager.GetDialog<PetSelectionDialog>("PetSelectionDialog")!.Close();
            game.Advance(2);
        }
    }

    [TestCase(PetActivityType.Feed, "PetFeed")]
    [TestCase(PetActivityType.Wash, "PetWash")]
    [TestCase(PetActivityType.Dress, "PetDressUp")]
    [TestCase(PetActivityType.Selfie, "PetSelfie")]
    public void TheMenuOfAPetTakesItToAnActivityAndItComesBack(PetActivityType activity, string location)
    {
        using var game = new HeadlessGame();
        game.Start("ErrorRecovery");
        Arrive(game, "ErrorRecovery");
        FirstDay.Hatch(1);
        // A companion will not do here, because choosing Dress for one opens the selection of
        // another pet instead of the activity.
        var pet = Managers.PetBuilder.GetUserPetIds().First(id => !PetBuilder.IsCompanionPet(id));
        // This must be set before GoTo. The habitat then focuses the pet on arrival and its menu
        // opens without a tap, which is what the test waits for.
        Managers.LocationManager.SetDestinationData(DestinationKey.FocusPet, pet);
        Managers.LocationManager.GoTo("HabitatJungle");
        Arrive(game, "HabitatJungle");
        game.Until(() => EnvironmentMap.OfHabitat!.ActivityDialog!.IsOpen);

        game.Tap(EnvironmentMap.OfHabitat!.ActivityDialog!.PetActivities.Single(button => button.Activity == activity).Node);
        Arrive(game, location);
        Managers.LocationManager.GoBack();
        Arrive(game, "HabitatJungle");
        game.Until(() => EnvironmentMap.OfHabitat!.GetFocusedPet()?.Id == pet);
    }

    [Test]
    public void InAHabitatPetsWishForNothingThatLeadsAwayForGood()
    {
        using var play = new Playtime("HabitatJungle");
        var habitat = (Habitat_Environment)play.Map;
        (habitat.RequestUpdateInterval, habitat.RequestDurationRange) = (0.1f, new(0.05f));
        HashSet<PetActivityType> wishes = [];
        play.Game.Advance(60);
        // 200 rounds of 0.1 seconds watch 20 seconds of play. The wishes are gathered in a set
        // because each look shows only those of the moment, and with the shortened times above
        // they change quickly.
        for (var times = 0; times < 200; times++)
        {
            play.Game.Advance(0.1f);
            wishes.UnionWith(habitat.Requests.Select(request => request.ActivityType));
        }

        // The subset alone would also hold if no wish had been seen, so more than two different
        // kinds are required as well.
        Assert.That(wishes, Is.SubsetOf([PetActivityType.Feed, PetActivityType.Dress, PetActivityType.Dance, PetActivityType.Wash,
            PetActivityType.Selfie]).And.Count.GreaterThan(2));
    }

    [TestCase(false, TestName = "On the way back a habitat is as it was left")]
    [TestCase(true, TestName = "From the map of islands a habitat is tidy again")]
    public void Layout(bool fromMap)
    {
        // Play begins in the cave, so that the beach is entered through ComeFromTheMap and its
        // tidy layout can be counted.
        using var play = new Playtime("HabitatCave");
        ComeFromTheMap();
        var count = play.Map.EnvObjects.Count;
        play.Drop(Starfish(), new(20, 1, 1));
        play.LookAt(HeadlessGame.Find("Castle")!);
        play.Game.Tap("Castle");
        play.Game.Advance(1);

        Managers.LocationManager.GoTo("PetsMap");
        Arrive(play.Game, "PetsMap");
        // The way back is pointed at the beach. Both cases thus go from the map to the beach, and
        // differ in whether FromOverworld is set.
        Managers.LocationManager.CurrentLocation!.BackLocationOverride = "HabitatBeach";
        if (fromMap)
            ComeFromTheMap();
        else
            Managers.LocationManager.GoBack();
        Arrive(play.Game, "HabitatBeach");

        // The starfish was dropped at X = 20, and its own place is at X = -13. Going back keeps
        // the 20, and coming from the map restores the -13.
        Assert.That(Starfish().Node.Position.X, Is.EqualTo(fromMap ? -13 : 20).Within(0.2f));
        Assert.That(SceneTree.Current.Find<HabitatTapToCycle>()!.Objects[^1].IsActive, Is.EqualTo(!fromMap));
        Assert.That(play.Map.EnvObjects, Has.Count.EqualTo(count), "nothing doubled, nothing lost");

        // It is known by its state data and looked up anew at each call, because the map is
        // another one after a journey. Single also fails if it was doubled or lost.
        EnvObject Starfish() => play.Map.EnvObjects.Single(thing => thing.GenerateObjectData().StateData == "1,3");

        void ComeFromTheMap()
        {
            Managers.LocationManager.SetDestinationData(DestinationKey.FromOverworld, true);
            Managers.LocationManager.GoTo("HabitatBeach");
            Arrive(play.Game, "HabitatBeach");
        }
    }

    /// <summary>
    /// The first text is JSON that breaks off in the middle, the second is valid JSON but a list
    /// where an object is expected.
    /// </summary>
    [TestCase("{ \"Objects\": [ { \"Prefab\": \"Sh")]
    [TestCase("[1, 2]")]
    public void ADamagedFileIsSetAsideAndTheDefaultLayoutShows(string text)
    {
        using var play = new Playtime("HabitatCave");
        Directory.CreateDirectory(Path.GetDirectoryName(BeachFile)!);
        File.WriteAllText(BeachFile, text);
        Managers.LocationManager.GoTo("HabitatBeach");
        Arrive(play.Game, "HabitatBeach");

        play.Game.ExpectError("there is nothing to take its place");
        Assert.That(play.Map.EnvObjects.OfType<HabitatImageTint>(), Is.Not.Empty);
        // Exactly one file with that name at its start may be left, holding the text unchanged. As
        // the old path is also free, the file was moved and not copied.
        Assert.That(Directory.GetFiles(Data.PDP_PATH, "HabitatSave_HabitatBeach*", SearchOption.AllDirectories)
            .Select(File.ReadAllText), Is.EqualTo([text]));
        Assert.That(File.Exists(BeachFile), Is.False);
    }

    [Test]
    public void TheJungleShowsTheTwoNewestPhotos()
    {
        using var play = new Playtime("HabitatJungle");
        // Each photo has a width of its own, by which it is recognised in its frame later.
        foreach (var width in (int[])[8, 16, 32])
        {
            Managers.MediaOrganizer.SaveMedia(MediaType.PetPortrait, Texture.Create(width, 8), true, 90, $"pet{width}");
            play.Game.Advance(1.1f);
        }

        play.LeaveAndReturn();
        var shown = ((HabitatJungle_Environment)play.Map).ArtworkFrames.Select(frame => frame.Node.IsActive
            ? frame.Artwork!.Picture!.Size.X
            : 0);
        // The newest photo comes first: 32, then 16. The oldest, 8 wide, is not shown, and 0
        // stands for a frame that is switched off.
        Assert.That(shown, Is.EqualTo([32, 16, 0, 0, 0]));
    }

    /// <summary>
    /// Both conditions must hold at once: a location can already be showing while the launcher is
    /// still busy, and the next step of a test needs it idle.
    /// </summary>
    private static void Arrive(HeadlessGame game, string location) =>
        game.Until(() => Launch.IsShowing(location) && Launch.IsIdle);
}
