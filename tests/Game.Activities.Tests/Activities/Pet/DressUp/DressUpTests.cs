/*
 * Plays through visits to the dress-up room by simulated touch and checks what the pet wears,
 * which way it faces and what is kept afterwards. A typical test opens the room with Visit,
 * passing destination data where the case needs it, then acts through Play or straight on Place,
 * and reads the result from Worn or from the node under RotatePet. Saved clothes, portraits and
 * rewards are written on the way out, so tests that check them first leave or close the window.
 * Time moves on when a test calls Advance, Step or Until, and the waits are part of what is
 * tested.
 */
using System.Numerics;
using Pelmora.Activities.Pet.DressUp;
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Input;
using Pelmora.Engine.Physics;
using Pelmora.Engine.Platform;

namespace Pelmora.Tests.Activities.Pet.DressUp;

public sealed class DressUpTests() : Outing<PetDressUpLocation>("PetDressUp")
{
    /// <summary>
    /// Gesture points are fractions of the screen with y growing upwards: the cases below touch the
    /// belly at 0.38 and the glasses at 0.6. So 0.1 is near the bottom edge, where the row of
    /// things lies.
    /// </summary>
    private static readonly Vector2 MiddleOfRow = new(0.5f, 0.1f);
    private static readonly Vector2 OnPet = new(0.5f, 0.5f);
    private static readonly Vector2 BesidePet = new(0.15f, 0.6f);

    /// <summary>
    /// Looked up anew at every use, so it follows whichever pet stands under PetTarget at that
    /// moment. It needs a visit that has a pet; without one the caller fails on null.
    /// </summary>
    private static PetBase Body => Place.PetTarget.FindInChildren<PetBase>()!;

    /// <summary>
    /// Fills a new list at every read, so a value kept from before a gesture does not change with
    /// it. The order is that of GetAccessoryIds, and the comparisons with Is.EqualTo depend on it.
    /// </summary>
    private static List<string> Worn
    {
        get
        {
            var ids = new List<string>();
            Body.GetAccessoryIds(ids);
            return ids;
        }
    }

    [Test]
    public void WhatItWearsComesOffAsTheHandShows()
    {
        // The selector data brings the named hat to the middle of the row, which is why the drag
        // from MiddleOfRow picks up this hat and no other.
        Visit((DestinationKey.SelectorData, "Hat_Chef"));
        Play.Drag(0.5f, MiddleOfRow, OnPet);
        Assert.That(Worn, Is.EqualTo(["Hat_Chef"]));
        Play.DoAsShown();
        Assert.That(Worn, Is.Empty);
    }

    [Test]
    public void TheHandDoesNotPullAtWingsThatNobodySees()
    {
        Visit((DestinationKey.SelectorData, "Back_Ladybird"));
        Play.Drag(0.5f, MiddleOfRow, OnPet);
        // Long enough for the hint about taking things off to come if it were going to. The wings
        // are hidden behind the pet here, so it has to stay silent until the pet is turned.
        Play.Advance(20);
        Assert.That(Play.Sounds, Has.No.Member("DressUp_Remove"));
        // Dividing the angle by the modifier cancels the factor that the drag applies, so 180
        // means half a turn however sensitive the turning is set.
        Place.RotatePet.Drag(new(180 / Place.RotatePet.RotateDragModifier, 0));
        Play.DoAsShown();
        Assert.That(Worn, Is.Empty);
    }

    /// <summary>
    /// The numbers are the degrees the pet is turned and the height at which the finger starts:
    /// 0.38 is the belly, 0.6 the face. The flag says whether the thing comes off.
    /// </summary>
    [TestCase("Back_Ladybird", 0, 0.38f, false, TestName = "A finger on the belly turns the pet and leaves its wings alone")]
    [TestCase("Back_Cape", 0, 0.38f, false, TestName = "A cape does not come off by the belly, for all its clasp")]
    [TestCase("Back_Ladybird", 180, 0.38f, true, TestName = "Wings come off from behind")]
    [TestCase("Glasses_Sun", 180, 0.6f, false, TestName = "Glasses stay on when only the back of the head is seen")]
    [TestCase("Costume_Astronaut", 0, 0.38f, true, TestName = "A suit comes off by the belly")]
    public void OnlyWhatIsSeenComesOff(string id, float turned, float height, bool comesOff)
    {
        Visit();
        Place.WearAccessory(id, Managers.Inventory.GetItem<AccessoryUIItem>(InvType.AccessoryUI, id)!.Type);
        // Something put on the back makes the pet turn round and return, which is over after 3.5
        // in ShowingItsBack. Waiting 4 keeps that movement from mixing with the turn made next.
        Play.Advance(4);
        Place.RotatePet.Drag(new(turned / Place.RotatePet.RotateDragModifier, 0));
        // Taken after the deliberate turn, so a difference later can come from the finger alone.
        var before = Place.RotatePet.Node.LocalRotation;
        Play.Drag(0.4f, new(0.5f, height), BesidePet);
        // The same drag must do one of two things, undress or turn, and not both or neither. For
        // the ladybird wings seen from the front the pair is (false, true): still worn, but
        // turned.
        Assert.That((Worn.Count == 0, Place.RotatePet.Node.LocalRotation != before), Is.EqualTo((comesOff, !comesOff)));
    }

    [Test]
    public void AWholeVisit()
    {
        Visit((DestinationKey.SelectorData, "Hat_Chef"), (DestinationKey.MiscSaveTo, "Dressed"));
        // Waiting for the hint here makes it count as given, which the tally of hints in the
        // second visit relies on.
        Play.Until(() => Play.Sounds.Contains("DressUp_Add"));
        // The finger crosses the pet and lets go beside it, so the place of release decides, not
        // the path.
        Play.Drag(0.5f, MiddleOfRow, new(0.5f, 0.3f), BesidePet);
        Assert.That(Worn, Is.Empty, "dropped beside the pet");
        Play.Advance(0.5f);
        Play.Drag(0.5f, MiddleOfRow, OnPet);
        Assert.That(Worn, Is.EqualTo(["Hat_Chef"]));

        Play.Until(() => Play.Sounds.Contains("DressUp_Remove"));
        // A tug of 0.05 of the screen's width is too short to pull the hat off. Hat() is asked
        // again before each drag because the hat moves with the pet.
        Play.Drag(0.3f, Hat(), Hat() + new Vector2(0.05f, 0));
        Assert.That(Worn, Is.Not.Empty, "a short tug leaves it on");
        // One unbroken drag leads off the pet and back onto it. Had the hat not come loose on the
        // way, there would be no take-off sound; the expected pair is one thing worn and one
        // sound.
        Play.Drag(0.6f, Hat(), BesidePet, OnPet);
        Assert.That((Worn.Count, Play.Sounds.Count(sound => sound.StartsWith("Dressup_TakeOff", StringComparison.Ordinal))),
            Is.EqualTo((1, 1)), "off and on again");
        Play.Drag(0.4f, Hat(), BesidePet);
        Assert.That(Worn, Is.Empty);

        Play.Tap("Hat_Wizard");
        Play.Tap("Hat_Wizard");
        Assert.That(Worn, Is.EqualTo(["Hat_Wizard"]), "a double tap puts it on");
        // The pause separates the next tap from the double tap. Without it that tap could be taken
        // as part of the same gesture instead of taking the hat off.
        Play.Advance(1);
        Play.Tap("Hat_Wizard");
        Assert.That(Worn, Is.Empty);
        Play.Tap("Hat_Pirate");
        // This drag runs beside the pet and so turns it. Forward.Z is near 1 when it faces the
        // child and near -1 when it faces away; the visit then ends in that position.
        Play.Drag(0.4f, new(0.1f, 0.5f), new(0.3f, 0.5f));
        Assert.That(Place.RotatePet.Node.Forward.Z, Is.LessThan(-0.9f), "it has its back to the child");
        Assert.That(GoBack(), Is.EqualTo(Own.Id));

        Assert.That(Own.Accessories, Is.EqualTo(["Hat_Pirate"]));
        Assert.That(FilesIn("Photos", "Portraits").Select(Path.GetFileNameWithoutExtension), Is.EqualTo([Own.Id]));
        Assert.That(SaveUtil.Misc.DataSet.GetValue("Dressed"), Is.EqualTo(Own.Id));
        Assert.That((string.Join(' ', Completed), Dust.Count), Is.EqualTo(("PetDressUp", 0)));

        // The second visit starts with the pirate hat on. The sound list still holds the first
        // visit, so a total of 2 means one hint of each kind then and none now.
        Visit();
        Play.Advance(25);
        Assert.That(Play.Sounds.Count(sound => sound is "DressUp_Add" or "DressUp_Remove"), Is.EqualTo(2),
            "each hint comes in one visit only");
        Play.Drag(0.4f, Hat(), BesidePet);
        Assert.That(Worn, Is.Empty, "what it came in can be pulled off too");
    }

    [Test]
    public void ClosingTheWindowLeavesThePetItsClothesAndTakesItsPortrait()
    {
        Visit((DestinationKey.SelectorData, "Hat_Chef"));
        Play.Drag(0.5f, MiddleOfRow, OnPet);
        Lifecycle.Current.Close();
        // Close merely starts the ending. Clothes and portrait are complete once HasEnded is true,
        // so they must not be read earlier.
        Play.Until(() => Lifecycle.Current.HasEnded);
        Assert.That((string.Join(' ', Own.Accessories), Completed.Count), Is.EqualTo(("Hat_Chef", 1)));
        Assert.That(FilesIn("Photos", "Portraits").Select(Path.GetFileNameWithoutExtension), Is.EqualTo([Own.Id]));
    }

    /// <summary>
    /// Things are put on from left to right, and the second string is what remains. In the first
    /// case the bee costume comes last and removes cap, bell and socks, while the glasses stay.
    /// </summary>
    [TestCase("Hat_Cap Chest_Bell Feet_Socks Glasses_Sun Costume_Bee", "Glasses_Sun Costume_Bee",
        TestName = "A costume displaces hat, chain and socks")]
    [TestCase("Costume_Bee Chest_Bell Hat_Crown", "Chest_Bell Hat_Crown", TestName = "A hat displaces a costume")]
    [TestCase("Top_Stars Hat_Cap", "Hat_Cap", TestName = "What a hat minds comes off")]
    [TestCase("Costume_Astronaut Top_Bows", "Top_Bows", TestName = "Bows do not vanish in a helmet")]
    public void Displacing(string putOn, string worn)
    {
        Visit();
        var things = putOn.Split(' ')
            .Select(id => Managers.Inventory.GetItem<AccessoryUIItem>(InvType.AccessoryUI, id)!).ToList();
        things.ForEach(thing => Place.WearAccessory(thing.Id, thing.Type));
        Assert.That(string.Join(' ', Worn), Is.EqualTo(worn));
        // Asks the room about every single thing and compares the answers with the pet's own list,
        // so the two views of what is worn cannot drift apart.
        Assert.That(things.Where(thing => Place.IsWearingAccessory(thing.Id, thing.Type))
            .Select(thing => thing.Id), Is.EqualTo(Worn));
    }

    [TestCase("Hat_Pirate", AccessoryType.HEAD, TestName = "A pet that was turned round shows its new hat")]
    [TestCase("Back_Jetpack", AccessoryType.BACK, TestName = "It comes back also when it was given something on its back")]
    public void TurnedRound(string id, AccessoryType type)
    {
        Visit();
        // Turns the pet almost fully away, so that facing forward at the end must be the work of
        // WearAccessory.
        Place.RotatePet.Drag(new(170 / Place.RotatePet.RotateDragModifier, 0));
        Place.WearAccessory(id, type);
        Play.Advance(3);
        Assert.That(Place.RotatePet.Node.Forward.Z, Is.GreaterThan(0.99f));
    }

    [TestCase(false, TestName = "The pet shows what it is given on its back")]
    [TestCase(true, TestName = "It turns round for the mirror")]
    public void ShowingItsBack(bool asksMirror)
    {
        Visit();
        if (asksMirror)
            Play.Tap("Mirror");
        else
            Place.WearAccessory("Back_Jetpack", AccessoryType.BACK);
        // At 1.5 the pet has its back to the child, and at 3.5 it faces forward again. Changing
        // the length of the turn means changing both waits, here and in OnlyWhatIsSeenComesOff.
        Play.Advance(1.5f);
        Assert.That(Place.RotatePet.Node.Forward.Z, Is.LessThan(-0.9f));
        Play.Advance(2);
        Assert.That(Place.RotatePet.Node.Forward.Z, Is.GreaterThan(0.99f));
    }

    [Test]
    public void APrizeIsTheFirstThingInTheRowUntilItWasWorn()
    {
        // Unlocking before the visit makes the skates new content. They then take the middle of
        // the row although the chef hat is asked for, and wearing them clears the mark.
        Managers.UnlocksManager.UnlockItem("Feet_Skates", InvType.AccessoryUI, UnlockType.Chest, save: false);
        Visit((DestinationKey.SelectorData, "Hat_Chef"));
        Play.Tap(MiddleOfRow.X, MiddleOfRow.Y);
        Assert.That(Worn, Is.EqualTo(["Feet_Skates"]));
        Assert.That(Managers.UnlocksManager.IsNewContent(InvType.AccessoryUI, "Feet_Skates"), Is.False);
    }

    [TestCase(false, TestName = "The portrait belongs to the pet that stood in")]
    [TestCase(true, TestName = "Without any pet the row works, and nothing is saved")]
    public void UnknownPet(bool hasNone)
    {
        // The list has to be emptied before the visit, since the room picks its pet when it opens.
        // No pet is called "Gone", so the other case falls back on the child's own.
        if (hasNone)
            Managers.PetBuilder.PetsList.Clear();
        Visit((DestinationKey.PetId, "Gone"));
        Play.Tap("Hat_Crown");
        Leave();
        Assert.That(Own.Accessories, Has.Count.EqualTo(hasNone ? 0 : 1));
        Assert.That(FilesIn("Photos", "Portraits").Select(Path.GetFileNameWithoutExtension),
            Is.EqualTo(hasNone ? [] : new[] { Own.Id }));
    }

    [Test]
    public void LosingFocusLeavesNothingInTheAir()
    {
        Visit();
        Play.Tap("Hat_Crown");
        // There is no Ended phase, so the finger still holds the hat when the focus goes.
        // Afterwards the dragged icon must be gone, and the hat is neither in the air nor on the
        // pet.
        foreach (var (phase, place) in new[] { (TouchPhase.Began, Hat()), (TouchPhase.Moved, BesidePet),
            (TouchPhase.Moved, BesidePet * 0.9f) })
            Play.Touch(phase, place.X, place.Y, steps: 2);

        Assert.That(Place.FakeDragIcon.Node.IsActive);
        InputState.Current.FeedFocusLoss();
        Play.Step(2);
        Assert.That((Place.FakeDragIcon.Node.IsActive, Worn.Count), Is.EqualTo((false, 0)));
    }

    [TestCase(5, "DressUpViewSpace", "DressUpWall", TestName = "The window shows where the pet came from")]
    [TestCase(1, "DressUpViewWinter", "DressUpWallWinter", TestName = "Winter changes the view and the room")]
    [TestCase(10, "DressUpViewSpace", "DressUpWallHalloween", TestName = "Halloween changes only the room")]
    public void Seasons(int month, string view, string wall)
    {
        // The date is fixed when a game begins, so the running one is disposed and another begun
        // before the visit.
        Play.Dispose();
        BeginOn(new(2026, month, 20));
        Visit((DestinationKey.LocationData, "space"));
        Assert.That(Place.HabitatWindow.Picture, Is.SameAs(Assets.Current.Find<Picture>(view)));
        // The wall is recognised by a single pixel, so the wall textures must differ at (9, 9) for
        // the cases to be told apart.
        Assert.That(Place.Background.Picture!.Texture.GetPixel(9, 9),
            Is.EqualTo(Assets.Current.Find<Texture>(wall)!.GetPixel(9, 9)));
    }

    [Test]
    public void TheIconToolTakesOnePictureOfEachThing()
    {
        // Works without a visit: the studio is spawned by itself and driven by its own buttons.
        var studio = Play.Spawn("CostumeStudio").Get<CostumeScreenshots>();
        Play.Step();
        Play.Tap("PreviousCamera");
        Assert.That(studio.ScreenshotButtonText!.Content, Is.EqualTo("Feet\nScreenshot"));
        Play.Tap("TakePictures");
        Play.Advance(1);
        Assert.That(FilesIn("DebugScreenshots").Select(Path.GetFileName),
            Is.EquivalentTo(["Hat_Cap_Icon.png", "Glasses_Sun_Icon.png"]));
        // One accessory left on the placeholder shows that the things were changed for each
        // picture and did not pile up.
        Assert.That(studio.PetPlaceholder.Node.FindAll<PetAccessory>(), Has.Count.EqualTo(1));
    }

    /// <summary>
    /// Projects the centre of the first accessory's collider into the screen fractions that Play
    /// expects. Something must be worn, otherwise the lookup gives null and the test fails here.
    /// </summary>
    private static Vector2 Hat() =>
        Place.Cam.WorldToViewport(Body.Node.FindInChildren<PetAccessory>()!.Node.Get<BoxCollider>().Bounds.Center).AsVector2();
}
