/*
 * Drives the dialog for naming a pet in a headless game and checks which name comes out of it. One
 * test opens the dialog directly and collects what its callback is told; the other reaches it from
 * a pet's card and checks what has been stored. Both wait until the World scene is shown and idle
 * before opening anything.
 */
using Pelmora.Engine.Platform;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Pets;

public sealed class PetNamingTests
{
    [TestCase(PetName.PetName_Star, -1, PetName.PetName_Star, TestName = "Closing at once keeps the name")]
    [TestCase(PetName.NeverSet, 0, PetName.PetName_Bacon, TestName = "The first picture is the first name")]
    [TestCase(PetName.PetName_Star, 34, PetName.PetName_None, TestName = "No name comes last")]
    [TestCase(PetName.NeverSet, -1, null, TestName = "A pet without a name leaves with the one that was proposed")]
    public void Choosing(PetName before, int tapped, PetName? expected)
    {
        using var game = new HeadlessGame(320, 240);
        game.Start("World");
        game.Until(() => Launch.IsShowing("World") && Launch.IsIdle);
        var (pet, told) = (PetBuilder.GenerateDefaultPet(), new List<PetName>());
        Managers.DialogManager.ShowAsync<PetNameSelection_Ctrl>("PetNameSelectionDialog", "ForegroundDialog",
            dialog => dialog.SetUp(before, told.Add, pet));
        game.Advance(2);
        var options = SceneTree.Current.FindAll<PetNameOption>().ToList();
        Assert.That(options, Has.Count.EqualTo(35));
        Assert.That(HeadlessGame.Find("Stand")!.FindInChildren<PetBase>()!.PetDef, Is.SameAs(pet));

        if (tapped >= 0)
            game.Tap(options[tapped].Node);
        // Read before Done is tapped, while the dialog still exists. Single also demands that
        // exactly one picture is marked.
        var marked = options.Single(option => option.SelectedMark.IsActive).PetName;
        game.Tap("Done");
        game.Advance(1);
        // The callback must have been told one name, once, and it must be the marked one. A null
        // expectation stands for a proposal that is not known beforehand, so then only the mark
        // decides.
        Assert.That(told, Is.EqualTo(new[] { expected ?? marked }).And.EqualTo(new[] { marked }));
    }

    [Test]
    public void TheNameOnTheTagIsKeptWhenTheWindowIsClosed()
    {
        using var game = new HeadlessGame(320, 240);
        game.Start("World");
        game.Until(() => Launch.IsShowing("World") && Launch.IsIdle);
        FirstDay.Hatch(1);
        var pet = Managers.PetBuilder.GetLatestUsesrPet()!.Id;
        Managers.DialogManager.ShowAsync<PetSelectionDialog>(
            "PetSelectionDialog", "Dialog", picker => picker.SetActivity(null, PetActivityType.Teleport));
        game.Advance(2);
        var card = SceneTree.Current.FindAll<PetDisplayModule>()
            .First(card => card.PetId == pet && card.EditButtonContainer.IsInteractable);
        card.OnEditButtonSelected();
        card.OnChangeNameButtonSelected();
        game.Advance(2);
        game.Tap(SceneTree.Current.FindAll<PetNameOption>().First().Node);
        // The window closes with the name dialog still open and Done never tapped. Loading the
        // pets again afterwards makes the check look at what was saved.
        Lifecycle.Current.Close();
        game.Until(() => Lifecycle.Current.HasEnded);
        Managers.PetBuilder.LoadUserPets();
        Assert.That(Managers.PetBuilder.GetUserPet(pet)!.PetName, Is.EqualTo(PetName.PetName_Bacon));
    }
}
