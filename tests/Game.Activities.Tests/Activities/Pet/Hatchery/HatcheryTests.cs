using System.Numerics;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;
using Pelmora.Frame;
using Pelmora.Pets;
using Pelmora.Activities.Pet.Hatchery;
using Pelmora.Pets.Names;
using Pelmora.Save;

namespace Pelmora.Tests.Activities.Pet.Hatchery;

/// <summary>From the egg to the pet, as a child goes through it.</summary>
public sealed class HatcheryTests
{
    private HeadlessGame _game = null!;
    private HatcheryLocation _hatchery = null!;
    private int _pets;

    [SetUp]
    public void Begin()
    {
        _game = new(320, 200);
        _game.Start("Hatchery", new Dictionary<string, string> { ["MiscSaveTo"] = "Gift" });
        _game.Until(() => Managers.LocationManager.GetCurrentLocation<HatcheryLocation>() is { IsActive: true });
        _hatchery = Managers.LocationManager.GetCurrentLocation<HatcheryLocation>()!;
        _pets = OwnPets();
    }

    [TearDown]
    public void End() => _game.Dispose();

    [Test]
    public void APetHatchesInTheColoursOfItsEgg()
    {
        Reach("HatcheryConfirmDialog");
        _hatchery.SetBaseColor(Color.Hex("FFD43B"));
        _game.Tap("Ready");
        Reach("ColoringHud");
        _game.Drag(0.3f, new Vector2(0.42f, 0.6f), new Vector2(0.58f, 0.6f));
        _game.Tap("Ready");
        // The leaves need nobody's help, and the first taps come too early.
        for (var taps = 0; !_hatchery.Egg!.Hatched && taps < 40; taps++)
        {
            _game.Tap(0.5f, 0.5f);
            _game.Advance(0.5f);
        }

        _game.Until(() => OwnPets() > _pets);
        var pet = Managers.PetBuilder.GetLatestUsesrPet()!;
        var skin = Managers.PetBuilder.Skins.Load(pet.TexturePath)!;
        Assert.That((pet.BaseColor, skin.Width, skin.Height), Is.EqualTo(("FFD43B", 1024, 1024)));
        Assert.That(skin.GetPixel(20, 20).ToHex(), Is.EqualTo("FFD43BFF"));
        Assert.That(Enumerable.Range(0, 1024).Count(y => skin.GetPixel(512, y).ToHex() != "FFD43BFF"), Is.InRange(10, 200), "one stroke of the marker");
        Assert.That(Managers.PetBuilder.FindHabitatAssignment(pet.Id)!.HabitatId, Is.EqualTo("HabitatBeach"));
        Assert.That(Managers.SaveManager.DeviceSave.RecentPets[0], Is.EqualTo(pet.Id));
        Assert.That(SaveUtil.Rewards.Eggs, Is.EqualTo(2));

        for (var taps = 0; Managers.DialogManager.GetDialog("PetNameSelectionDialog") == null && taps < 20; taps++)
        {
            _game.Tap(0.5f, 0.5f);
            _game.Advance(0.5f);
        }

        Reach("PetNameSelectionDialog");
        var names = SceneTree.Current.FindAll<PetNameOption>().ToList();
        Assert.That(names, Has.Count.EqualTo(35));
        _game.Tap(names[10].Node);
        _game.Tap("Done");
        _game.Until(() => Launch.IsShowing("World") && Launch.IsIdle);
        Assert.That(File.ReadAllText(Path.Combine(_game.DataFolder, "UserPets", "UserPets.txt")), Does.EndWith($"\"PetName\":{(int)names[10].PetName}}}]}}"));
        Assert.That(PortraitOf(pet), Does.Exist);
        Assert.That(SaveUtil.Misc.DataSet.GetValue("Gift"), Is.EqualTo(pet.Id));
    }

    [TestCase(0, TestName = "Leaving while the egg gets its colour costs no egg")]
    [TestCase(1, TestName = "Leaving in the middle of a drawing costs no egg")]
    [TestCase(2, TestName = "Leaving while the egg dries costs no egg")]
    public void LeavingEarly(int stationsDone)
    {
        for (var i = 0; i < stationsDone; i++)
        {
            Reach("HatcheryConfirmDialog");
            _game.Tap("Ready");
            _game.Advance(1.5f);
        }

        Leave();
        Assert.That((OwnPets(), SaveUtil.Rewards.Eggs), Is.EqualTo((_pets, 3)));
    }

    [Test]
    public void APetWhoseShellIsBreakingComesHomeWithAChildThatLeaves()
    {
        for (var i = 0; i < 2; i++)
        {
            Reach("HatcheryConfirmDialog");
            _game.Tap("Ready");
            _game.Advance(1.5f);
        }

        for (var taps = 0; !_hatchery.Egg!.Hatched && taps < 80; taps++)
        {
            _game.Tap(0.5f, 0.5f);
            _game.Advance(0.25f);
        }

        Leave();
        Assert.That((OwnPets(), SaveUtil.Rewards.Eggs), Is.EqualTo((_pets + 1, 2)));
        Assert.That(PortraitOf(Managers.PetBuilder.PetsList.Last(pet => !PetBuilder.IsCompanionPet(pet.Id))), Does.Exist);
    }

    private static int OwnPets() => Managers.PetBuilder.PetsList.Count(pet => !PetBuilder.IsCompanionPet(pet.Id));

    private string PortraitOf(PetDefinition pet) => Path.Combine(_game.DataFolder, "Photos", "Portraits", pet.Id + ".png");

    private void Reach(string dialog) => _game.Until(() => Managers.DialogManager.GetDialog(dialog) is { IsEntered: true });

    private void Leave()
    {
        Managers.LocationManager.GoToTitleSplash();
        _game.Until(() => Managers.LocationManager.CurrentLocationName == "TitleSplash");
    }
}
