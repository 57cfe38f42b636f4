/*
 * Drives the pets map through a headless game: what it shows, where its way back leads, and how a
 * tapped island becomes the home of a pet. Open starts each test on the ActivityMap and Close
 * disposes of the game. Visit hands the map its destination data, goes there and lets it play for
 * a moment. Arrive is the wait behind each journey. The tests then read the zones through Map,
 * which holds only while the pets map is the current location.
 */
namespace Pelmora.Tests.Pets;

public sealed class PetsMapTests
{
    private HeadlessGame _game = null!;

    private static PetsMapLocation Map => Managers.LocationManager.GetCurrentLocation<PetsMapLocation>()!;

    [SetUp]
    public void Open()
    {
        _game = new(320, 200);
        // The cave is a stub with nothing but a Ledge in it, enough to travel to and back from. It
        // is written before Start, so it is there when a test goes to HabitatCave.
        _game.Write("fixture/HabitatCave.xml", "<Scene><Node><Ledge /></Node></Scene>");
        _game.Start("ActivityMap");
        Arrive("ActivityMap");
    }

    [TearDown]
    public void Close() => _game.Dispose();

    [TestCase(0, "PetsLobby_Intro")]
    [TestCase(3, "PetsLobby_HaveEgg")]
    public void TheHatcheryRisesOnlyForEggs(int eggs, string said)
    {
        SaveUtil.Rewards.Eggs = eggs;
        Visit(chooseHome: false, "");
        var hatchery = Map.Zones.Single(zone => zone.Id == "Hatchery");
        // A hidden badge reads as "0" here, so with no eggs the test accepts either a hidden badge
        // or one that says 0. With 3 eggs it has to be active and say 3.
        Assert.That(hatchery.Badge!.Node.IsActive ? hatchery.Badge.TextBox.Content : "0", Is.EqualTo($"{eggs}"));
        Assert.That(hatchery.Node.IsActive, Is.EqualTo(eggs > 0));
        // The whole list is compared, so a second greeting or a repeat fails as well.
        Assert.That(_game.Sounds.Where(sound => sound.StartsWith("PetsLobby")), Is.EqualTo([said]));
    }

    [TestCase("World")]
    [TestCase("ActivityMap")]
    [TestCase("LabMap")]
    public void TheWayBackLeadsToWhereTheChildHasSetOut(string start)
    {
        Managers.LocationManager.GoTo(start);
        Arrive(start);
        Visit(chooseHome: false, "");
        Managers.LocationManager.GoTo("HabitatCave");
        Arrive("HabitatCave");
        Managers.LocationManager.GoBack();
        Arrive("PetsMap");
        Managers.LocationManager.GoBack();
        Arrive(start);
    }

    [Test]
    public void TheNumberOfEggsLeadsToThemAndFromThereTheWayBackToTheStudio()
    {
        SaveUtil.Rewards.Eggs = 2;
        Visit(chooseHome: false, "");
        _game.Advance(2);
        _game.Tap(Map.Zones.Single(zone => zone.Id == "Hatchery").Badge!.TextBox.Node);
        Arrive("Hatchery");
        // The badge led straight to the hatchery, and one step back goes to the ActivityMap, not
        // to the pets map in between.
        Managers.LocationManager.GoBack();
        Arrive("ActivityMap");
    }

    [TestCase(true, true, TestName = "A pet moves to the island that is tapped")]
    [TestCase(false, true, TestName = "A pet that was named for something else does not move")]
    [TestCase(true, false, TestName = "An unknown pet gets no home, and the bar stays")]
    public void ChoosingAHome(bool chooseHome, bool isKnown)
    {
        var pet = PetBuilder.GenerateDefaultPet();
        if (isKnown)
            Managers.PetBuilder.AddUserPet(pet, save: false);
        Visit(chooseHome, pet.Id);
        // The error is expected only for the pet that was not added to the PetBuilder.
        if (!isKnown)
            _game.ExpectError($"No pet definition found for petId = {pet.Id}!");
        // Both must hold for a move: (true, true) gives the pet a home, while either of the other
        // cases leaves the navigation bar up and the cave without the pet.
        var moves = chooseHome && isKnown;
        Assert.That(Map.PetTarget.FindInChildren<Character>() != null, Is.EqualTo(moves));
        Assert.That(Managers.DialogManager.IsActiveUI("NavigationDialog"), Is.EqualTo(!moves));
        Assert.That(Managers.DialogManager.IsActiveUI("QuickNavDialog"), Is.EqualTo(!chooseHome));

        _game.Tap(Map.Zones.Single(zone => zone.Id == "HabitatCave").Collider.Node);
        Arrive("HabitatCave");
        List<string> dwellers = [];
        Managers.PetBuilder.FindPetIdsForHabitat("HabitatCave", dwellers);
        Assert.That(dwellers.Contains(pet.Id), Is.EqualTo(moves));
        // The cave is told whom to show only after a move; otherwise the entry is an empty string.
        Assert.That(Managers.LocationManager.CurrentLocation!.LocationStateInfo.Get(DestinationKey.FocusPet),
            Is.EqualTo(moves ? pet.Id : ""));
    }

    [Test]
    public void APetThatHasYetToChooseHoldsNobody()
    {
        var pet = PetBuilder.GenerateDefaultPet();
        Managers.PetBuilder.AddUserPet(pet, save: false);
        Visit(chooseHome: true, pet.Id);
        _game.Advance(30);
        Assert.That(_game.Sounds.Count(sound => sound == "PetsLobby_ChooseHome"), Is.EqualTo(2),
            "a child that only looks is told again");
        _game.Press("Escape");
        Arrive("ActivityMap");
    }

    private void Visit(bool chooseHome, string petId)
    {
        // The data belongs to the coming journey, so both entries are set before GoTo. Both are
        // written on each visit, so nothing from an earlier one is left in them.
        Managers.LocationManager.SetDestinationData(DestinationKey.ChooseHome, chooseHome);
        Managers.LocationManager.SetDestinationData(DestinationKey.PetId, petId);
        Managers.LocationManager.GoTo("PetsMap");
        Arrive("PetsMap");
        _game.Advance(3);
    }

    private void Arrive(string location) => _game.Until(() => Launch.IsShowing(location) && Launch.IsIdle);

    /// <summary>
    /// Controller of the stub cave, found by the element name in the fixture. Its Parent is the map
    /// that GoBack is expected to reach from there.
    /// </summary>
    public sealed class Ledge : LocationController
    {
        public override string Parent => "PetsMap";
    }
}
