/*
 * Taps, drags and presses its way through the pet picker and the dialogs around it, then checks
 * who was chosen, renamed or deleted and what was saved. Open starts a fresh game for each test
 * and Close disposes it. Most tests call Show to replace the list of pets and open the picker,
 * then reach a pet through Card and its edit buttons through Press. Those that check saved data
 * load the pets again first.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Interface;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Pets;

public sealed class PetPickerTests
{
    private HeadlessGame _game = null!;

    /// <summary>
    /// Looked up anew on each use and null while the picker is not open, so tests can tell from it
    /// whether the picker has closed.
    /// </summary>
    private static PetSelectionDialog? Picker => Managers.DialogManager.GetDialog("PetSelectionDialog") as PetSelectionDialog;
    private static List<string> Ids => Managers.PetBuilder.GetUserPetIds();

    [SetUp]
    public void Open()
    {
        _game = new(320, 200);
        _game.Start("World");
        _game.Until(() => Launch.IsShowing("World") && Launch.IsIdle);
    }

    [TearDown]
    public void Close() => _game.Dispose();

    [TestCase(PetActivityType.Teleport, 2, true, "| Own0 Own1 | Companion", "Own1",
        TestName = "Companions stand apart, and the newest pet in the middle")]
    [TestCase(PetActivityType.Dress, 2, true, "Own1 Own0", "", TestName = "Companions are not dressed, and two pets stand still")]
    [TestCase(PetActivityType.Feed, 6, false, "Own0 Own2 Own3 Own4 Own5", "", TestName = "Many pets go round without a divider")]
    public void WhoStandsInTheRow(PetActivityType type, int own, bool hasCompanions, string seen, string editable)
    {
        Show(type, own, hasCompanions);
        var modules = Picker!.PetScroll.GetAllScrollModules<InfiniteScrollModule>()
            .OrderBy(module => module.Node.Position.X).ToList();
        // Takes the five modules in the middle of the row: of nine, two are skipped on the left,
        // and of five or fewer, none.
        var middle = modules.Skip(Math.Max(0, modules.Count - 5) / 2).Take(5).Select(Label).ToList();
        // The order is not compared, but each label must occur as often as it is listed.
        Assert.That(middle, Is.EquivalentTo(seen.Split(' ')));
        // The labels of all editable cards are joined, so "Own1" means that this one card can be
        // edited and an empty text that none can.
        Assert.That(string.Concat(modules.OfType<PetDisplayModule>().Where(card => card.EditButtonContainer.IsInteractable)
            .Select(Label)), Is.EqualTo(editable));

        static string Label(InfiniteScrollModule module) =>
            module is not PetDisplayModule card ? "|" : card.IsCompanionPet ? "Companion" : card.PetId;
    }

    [Test]
    public void OfABurstOfTapsTheLastPetIsChosenOnce()
    {
        List<string> chosen = [];
        Managers.SaveManager.DeviceSave.RecentPets = ["Own0", "Own1"];
        // The callback reads the selection at the moment it is called, so the list shows both how
        // often a choice was reported and who was chosen then.
        Show(PetActivityType.Feed, 2, false, () => chosen.Add(Picker!.SelectedPetId));
        foreach (var id in new[] { "Own0", "Own1", "Own1" })
            _game.Tap(Card(id).Node);
        Assert.That(chosen, Is.Empty, "the pet is glad first");
        _game.Until(() => chosen.Count > 0);
        // A tap after the choice has been reported must change nothing, neither the list nor the
        // pet that is left in the location.
        _game.Tap(Card("Own0").Node);
        _game.Advance(2);

        Assert.That(chosen, Is.EqualTo(["Own1"]));
        var left = Managers.LocationManager.GetCurrentLocationStateSave().Get(DestinationKey.PetId);
        Assert.That(left, Is.EqualTo("Own1"));
        // Own0 was first before. The chosen pet moves to the front and is not listed twice.
        Assert.That(Managers.SaveManager.DeviceSave.RecentPets, Is.EqualTo(["Own1", "Own0"]));
        Assert.That(SceneTree.Current.FindAll<PetSelectionPetPreview>(evenInactive: true), Is.Empty);
        Assert.That(WorldEnvironment.S_World_Environment!.IsDialogShowing, Is.False);
    }

    [TestCase(0.1f, false)]
    [TestCase(0.5f, true)]
    public void APetIsChosenOnlyWhenItCanBeSeen(float seconds, bool isChosen)
    {
        // A tap 0.1 seconds after opening is ignored and one after 0.5 seconds counts. Other tests
        // wait the default second, so their taps are not lost this way.
        Show(PetActivityType.Feed, 2, false, seconds: seconds);
        _game.Tap(Card("Own1").Node);
        Assert.That(Card("Own1").IsChosen, Is.EqualTo(isChosen));
    }

    [Test]
    public void ATapOnANameThatIsOnlyToBeReadChoosesThePet()
    {
        Show(PetActivityType.Feed, 3, false, name: PetName.PetName_Bone);
        _game.Advance(1);
        var card = Picker!.PetScroll.GetAllScrollModules<PetDisplayModule>().First(card => card.PetNameContainer.Alpha == 1);
        _game.Tap(card.PetNameTagButton.Node);
        // The tag must let the tap through to the card and keep its own scale, so it does not look
        // like a button that was pressed.
        Assert.That((card.IsChosen, card.PetNameTagButton.Node.LocalScale), Is.EqualTo((true, Vector3.One)));
    }

    [Test]
    public void ANewNameIsWrittenAtOnceAndEscapeOnlyClosesThePicker()
    {
        Show(PetActivityType.Teleport, 2, true);
        Assert.That(Card("Own1").PetNameTagButton.Node.IsActive, Is.False, "an empty tag looks broken");
        Press("Own1", "EditPet", "RenamePet");
        _game.Tap(SceneTree.Current.FindAll<PetNameOption>().First().Node);
        _game.Tap("Done");
        Assert.That(Card("Own1").PetNameTagButton.Node.IsActive);
        // Show adds its pets without saving, and the test saves nothing itself, so the name can
        // only be found here if Done wrote it.
        Managers.PetBuilder.LoadUserPets();
        Assert.That(Managers.PetBuilder.GetUserPet("Own1")!.PetName, Is.EqualTo(PetName.PetName_Bacon));

        _game.Press("Escape");
        _game.Advance(3);
        Assert.That((Picker, Launch.IsShowing("World")), Is.EqualTo(((PetSelectionDialog?)null, true)));
    }

    [Test]
    public void WhoEditsAPetIsShownTheWayBackAndNotAskedToChoose()
    {
        Show(PetActivityType.Teleport, 2, true);
        _game.Advance(3);
        Press("Own1", "EditPet");
        // Only sounds after this point count, because the invitation to choose may rightly have
        // been heard before the editing began.
        var heard = _game.Sounds.Count();
        _game.DoAsShown();
        Assert.That((Card("Own1").IsEditing, _game.Sounds.Skip(heard).Contains("ActivitySound_YourPets")),
            Is.EqualTo((false, false)));
    }

    [TestCase("RenamePet", "PetNameSelectionDialog")]
    [TestCase("DeletePet", "DeletePetConfirmationDialog")]
    public void EscapeAnswersAQuestionAboutAPetAndLeavesThePicker(string button, string question)
    {
        Show(PetActivityType.Teleport, 2, true);
        Press("Own1", "EditPet", button);
        _game.Press("Escape");
        _game.Advance(1);
        Assert.That((Managers.DialogManager.GetDialog(question) == null, Picker != null), Is.EqualTo((true, true)));
        // The pet starts with NeverSet. Escape from the naming dialog still gives it a name, while
        // Escape from the question about deletion leaves it as it was.
        Assert.That(Managers.PetBuilder.GetUserPet("Own1")!.PetName != PetName.NeverSet, Is.EqualTo(button == "RenamePet"),
            "the name that was proposed is given");
    }

    [Test]
    public void OnlyAFingerThatStaysDeletesAndOnlyWhenThePickerGoes()
    {
        var id = Ids.Single();
        Managers.PetBuilder.BuildDefaultPets();
        _game.Advance(1);
        // The second tap lands on a card that the child has not seen yet.
        var call = Fingers.PlaceOf(HeadlessGame.Find("CallPet")!) / _game.App.Get<Screen>().Size;
        _game.Tap(call.X, call.Y);
        _game.Advance(0.3f);
        _game.Tap(call.X, call.Y);
        _game.Advance(1.5f);
        Press(id, "EditPet", "DeletePet");
        var bin = Fingers.PlaceOf(HeadlessGame.Find("GiveUp")!) / new Vector2(Screen.Height * 1.6f, Screen.Height);
        // Every tenth press lasts 2.5 seconds and the others 0.1. Together that is 13.6 seconds on
        // the bin, so the test would fail if short holds were added up.
        for (var i = 0; i < 40; i++)
            _game.Drag(i % 10 == 0 ? 2.5f : 0.1f, bin, bin);
        // Long enough to delete, but the finger slides away from the bin by 0.4 of the screen
        // height, so it must not count.
        _game.Drag(6, bin, bin + new Vector2(0, 0.4f));
        _game.Tap("KeepPet");
        Assert.That(Card(id).PetHasBeenMarkedForDeletion, Is.False);

        Press(id, "DeletePet");
        // The same hold without leaving the bin deletes at 3.2 seconds, while 2.5 did not.
        _game.Drag(3.2f, bin, bin);
        _game.Advance(1);
        _game.App.Get<Screen>().Resize(300, 200);
        _game.Advance(1);
        _game.Tap(Card(id).Node);
        _game.Advance(2);
        // The resize must not bring the pet back to its card. Until the picker closes, the pet is
        // only marked, so its id is still in the list.
        Assert.That((Picker?.SelectedPetId, Ids.Contains(id)), Is.EqualTo(("", true)), "its empty card cannot be chosen");

        _game.Tap("ClosePicker");
        _game.Advance(5);
        Managers.PetBuilder.LoadUserPets();
        // One own pet and the companions from BuildDefaultPets made five; four are left after the
        // deletion.
        Assert.That(Ids, Has.Count.EqualTo(4).And.No.Member(id));
        Assert.That(WorldEnvironment.S_World_Environment!.Characters, Is.Empty);
        Assert.That(HeadlessGame.Find(id), Is.Null);
    }

    [Test]
    public void APetThatWasGivenUpDoesNotComeBackWhenTheWindowIsClosedOverThePicker()
    {
        Show(PetActivityType.Teleport, 3, false);
        // Show adds pets without saving them. Without this step the stored list would not hold
        // Own1, and the test could not show that the deletion is saved.
        Managers.PetBuilder.SaveUserPets();
        Picker!.OnPetDeleted("Own1");
        Lifecycle.Current.Close();
        _game.Until(() => Lifecycle.Current.HasEnded);
        Managers.PetBuilder.LoadUserPets();
        Assert.That(Ids, Is.EqualTo(["Own0", "Own2"]));
    }

    [Test]
    public void NoBarrageOfTapsLosesAPetOrLeavesThePickerStuck([Values(0, 3)] int seed)
    {
        // The seed is fixed, so a failing run can be repeated tap by tap.
        var chance = new Random(seed);
        Show(PetActivityType.Teleport, 3, hasCompanions: seed == 0);
        var before = Ids;
        for (var i = 0; i < 400; i++)
        {
            // The taps may close the picker. It is then opened again with the editable card
            // nearest the middle already in editing, so that later taps can reach the bin.
            if (Picker == null)
            {
                WorldEnvironment.S_World_Environment!.ShowPetSelection();
                _game.Advance(1);
                Picker?.PetScroll.GetAllScrollModules<PetDisplayModule>().Where(card => card.EditButtonContainer.IsInteractable)
                    .MinBy(card => MathF.Abs(card.Node.Position.X - Picker.Node.Position.X))?.OnEditButtonSelected();
            }

            // Mostly where the buttons are.
            var at = new Vector2(0.3f + 0.4f * chance.NextSingle(), 0.03f + 0.3f * chance.NextSingle());
            // Every ninth move is a drag from the button area to anywhere. It lasts less than a
            // second, too short to delete, so the pets must all be there at the end.
            if (i % 9 == 0)
                _game.Drag(chance.NextSingle(), at, new(chance.NextSingle(), chance.NextSingle()));
            else
                _game.Tap(at.X, at.Y);
            _game.Step(chance.Next(12));
        }

        _game.Press("Escape");
        _game.Advance(2);
        Assert.That(Ids, Is.EqualTo(before));
        Assert.That(_game.Sounds, Does.Contain("Pet_Remove_Hold"), "the taps came as far as the bin");
        Assert.That(SceneTree.Current.FindAll<PetSelectionPetPreview>(evenInactive: true), Is.Empty);
    }

    [Test]
    public void CompanionsKeepTheirTricksForTheWorld()
    {
        Show(PetActivityType.Teleport, 1, true);
        _game.Advance(3);
        var moves = SceneTree.Current.FindAll<PetSelectionPetPreview>()
            .Select(card => card.PetParent.FindInChildren<CharacterAnimatorController>()!.GetLastRequestedState());
        // The row must not be empty, or the missing tricks would prove nothing.
        Assert.That(moves, Is.Not.Empty.And.No.Member("Huey").And.No.Member("Prism").And.No.Member("Tibbit"));
    }

    [Test]
    public void APetThatWasAtHomeComesWhenItIsCalled()
    {
        Managers.PetBuilder.AddUserPet(Own("Late"), save: false);
        _game.Advance(1);
        _game.Tap("CallPet");
        _game.Advance(1);
        _game.Tap(Card("Late").Node);
        _game.Advance(2);
        // The pet with the smallest z stands nearest to the camera, so the one that was called has
        // to come to the front.
        Assert.That(WorldEnvironment.S_World_Environment!.Characters.MinBy(pet => pet.Node.Position.Z)!.Node.Name,
            Is.EqualTo("Late"));
    }

    [TestCase(-1)]
    [TestCase(1)]
    public void TheEdgesOfTheLargeCardAndOfItsNeighbourChooseTheirOwnPets(int side)
    {
        Show(PetActivityType.Feed, 6, false);
        var cards = Picker!.PetScroll.GetAllScrollModules<PetDisplayModule>().OrderBy(card => card.Node.Position.X).ToList();
        // With side 1 the right edge of the middle card is tapped and then the left edge of its
        // right neighbour; with -1 it is mirrored. The two points lie close together, yet each
        // must choose its own card.
        foreach (var (card, edge) in new[] { (cards[4], side), (cards[4 + side], -side) })
        {
            var at = card.Node.FindInParents<Canvas>()!.ScreenPoint(card.Node, new(240 * edge, 0)) / _game.App.Get<Screen>().Size;
            _game.Tap(at.X, at.Y);
            Assert.That(card.IsChosen);
        }
    }

    [Test]
    public void EscapeClosesAPortraitAndNothingElse()
    {
        Managers.DialogManager.ShowAsync("PetPortraitDialog", "Standard");
        _game.Advance(1);
        _game.Press("Escape");
        _game.Advance(3);
        Assert.That((Managers.DialogManager.GetDialog("PetPortraitDialog") == null, Launch.IsShowing("World")),
            Is.EqualTo((true, true)));
        _game.Press("Escape");
        _game.Until(() => !Launch.IsShowing("World"), 5);
    }

    [Test]
    public void TheMenuRunsDownTakesNoTapWhileItMovesAndOnlyOneChoice()
    {
        _game.Advance(1);
        WorldEnvironment.RemoveDialog("WorldQuickNavDialog");
        Managers.DialogManager.ShowAsync("PetActivityDialog", "Standard");
        var menu = Managers.DialogManager.GetDialog<PetActivity_Ctrl>("PetActivityDialog")!;
        Managers.UnlocksManager.AddUnlockedItem(InvType.AccessoryUI, "Prize", UnlockType.Chest, isNew: true);
        _game.Advance(1);
        _game.Tap("MainPet");
        _game.Advance(0.5f);
        // Half a second after the tap the menu still moves, so Feed must be ignored: the state
        // below is open but not busy.
        _game.Tap("Feed");
        _game.Advance(1);
        Assert.That(State(), Is.EqualTo((true, false, 962, 4)));
        Assert.That(menu.PetActivities.Where(button => button.Badge!.Badge.IsActive).Select(button => button.Activity),
            Is.EqualTo([PetActivityType.Dress]));

        _game.Tap("MainPet");
        _game.Advance(1);
        Assert.That(State(), Is.EqualTo((false, false, 210, 0)));

        menu.Expand();
        _game.Advance(1.1f);
        _game.Tap("Wash");
        _game.Advance(0.5f);
        // Wash was accepted after the menu came to rest. The menu is busy from then on, so this
        // tap must not fold it up as the earlier one did.
        _game.Tap("MainPet");
        _game.Advance(1);
        Assert.That(State(), Is.EqualTo((true, true, 962, 4)));

        (bool, bool, int, int) State() =>
            (menu.IsOpen, menu.IsBusy, (int)MathF.Round(menu.Background.UseBox().Size.Y),
                menu.PetActivities.Count(button => button.Node.IsActive));
    }

    /// <summary>
    /// A pet can have several cards in the endless row, so the one nearest the middle of the picker
    /// is taken. If the pet has no card the result is null, despite the mark at the end.
    /// </summary>
    private static PetDisplayModule Card(string id) => Picker!.PetScroll.GetAllScrollModules<PetDisplayModule>()
        .Where(card => card.PetId == id).MinBy(card => MathF.Abs(card.Node.Position.X - Picker.Node.Position.X))!;

    private static PetDefinition Own(string id, PetName name = PetName.NeverSet)
    {
        var pet = PetBuilder.GenerateDefaultPet();
        (pet.Id, pet.PetName) = (id, name);
        return pet;
    }

    private void Show(
        PetActivityType type, int own, bool hasCompanions, Action? chosen = null, PetName name = PetName.NeverSet,
        float seconds = 1)
    {
        var pets = Managers.PetBuilder;
        // Clears whatever the world started with. Companions are added before the own pets, and
        // these in rising order, so the highest number is the newest. Nothing is saved here, so a
        // test that needs a stored list must see to that itself.
        pets.PetsList.Clear();
        if (hasCompanions)
            pets.BuildDefaultPets();
        for (var i = 0; i < own; i++)
            pets.AddUserPet(Own($"Own{i}", name), save: false);
        Managers.DialogManager.ShowAsync<PetSelectionDialog>("PetSelectionDialog", "Dialog",
            picker => picker.SetActivity(chosen, type));
        _game.Advance(seconds);
    }

    private void Press(string petId, params string[] buttons)
    {
        foreach (var button in buttons)
        {
            // The card is looked up again for each button, as a press may have changed the row.
            // Only its own overlay is searched, so buttons of the same name on other cards are not
            // hit, and First throws if there is none.
            _game.Tap(Card(petId).OverlayUI.SelfAndDescendants().First(node => node.Name == button));
            _game.Advance(1);
        }
    }
}
