/*
 * Builds pets from small accessory files written for the test and looks at the nodes, models and
 * materials that come out. Begin writes the data, adds the managers and waits until the pet parts
 * are loaded, so a test can build at once. Most tests then take a body from Build, put things on
 * it with Wear, and read the result from its materials or from its definition. The others call
 * InstantiatePet themselves, to choose parts and accessories or to watch the callback.
 */
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Tests.Pets;

/// <summary>How a pet looks, with all that grows on it and all that it wears.</summary>
public sealed class PetBodyTests
{
    /// <summary>
    /// Hat and Bonnet share this markup and differ in their Type, 1 and 7. That difference alone
    /// decides which of them the mask gets along with.
    /// </summary>
    private const string Hat = """<Node><PetAccessory targetSocket="HAT" partsToHide="SIDE_HEAD" /></Node>""";

    private HeadlessGame _game = null!;
    private PetBuilder _pets = null!;

    [SetUp]
    public void Begin()
    {
        _game = new();
        // "Lost" is listed here but gets no file of its own below, so that a test can ask for an
        // accessory whose prefab is missing.
        _game.Write("AccessoriesData.json", """
            {"Accessories":[{"Id":"Hat","Type":1,"AccessoryId":"Hat"},{"Id":"Bonnet","Type":7,"AccessoryId":"Bonnet"},
            {"Id":"Mask","Type":2,"AccessoryId":"Mask"},{"Id":"Suit","Type":5,"AccessoryId":"Suit"},
            {"Id":"Lost","Type":2,"AccessoryId":"Lost"}]}
            """);
        _game.Write("Hat.xml", Hat);
        _game.Write("Bonnet.xml", Hat);
        _game.Write("Mask.xml", """<Node><PetAccessory targetSocket="GLASSES" interferesWithAccessories="HEAD" /></Node>""");
        _game.Write("Suit.xml", """<Node><PetAccessory textureOverlay="RainbowSuit" textureOverlayType="BODY" /></Node>""");
        _game.Add<AssetBundleHelperManager>();
        _game.Add<DataHub>();
        _pets = _game.Add<PetBuilder>();
        var inventory = _game.Add<Inventory>();
        // The parts load over several steps, and InstantiatePet would be called too early without
        // the wait below.
        var loading = inventory.Run(inventory.LoadType(InvType.PetPart));
        _game.Until(() => !loading.Running);
    }

    [TearDown]
    public void End() => _game.Dispose();

    [Test]
    public void EveryPartGrowsOnEveryBody()
    {
        var parts = Managers.DataHub.GetData<PetOptionsData>()!.PartList;
        _pets.BuildDefaultPets();
        // The four companions and one default pet make five bodies. The array is a copy, so the
        // loop does not depend on the list staying as it is.
        foreach (var pet in _pets.PetsList.Append(PetBuilder.GenerateDefaultPet()).ToArray())
        {
            pet.Parts = parts.ConvertAll(part => part.Id);
            pet.Accessories = [];
            var body = _pets.InstantiatePet(pet, null)!;
            _game.Step();
            // There is one model for each part and one for the body itself.
            Assert.That(body.FindAll<Model>(), Has.Count.EqualTo(parts.Count + 1), pet.BaseAsset);
            Assert.That(body.Get<PetBase>().GetSocketTransform(PetSocket.TOP_HEAD_LEFT)?.Name, Is.EqualTo("SKT_topHead_L"));
        }
    }

    [Test]
    public void WhatCompanionsWearIsMadeForThem()
    {
        _pets.BuildDefaultPets();
        foreach (var pet in _pets.PetsList)
        {
            pet.Accessories = [];
            var meshes = _pets.InstantiatePet(pet, null)!.FindAll<Model>().Select(model => model.Mesh!.Name);
            // With "PetPart_Tail_01" on "CompanionPetHuey" the meshes are
            // "PetPart_Tail_01/CompanionPetHuey" and "CompanionPetHuey". Their order does not
            // matter, but a missing or extra mesh fails.
            Assert.That(meshes, Is.EquivalentTo(pet.Parts.Select(part => $"{part}/{pet.BaseAsset}").Append(pet.BaseAsset)));
        }
    }

    [Test]
    public void APetDoesWhateverTheGameAsksFor()
    {
        var controller = Build().Node.FindInChildren<CharacterAnimatorController>()!;
        // The names are read by reflection, so one that is added to AnimNames is tested without a
        // change here. The fields have to be static strings, since they are read without an
        // object.
        var names = typeof(AnimNames).GetFields().Select(field => (string)field.GetValue(null)!).Except([AnimNames.Crayon_Wave]);
        foreach (var name in names.Append("Idle"))
        {
            controller.GoToState(name);
            _game.Step(35);
            var state = controller.GetAnimator()!.CurrentState();
            // After 35 steps "PickedUp" has already passed on to "Carried", while the other names
            // are still in their own state.
            Assert.That(state.Is(name == "PickedUp" ? "Carried" : name), name);
        }
    }

    [Test]
    public void ADrawingShowsOnItsPetAlone()
    {
        var (plain, painted) = (Build(), Build());
        var skin = Texture.Create(4, 4);
        painted.SetSkinTexture(skin);

        // Both pets are of the same kind, so a material shared between them would show the drawing
        // on the plain one too.
        Assert.That(plain.GetMaterial(PetMaterialType.BODY)!.GetColor("_Color"), Is.EqualTo(Color.Hex("8955D6")));
        Assert.That(plain.GetMaterial(PetMaterialType.BODY)!.GetTexture("_MainTex"), Is.Null);
        Assert.That(painted.GetMaterial(PetMaterialType.HEAD)!.GetColor("_Color"), Is.EqualTo(Color.White));
        // The tail has come as a part and wears the same.
        Assert.That(painted.Node.FindNode("Tail_01")!.Get<Model>().Materials.Select(material => material.GetTexture("_MainTex")),
            Has.Member(skin));
    }

    [Test]
    public void AnOverlayLeavesOutWhatItIsToldTo()
    {
        var body = Build();
        var dirt = Texture.Create(4, 4);
        // The list names the parts to leave out: the body gets the dirt and the tail stays
        // without.
        body.SetMaterialOverlayTexture(PetMaterialType.BODY, dirt, [PetPartType.TAIL]);
        Assert.That((Overlay("Figure"), Overlay("Tail_01")), Is.EqualTo((dirt, (Texture?)null)));

        body.SetMaterialOverlayTexture(PetMaterialType.BODY, null);
        // This overload goes by part and not by material. It reaches the tail and leaves the
        // figure empty, the reverse of the case above.
        body.SetMaterialOverlayTexture(PetPartType.TAIL, dirt);
        Assert.That((Overlay("Figure"), Overlay("Tail_01")), Is.EqualTo(((Texture?)null, dirt)));

        Texture? Overlay(string node) => body.Node.FindNode(node)!.Get<Model>().Materials
            .First(material => material.Name == "PetBase-body").GetTexture("_OverlayTex");
    }

    [Test]
    public void ASuitAlsoCoversAPaleBelly()
    {
        var body = Build();
        // The belly is read from the FACE material, although the suit names BODY as its overlay
        // type. The test therefore fails if an overlay stays on the material it names.
        Texture? Belly() => body.GetMaterial(PetMaterialType.FACE)!.GetTexture("_OverlayTex");
        Wear(body, "Suit");
        Assert.That(Belly(), Is.Not.Null);
        body.RemoveAccessory("Suit");
        Assert.That(Belly(), Is.Null);
    }

    /// <summary>
    /// Both hats hide the same part of the head. Taking off the first must not show the ears while
    /// the second still hides them, so simply switching them on at each removal would fail.
    /// </summary>
    [Test]
    public void EarsComeBackWithTheLastHat()
    {
        var body = Build();
        var ears = body.Node.FindNode("Ears_01")!.Get<Model>();
        Wear(body, "Hat", "Bonnet");
        Assert.That(ears.Enabled, Is.False);
        body.RemoveAccessory("Hat");
        Assert.That(ears.Enabled, Is.False);
        body.RemoveAccessory("Bonnet");
        Assert.That(ears.Enabled, Is.True);
    }

    /// <summary>
    /// Just the mask says what it interferes with, yet the rule works in both directions: whichever
    /// of the two is put on later stays, and the earlier one comes off.
    /// </summary>
    [TestCase("Hat Mask", "Mask", TestName = "The new thing minds the old one")]
    [TestCase("Mask Hat", "Hat", TestName = "The old thing minds the new one")]
    [TestCase("Bonnet Mask", "Bonnet Mask", TestName = "Others get along")]
    public void SomeThingsCannotBeWornTogether(string putOn, string worn)
    {
        var body = Build();
        Wear(body, putOn.Split(' '));
        // Writes what the body wears back into its definition, which is what the next line reads.
        _pets.SaveAccessoryDefintion(body);
        Assert.That(body.PetDef!.Accessories, Is.EqualTo(worn.Split(' ')));
    }

    [Test]
    public void APetIsReadyOnceWhenAllIsPutOn()
    {
        var pet = PetBuilder.GenerateDefaultPet();
        pet.Accessories = ["Hat", "Lost", "Unknown"];
        var ready = new List<Node?>();
        var body = _pets.InstantiatePet(pet, null, ready.Add);
        _pets.InstantiatePet(new() { BaseAsset = "NoSuchBody" }, null, ready.Add);
        _game.Step(2);

        // The callback comes once for the finished pet, in spite of two accessories that cannot be
        // put on, and once with null for a body that does not exist. A second call for either
        // would make the list too long.
        Assert.That(ready, Is.EquivalentTo([body, null]));
        Assert.That(body!.Get<PetBase>().GetAccessoryPartID(PetSocket.HAT), Is.EqualTo("Hat"));
        Assert.That(body.FindNode("SKT_hats/Hat"), Is.Not.Null);
        _game.ExpectWarning("Could not find Prefab for Accessory: Lost");
        _game.ExpectWarning("No Bundle for Key: Lost");
    }

    private PetBase Build()
    {
        var pet = PetBuilder.GenerateDefaultPet();
        // The default pet brings the tail that some tests look for, but the ears have to be added.
        pet.Parts.Add("PetPart_Ears_01");
        return _pets.InstantiatePet(pet, null)!.Get<PetBase>();
    }

    private void Wear(PetBase body, params string[] accessories)
    {
        foreach (var accessory in accessories)
            _pets.ApplyAccessory(body, accessory);
        // The steps come after the last accessory, so several things put on in one call get no
        // step between them.
        _game.Step(2);
    }
}
