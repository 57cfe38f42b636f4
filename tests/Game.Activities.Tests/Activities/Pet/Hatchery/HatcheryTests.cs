/*
 * Takes an egg through the hatchery, from choosing its colour over drawing and drying to tapping
 * it open, and checks the pet, the saved data, the spoken hints and the ways of leaving. Begin
 * starts a fresh headless game for each test and waits until the place is active; End disposes it.
 * The first tap on Ready confirms the colour and the second ends the drawing, after which the egg
 * dries and can be tapped. TapWhenReady, BeginToDraw and Leave carry a test to these points, and
 * each waits until the game can take the next input.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Input;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Running;
using Pelmora.Engine.Values;
using Pelmora.Activities.Pet.Hatchery;

namespace Pelmora.Tests.Activities.Pet.Hatchery;

/// <summary>From the egg to the pet, as a child goes through it.</summary>
public sealed class HatcheryTests
{
    /// <summary>
    /// Serves both as a colour through Color.Hex and as plain text compared with the saved
    /// BaseColor and the crayon, so it must stay in the spelling that the game stores.
    /// </summary>
    private const string Surf = "47BEF7";

    private HeadlessGame _game = null!;
    private HatcheryLocation _hatchery = null!;
    /// <summary>
    /// The child's pets before the hatching, counted in Begin, so results can be given as "one
    /// more" or "unchanged".
    /// </summary>
    private int _pets;

    [SetUp]
    public void Begin()
    {
        _game = new(320, 200);
        // The value names the key under which the new pet's id is stored in the end; the first
        // test reads it back as "Gift".
        _game.Start("Hatchery", new Dictionary<string, string> { ["MiscSaveTo"] = "Gift" });
        // The place exists before it is active, so the reference is taken once it can be used.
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
        Assert.That(_game.Sounds, Does.Not.Contain("Hatchery_ChangeColor"));
        // The very colour of the crayon that the child is handed.
        _hatchery.SetBaseColor(Color.Hex(Surf));
        BeginToDraw();
        var hud = Managers.DialogManager.GetDialog<ColoringHud_Ctrl>("ColoringHud")!;
        // The hud opens with the crayon in hand, in the same colour as the egg. The strokes made
        // next must therefore still show on a shell of that colour.
        Assert.That((hud.SelectedTool, hud.SelectedColorData!.Color), Is.EqualTo((ToolType.Crayon, Surf)));
        _game.Drag(0.3f, new Vector2(0.42f, 0.6f), new Vector2(0.58f, 0.6f));
        _game.Drag(0.3f, new Vector2(0.5f, 0.4f), new Vector2(0.5f, 0.85f));
        _game.Tap("Ready");
        // The leaves need nobody's help, and the first taps come too early. Two hands drum, and each comes before the other
        // leaves.
        for (var taps = 0; !_hatchery.Egg!.Hatched && taps < 160; taps++)
        {
            // The new finger goes down before the other is lifted, so the touches overlap. With
            // taps at 0, finger 0 begins and finger 1 ends; with taps at 1 it is the reverse. The
            // limit of 160 stops the loop if the egg does not hatch.
            Touch(taps % 2, TouchPhase.Began);
            _game.Step(3);
            Touch(1 - taps % 2, TouchPhase.Ended);
            _game.Advance(0.1f);
        }

        // The loop ends with one finger still down. Both are lifted so that no touch carries over
        // into the reveal.
        Touch(0, TouchPhase.Ended);
        Touch(1, TouchPhase.Ended);

        _game.Until(() => OwnPets() > _pets);
        var pet = Managers.PetBuilder.GetLatestUsesrPet()!;
        var skin = Managers.PetBuilder.Skins.Load(pet.TexturePath)!;
        Assert.That((pet.BaseColor, skin.Width, skin.Height), Is.EqualTo((Surf, 1024, 1024)));
        // Counts the pixels of one row, from x 300 to 723, whose colour is more than 0.1 away from
        // the base colour. That tolerance ignores slight shading and still catches a stroke.
        int Marked(int y) =>
            Enumerable.Range(300, 424)
                .Count(x => Vector4.Distance(skin.GetPixel(x, y).ToVector(), Color.Hex(Surf).ToVector()) > 0.1f);
        // Bounded on both sides: at least 8 pixels prove that the drawing reached the skin, and at
        // most 100 of 424 that it did not smear across the belly.
        Assert.That(Marked(230), Is.InRange(8, 100), "the stroke shows on the belly");
        Assert.That(Marked(680), Is.Zero, "the face stays clear");
        Assert.That(Managers.PetBuilder.FindHabitatAssignment(pet.Id)!.HabitatId, Is.EqualTo("HabitatBeach"));
        Assert.That(Managers.SaveManager.DeviceSave.RecentPets[0], Is.EqualTo(pet.Id));
        // A game starts with 3 eggs, as LeavingEarly shows, so hatching has used exactly one.
        Assert.That(SaveUtil.Rewards.Eggs, Is.EqualTo(2));

        // It was told to keep tapping, at its own pace, and does not want to leave.
        for (var taps = 0; taps < 3; taps++)
        {
            _game.Tap(0.5f, 0.5f);
            _game.Advance(1.5f);
        }

        Assert.That(_game.Sounds, Has.Some.StartsWith("PetHatch_Reveal"));
        _game.Advance(2);
        // The three slow taps must not have set off a departure; the single tap after this one
        // leads to the world.
        Assert.That(Managers.LocationManager.IsReady);
        _game.Tap(0.5f, 0.5f);
        _game.Until(() => Launch.IsShowing("World") && Launch.IsIdle);
        Assert.That(pet.PetName, Is.EqualTo(PetName.NeverSet));
        Assert.That(PortraitOf(pet), Does.Exist);
        Assert.That(SaveUtil.Misc.DataSet.GetValue("Gift"), Is.EqualTo(pet.Id));

        // Gives each hand its own finger number and place, 0.45 and 0.55, so the game sees two
        // separate touches on the egg.
        void Touch(int hand, TouchPhase phase) => _game.Touch(phase, 0.45f + hand * 0.1f, 0.5f, hand);
    }

    [Test]
    public void TheWordsComeAgainThoughAHandShowsWhatToDo()
    {
        Managers.TutorialManager.ShowsTutorials = true;
        SaveUtil.Rewards.TotalRewards = 0;
        _game.Until(() => _game.Sounds.Contains("PetHatch_PickColor"));
        _game.Until(() => Managers.OnboardingManager.IsSeen);
        _game.Advance(40);
        // The words come once before the wait and once more during it. A hand on show must neither
        // silence the repeat nor let it pile up.
        Assert.That(_game.Sounds.Count(sound => sound == "PetHatch_PickColor"), Is.EqualTo(2));
    }

    [Test]
    public void TheHandLeadsPastNeitherColorsNorPaintThoughTheChildHasTouchedSomethingElse()
    {
        Managers.TutorialManager.ShowsTutorials = true;
        SaveUtil.Rewards.TotalRewards = 0;
        Reach("ColorSelectionDialog");
        // Touches something other than what the hand points at. Following the hand afterwards must
        // still give the egg a colour, so it is no longer white.
        _game.Tap(0.45f, 0.65f);
        _game.DoAsShown();
        Assert.That(_hatchery.Egg.BaseColor, Is.Not.EqualTo(Color.White));
        _game.DoAsShown();
        Reach("ColoringHud");
        _game.Tap(0.32f, 0.6f);
        _game.DoAsShown();
        _game.Advance(0.5f);
        // Something to undo proves that following the hand has put paint on the egg, before the
        // next gesture ends the drawing.
        Assert.That(Managers.Game.Surface!.UndoAvailable);
        _game.DoAsShown();
        _game.Until(() => !Launch.IsShowing("ColoringHud"));
    }

    [Test]
    public void WhoTapsTheButtonTwiceStillGetsToDraw()
    {
        Reach("HatcheryConfirmDialog");
        for (var taps = 0; taps < 2; taps++)
        {
            _game.Tap("Ready");
            // The second tap comes 3.4 after the first, and the drawing must survive it. The
            // third, after a further pause, ends the drawing, which shows that the button does
            // work in the end.
            _game.Advance(3.4f);
        }

        Assert.That(Launch.IsShowing("ColoringHud"));
        _game.Advance(1);
        _game.Tap("Ready");
        _game.Advance(1);
        Assert.That(Launch.IsShowing("ColoringHud"), Is.False);
    }

    [Test]
    public void WhoTapsTheButtonWhileItIsSpokenOfHearsTheEnd()
    {
        Reach("HatcheryConfirmDialog");
        _hatchery.SetBaseColor(Color.Hex(Surf));
        // Tells the game that a stroke was added without drawing one, which brings on the line
        // about the button.
        Signal.Send(SignalType.UndoItemAdded);
        _game.Until(() => _game.Sounds.Contains("PetHatch_WhenDone"));
        _game.Advance(1);
        _game.Tap("Ready");
        _game.Advance(1);
        // The tap came while this line was being spoken, and a moment later it must still be the
        // current one. The line for the next station follows when it has finished.
        Assert.That(Managers.SoundManager.LineNow, Is.EqualTo((SoundId)"PetHatch_WhenDone"));
        _game.Advance(3);
        Assert.That(_game.Sounds, Does.Contain("PetHatch_Draw"));
    }

    [Test]
    public void WhoDrumsWhereTheButtonIsStaysAtTheEasel()
    {
        Reach("HatcheryConfirmDialog");
        // Forty taps 0.3 apart at one fixed spot. At least one must hit the button, since the hud
        // opens no other way here, but the drumming must not also press the button that ends the
        // drawing.
        for (var taps = 0; taps < 40; taps++)
        {
            _game.Tap(0.933f, 0.624f);
            _game.Advance(0.3f);
        }

        Assert.That(Launch.IsShowing("ColoringHud"));
    }

    [Test]
    public void TheEggTakesPaintBesideTheOpenToolBox()
    {
        BeginToDraw();
        // This tap opens the tool box at the lower edge. The stroke after it must do two things at
        // once: paint the egg and close the box.
        _game.Tap(0.5f, 0.05f);
        _game.Advance(1.5f);
        _game.Drag(0.3f, new Vector2(0.45f, 0.75f), new Vector2(0.55f, 0.75f));
        _game.Advance(1.5f);
        Assert.That((Managers.Game.Surface!.UndoAvailable, Managers.DialogManager.IsActiveUI("ColoringToolsDialog")),
            Is.EqualTo((true, false)));
    }

    [Test]
    public void TheEggKeepsItsDrawingWhenTheWindowGrows()
    {
        BeginToDraw();
        // The sizes 320 by 200, 640 by 400 and 960 by 600 have the same proportions, so the same
        // fractions hit the same spot on the egg. Drawing happens between the two changes, so the
        // second has a picture to lose.
        _game.App.Get<Screen>().Resize(640, 400);
        _game.Step(2);
        // The strokes begin beside the egg.
        for (var i = 0; i < 3; i++)
            _game.Drag(0.3f, new Vector2(0.27f, 0.6f), new Vector2(0.58f, 0.6f));
        _game.App.Get<Screen>().Resize(960, 600);
        _game.Step(2);
        // The red part of the crayon colour is 0x47, which is 71 of 255 or about 0.28, while white
        // has 1. A value below 0.7 therefore means paint.
        Assert.That(Color.Hex(_game.ColorAt(0.5f, 0.6f)).R, Is.LessThan(0.7f), "blue on the white shell");
    }

    [Test]
    public void AChildWhoHasDrawnOnTheEggIsAskedBeforeItLeaves()
    {
        BeginToDraw();
        _game.Drag(0.3f, new Vector2(0.42f, 0.6f), new Vector2(0.58f, 0.6f));
        _game.Advance(1);
        Managers.LocationManager.GoBack();
        Reach("UnfinishedDialog");
        // The hatchery has a hint ready just now, and another one later.
        _game.Advance(65);
        // From the first question onwards the list may hold the question three times and nothing
        // else. Any hint from the hatchery in between would break the sequence.
        Assert.That(_game.Sounds.SkipWhile(sound => sound != "Unfinished_Question"),
            Is.EqualTo(Enumerable.Repeat("Unfinished_Question", 3)));
        _game.Press("Escape");
        _game.Advance(1);
        Assert.That((Launch.IsShowing("UnfinishedDialog"), Managers.Game.Surface!.UndoAvailable), Is.EqualTo((false, true)));
        Assert.That(_game.Sounds, Does.Contain("Coloring_TapToolBox"), "it has waited for the answer");

        _game.GiveUp();
        _game.Until(() => !Launch.IsShowing("Hatchery"));
    }

    [Test]
    public void WhoClosesTheWindowOverAPaintedEggIsAskedOnce()
    {
        var life = Lifecycle.Current;
        BeginToDraw();
        // AskFirst returns true when it puts a question before closing and false when the window
        // may close at once. Nothing has been drawn yet, so it is false.
        Assert.That(life.AskFirst(), Is.False, "nothing would be lost");
        _game.Drag(0.3f, new Vector2(0.42f, 0.6f), new Vector2(0.58f, 0.6f));
        _game.Advance(1);
        Assert.That(life.AskFirst());
        _game.Advance(1);
        _game.Tap("Stay");
        _game.Advance(1);
        // Stay cancels the closing and takes the dialog away. Asking again must raise the question
        // anew, which the last member of the tuple does while it is checked.
        Assert.That((life.IsClosing, Launch.IsShowing("UnfinishedDialog"), life.AskFirst()), Is.EqualTo((false, false, true)));
        Assert.That(life.AskFirst(), "a double click is one wish, and the question is not even seen yet");
        _game.Advance(2);
        // By now the question has been seen. Another wish to close counts as the answer, so
        // AskFirst no longer holds it up.
        Assert.That(life.AskFirst(), Is.False, "whoever closes it again means it");

        _game.Advance(1);
        _game.Tap("Panel/Leave");
        _game.Until(() => life.HasEnded);
    }

    [TestCase(0, TestName = "What a finger is just drawing on the egg is not lost without a question")]
    [TestCase(11, TestName = "Nor is what stays on the egg when no more can be taken back")]
    public void WhatIsOnTheEgg(int strokes)
    {
        BeginToDraw();
        for (var stroke = 0; stroke < strokes; stroke++)
        {
            // Eleven strokes are more than the undo history keeps, so some paint stays on the egg
            // when nothing more can be taken back.
            _game.Drag(0.1f, new Vector2(0.42f, 0.6f), new Vector2(0.58f, 0.6f));
            _game.Advance(0.2f);
        }

        if (strokes == 0)
            _game.RestThumb(0.5f, 0.6f);
        // Undoes everything there is. In the case without strokes the thumb is still down, and its
        // unfinished line alone must be enough for the question.
        while (Managers.Game.Surface!.UndoAvailable)
            Signal.Send(SignalType.Undo);
        Assert.That(Lifecycle.Current.AskFirst());
    }

    [TestCase(true, TestName = "A link leads away from a painted egg only when the child agrees")]
    [TestCase(false, TestName = "So does a reminder")]
    public void SomebodyElseWantsTheChild(bool isLink)
    {
        BeginToDraw();
        _game.Drag(0.3f, new Vector2(0.42f, 0.6f), new Vector2(0.58f, 0.6f));
        _game.Advance(1);
        // Both answers are given in one game. Staying must leave the paint and the place as they
        // were, otherwise the second round would not be asked again.
        foreach (var (answer, place) in new[] { ("Stay", "Hatchery"), ("Panel/Leave", "LabMap") })
        {
            if (isLink)
                Lifecycle.Current.OpenLink("pelmora://open?LabMap");
            else
                Managers.NotificationManager.HandleActionedNotification(
                    new AndroidGameNotification { Data = """{"DestinationLocation":"LabMap"}""" }, false);
            Reach("UnfinishedDialog");
            _game.Advance(1);
            _game.Tap(answer);
            _game.Advance(1);
            // Changing places takes a while, and the name is compared once the game has settled.
            _game.Until(() => Launch.IsIdle);
            Assert.That(Managers.LocationManager.CurrentLocationName, Is.EqualTo(place));
        }
    }

    [Test]
    public void NobodySpeaksWhileTheChildDecidesAboutItsEgg()
    {
        // The lines belonging to the stations after drawing. None may be heard while the question
        // is open, though 20 pass, which would otherwise be enough to reach the last.
        string[] stations = ["PetHatch_Dry", "PetHatch_Night", "PetHatch_TapEgg"];
        BeginToDraw();
        TapWhenReady();
        _game.Advance(0.3f);
        _game.Press("Escape");
        Reach("UnfinishedDialog");
        _game.Advance(20);
        Assert.That(_game.Sounds.Intersect(stations), Is.Empty);
        _game.Tap("Stay");
        // After Stay the hatching picks up where it was held, and the request to tap the egg comes
        // within 5.
        _game.Until(() => _game.Sounds.Contains("PetHatch_TapEgg"), 5);
    }

    [Test]
    public void WhereThereIsNoWayBackEscapeDoesNotSayThatAnEggIsKept()
    {
        BeginToDraw();
        TapWhenReady();
        // The jump marks the end of drying; from here on the test takes away the means of going
        // back.
        _game.Until(() => _game.Sounds.Any(sound => sound.StartsWith("Hatchery_EggJump", StringComparison.Ordinal)));
        _hatchery.NavigationStyle = NavigationButtonType.None;
        Managers.DialogManager.Remove("NavigationDialog");
        // The removed dialog must be gone before Escape is pressed, or the key could still reach
        // it.
        _game.Until(() => !Managers.DialogManager.ShowingDialog);
        _game.Press("Escape");
        Reach("UnfinishedDialog");
        Assert.That(Launch.IsShowing("ConfirmMessageDialog"), Is.False);
    }

    [TestCase(false, false, "Coloring_UseFinger", TestName = "A child that does nothing is shown how to draw")]
    [TestCase(true, false, "Coloring_TapToolBox", TestName = "A child that draws hears of the tool box")]
    [TestCase(true, true, "", TestName = "A child that has found the tool box is left alone")]
    public void Hints(bool draws, bool opensBox, string heard)
    {
        BeginToDraw();
        if (draws)
            _game.Tap(0.5f, 0.6f);
        if (opensBox)
            _game.Tap(0.5f, 0.05f);
        _game.Advance(62);
        // Intersect gives each name once however often it was spoken, so the result is a single
        // hint, or empty text when neither was heard.
        Assert.That(string.Join(' ', _game.Sounds.Intersect(["Coloring_UseFinger", "Coloring_TapToolBox"])), Is.EqualTo(heard));
    }

    [TestCase(0, TestName = "Leaving while the egg gets its colour costs no egg")]
    [TestCase(1, TestName = "Leaving in the middle of a drawing costs no egg")]
    [TestCase(2, TestName = "Leaving while the egg dries costs no egg")]
    public void LeavingEarly(int stationsDone)
    {
        // Each round confirms one station: 0 leaves at the choice of colour, 1 during the drawing,
        // 2 during the drying. In all three the pets are unchanged and the 3 eggs are still there.
        for (var i = 0; i < stationsDone; i++)
        {
            TapWhenReady();
            _game.Advance(1.5f);
        }

        Leave();
        Assert.That((OwnPets(), SaveUtil.Rewards.Eggs), Is.EqualTo((_pets, 3)));
    }

    [TestCase(false, TestName = "A pet whose shell is breaking comes home with a child that leaves")]
    [TestCase(true, TestName = "It does so when the window is closed")]
    public void LeavingInTheLastMoment(bool closes)
    {
        for (var i = 0; i < 2; i++)
        {
            TapWhenReady();
            _game.Advance(1.5f);
        }

        // Stops as soon as the shell counts as hatched, before the reveal has run. Leaving at this
        // very moment must still bring the pet home and use up one egg.
        for (var taps = 0; !_hatchery.Egg!.Hatched && taps < 160; taps++)
        {
            _game.Tap(0.5f, 0.5f);
            _game.Advance(0.25f);
        }

        if (closes)
        {
            Lifecycle.Current.Close();
            // The pet is saved during the ending, so the counts are read after it is over.
            _game.Until(() => Lifecycle.Current.HasEnded);
        }
        else
        {
            Leave();
        }

        Assert.That((OwnPets(), SaveUtil.Rewards.Eggs), Is.EqualTo((_pets + 1, 2)));
        // Takes the last pet that is not a companion, which is the one just hatched, and looks for
        // its portrait.
        Assert.That(PortraitOf(Managers.PetBuilder.PetsList.Last(pet => !PetBuilder.IsCompanionPet(pet.Id))), Does.Exist);
    }

    [Test]
    public void AChildThatStopsTappingIsShownAgainHowItGoesOn()
    {
        FirstDay.TakePrizes();
        BeginToDraw();
        TapWhenReady();
        _game.Until(() => Managers.OnboardingManager.IsPlaying);
        // Two rounds show that the hand returns after every pause and not just the first. A tap
        // hides it at once, and after 5 without a tap it plays again.
        for (var i = 0; i < 2; i++)
        {
            _game.Tap(0.5f, 0.5f);
            Assert.That(Managers.OnboardingManager.IsPlaying, Is.False);
            _game.Advance(5);
            Assert.That(Managers.OnboardingManager.IsPlaying);
        }
    }

    [Test]
    public void NobodyAsksForATapBehindAChildThatLeavesTheNest()
    {
        BeginToDraw();
        TapWhenReady();
        _game.Until(() => _game.Sounds.Any(sound => sound.StartsWith("Hatchery_EggJump", StringComparison.Ordinal)));
        // Long enough for the egg to have landed, but before the request to tap it is spoken.
        // Leaving now must cancel that request.
        _game.Advance(0.8f);
        Leave();
        Assert.That(_game.Sounds, Does.Not.Contain("PetHatch_TapEgg"));
    }

    /// <summary>
    /// Companion pets are in the same list but are not the child's own, so they are left out of
    /// every count.
    /// </summary>
    private static int OwnPets() => Managers.PetBuilder.PetsList.Count(pet => !PetBuilder.IsCompanionPet(pet.Id));

    private string PortraitOf(PetDefinition pet) => Path.Combine(_game.DataFolder, "Photos", "Portraits", pet.Id + ".png");

    /// <summary>
    /// Waits until the dialog has finished entering, since one that is still coming in may not take
    /// a tap yet. A dialog that does not exist yet simply keeps the wait going.
    /// </summary>
    private void Reach(string dialog) => _game.Until(() => Managers.DialogManager.GetDialog(dialog) is { IsEntered: true });

    /// <summary>The button does not hear a finger that has tapped all the time since before it came.</summary>
    private void TapWhenReady()
    {
        _game.Until(() => Managers.DialogManager.GetDialog("HatcheryConfirmDialog") is HatcheryConfirm_Ctrl { HearsTaps: true });
        _game.Advance(0.6f);
        _game.Tap("Ready");
    }

    /// <summary>
    /// Confirms the egg without choosing a colour, so a test that needs a certain one must set it
    /// beforehand.
    /// </summary>
    private void BeginToDraw()
    {
        TapWhenReady();
        Reach("ColoringHud");
    }

    private void Leave()
    {
        // This asks for the change, and the wait sees it through. Without it, a test would compare
        // pets and eggs before the hatchery had dealt with the departure.
        Managers.LocationManager.GoToTitleSplash();
        _game.Until(() => Managers.LocationManager.CurrentLocationName == "TitleSplash");
    }
}
