/*
 * Runs the pet builder on a temporary folder and checks what it keeps there: the list of pets,
 * their drawings and their homes. Each test gets a new folder, which is deleted afterwards. Where
 * a test needs a restart, it disposes one headless game and opens another on the same folder, so
 * whatever the second one knows has come from the files. One test leaves the files alone and
 * checks how parts are drawn by their weight.
 */
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Files;
using Pelmora.Engine.Values;

namespace Pelmora.Tests.Pets;

/// <summary>The child's pets, as they are kept from one day to the next.</summary>
public sealed class PetBuilderTests
{
    private string _folder = "";

    private string ListFile => Path.Combine(_folder, "UserPets", "UserPets.txt");
    private string SkinFolder => Path.Combine(_folder, "UserPets", "Textures");

    [SetUp]
    public void Begin() => _folder = Directory.CreateTempSubdirectory("pelmora-pets-").FullName;

    [TearDown]
    public void End() => Directory.Delete(_folder, true);

    [Test]
    public void TheFourFriendsMoveInOnce()
    {
        using var game = new HeadlessGame(dataFolder: _folder);
        var pets = game.Add<PetBuilder>();
        pets.BuildDefaultPets();
        // The name is changed between the two calls, so a second call that made the companions
        // anew would lose it. It shows in the file as "PetName":18 for Huey.
        pets.GetUserPet("CompanionHuey")!.PetName = PetName.PetName_Star;
        pets.BuildDefaultPets();
        pets.SaveUserPets();

        // The expected text is broken up for reading and joined again, because the file has no
        // line breaks there. It covers the first two companions, and the check of the ids covers
        // the four.
        Assert.That(File.ReadAllText(ListFile), Does.StartWith("""
            {"Id":"","Version":0,"Tag":"","MinAppVersion":"","Pets":[
            {"Id":"CompanionPrism","BaseAsset":"CompanionPetPrism","Parts":["PetPart_Antenna_01","PetPart_Tail_01"],
            "BaseColor":"9081F7","TexturePath":"","Accessories":[],"PetName":0},
            {"Id":"CompanionHuey","BaseAsset":"CompanionPetHuey","Parts":["PetPart_Tail_01"],
            "BaseColor":"0B7289","TexturePath":"","Accessories":[],"PetName":18}
            """.ReplaceLineEndings("")));
        Assert.That(pets.GetUserPetIds(), Is.EqualTo(["CompanionPrism", "CompanionHuey", "CompanionTibbit", "CompanionComet"]));
        Assert.That(pets.HasNonCompanionPet, Is.False);
    }

    [Test]
    public void ADamagedListCostsNoPet()
    {
        using (var game = new HeadlessGame(dataFolder: _folder))
        {
            var pets = game.Add<PetBuilder>();
            pets.BuildDefaultPets();
            pets.AddUserPet(new() { Id = "mine" }, save: true);
            // The pet is in the list at both saves, this one and that of AddUserPet, so the good
            // copy holds it whichever of the two it stems from.
            pets.SaveUserPets();
        }

        // The text breaks off within an id, as after a write that was cut short, and cannot be
        // read as JSON.
        File.WriteAllText(ListFile, """{"Pets":[{"Id":"min""");
        using var next = new HeadlessGame(dataFolder: _folder);
        Assert.That(next.Add<PetBuilder>().IsPet("mine"));
        next.ExpectError("its last good copy takes its place");
    }

    [Test]
    public void ADeletedPetTakesItsDrawingAndItsHomeAlong()
    {
        using var game = new HeadlessGame(dataFolder: _folder);
        var pets = game.Add<PetBuilder>();
        pets.BuildDefaultPets();
        WriteSkin("mine_Tex");
        // A record that somebody has tampered with deletes nothing outside of the folder of skins.
        pets.AddUserPet(new() { Id = "mine", TexturePath = "../../mine_Tex" }, save: true);
        pets.SetHabitatAssignment("mine", "HabitatCave", save: true);
        var deleted = new List<string>();
        Signal.AddListener(SignalType.PetDeleted, deleted.Add);

        // One id of each kind: a companion, which stays, an own pet, which goes, and one that is
        // unknown, which changes nothing. This leaves one signal and four pets.
        foreach (var id in new[] { "CompanionHuey", "mine", "nobody" })
            pets.Run(pets.RemoveUserPet(id));
        game.Step(3);

        Assert.That(deleted, Is.EqualTo(["mine"]));
        Assert.That(pets.PetsList, Has.Count.EqualTo(4));
        Assert.That(File.Exists(Path.Combine(SkinFolder, "mine_Tex")), Is.False);
        // The assignment was saved to this file before, so its empty list shows that the removal
        // was written to disk and not just made in memory.
        Assert.That(File.ReadAllText(Path.Combine(_folder, "UserPets", "HabitatAssignments.txt")),
            Does.EndWith("\"Assignments\":[]}"));
    }

    [Test]
    public void DrawingsThatCameAsPngArePacked()
    {
        using (var game = new HeadlessGame(dataFolder: _folder))
        {
            WriteSkin("good.png");
            SafeFile.Write(Path.Combine(SkinFolder, "bad.png"), [1, 2, 3]);
            var pets = game.Add<PetBuilder>();
            pets.AddUserPet(new() { Id = "a", TexturePath = "good.png" }, save: false);
            // Saving here writes the whole list, with the pet added before it, so both records are
            // there for the next game.
            pets.AddUserPet(new() { Id = "b", TexturePath = "bad.png" }, save: true);
        }

        using var next = new HeadlessGame(dataFolder: _folder);
        var found = next.Add<PetBuilder>();
        next.Step(3);

        // The good drawing is packed under its name without the ending, and its record follows.
        // The damaged one keeps its record as it was, though its file is no longer in the folder.
        Assert.That(found.PetsList.Select(pet => pet.TexturePath), Is.EqualTo(["good", "bad.png"]));
        Assert.That(found.Skins.Load("good")!.GetPixel(1, 1), Is.EqualTo(Color.Hex("FF8FB0")));
        Assert.That(Directory.GetFiles(SkinFolder).Select(Path.GetFileName), Is.EquivalentTo(["good"]));
        next.ExpectError("bad.png is damaged");
        next.ExpectError("Error reading Pet Texture file!");
        next.ExpectWarning("The copy of");
    }

    [Test]
    public void PartsAreDrawnByWeight()
    {
        using var game = new HeadlessGame(dataFolder: _folder);
        var options = new PetOptionsData
        {
            PartList =
            [
                new() { Id = "tail", Type = PetPartType.TAIL, Weight = 1 },
                new() { Id = "never", Type = PetPartType.HEAD, Weight = 0 },
                new() { Id = "seldom", Type = PetPartType.HEAD, Weight = 1 },
                new() { Id = "often", Type = PetPartType.HEAD, Weight = 3 },
            ],
        };
        // The list is made by hand and not loaded, so the step that follows loading has to be
        // called before parts are picked.
        options.PostLoadInit();

        var heads = Enumerable.Range(0, 4000).Select(_ => options.PickRandomPart(PetPartType.HEAD)!.Id)
            .CountBy(id => id).ToDictionary();
        Assert.That(heads.Keys, Is.EquivalentTo(["seldom", "often"]));
        // The weights of the heads add up to 4, so "seldom" is expected in a quarter of 4000
        // draws. The draws are random with a spread of about 27, which makes a miss by more than
        // 100 very rare.
        Assert.That(heads["seldom"], Is.EqualTo(1000).Within(100));
        Assert.That(options.PickRandomPart(PetPartType.TAIL)?.Id, Is.EqualTo("tail"));
        // No part of this type is in the list, and the answer is null.
        Assert.That(options.PickRandomPart(PetPartType.BODY), Is.Null);
    }

    private void WriteSkin(string name) =>
        SafeFile.Write(Path.Combine(SkinFolder, name), Texture.FromPixels(2, 2, Pink).EncodePng());

    /// <summary>
    /// Four pixels of four bytes, 16 in all, which is what a texture of 2 by 2 needs.
    /// </summary>
    private static byte[] Pink => [.. Enumerable.Repeat(new byte[] { 0xFF, 0x8F, 0xB0, 0xFF }, 4).SelectMany(pixel => pixel)];
}
