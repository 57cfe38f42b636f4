/*
 * Plays the letters game by touch, from a visit with optional wishes through spelling and spraying
 * to payment, saving or leaving. Changes to the word data are made before the visit, while waits
 * on AskedSlot make sure that a slot is ready before a tile is touched. Results are read from the
 * dust and completions that were signalled, the sounds played, the saved pages and the paint on
 * the surface. Several tests let extra seconds pass before they assert, so that a late reward or
 * sound would still be noticed.
 */
using System.Numerics;
using Pelmora.Activities.Learning.Letters;
using Pelmora.Coloring;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;
using Pelmora.Tests.Activities.Pet;

namespace Pelmora.Tests.Activities.Learning.Letters;

/// <summary>Spelling and spraying, by touch.</summary>
public sealed class LettersGameTests() : Outing<LettersLocation>("LettersGame")
{
    [Test]
    public void AFirstWordIsSpelledSprayedAndPaid()
    {
        Visit();
        var word = Place.CurrentWord;
        Assert.That(word, Is.EqualTo("CAT"));
        Play.Until(() => Managers.OnboardingManager.IsPlaying);

        // Any tile but C is wrong for the first slot of CAT. Its place is noted before the drag,
        // since it has to return there.
        var wrong = Place.PickLettersGrp.FindAll<LettersObject>().First(tile => tile.Letter != "C").Node;
        var home = wrong.Position;
        Drag(1, wrong.Position, Place.AskedSlot!.Node.Position);
        Play.Until(() => Play.Sounds.Contains("Letters_Alphabet_C"));
        Assert.That(Vector3.Distance(wrong.Position, home), Is.LessThan(1));
        Assert.That(Place.AskedSlot.Letter, Is.EqualTo("C"));

        Play.Spell(byTapping: false);
        Play.Spray();
        Play.Until(() => Place.CurrentWord != word);
        Play.Until(() => Place.AskedSlot != null);
        // A word that nobody wished for pays 15 dust, but it signals no completion and leaves no
        // saved page.
        Assert.That(Dust, Is.EqualTo(new[] { 15 }));
        Assert.That(Completed, Is.Empty);
        Assert.That(Play.Sounds, Is.SupersetOf(new[] { "Word_Cat", "Letters_Spray_PaintLoop" }));
        Assert.That(FilesIn("ColoringSaves", "SpellAndSpray"), Is.Empty);
        Assert.That(Managers.OnboardingManager.Viewed, Is.SupersetOf(new[] { "LettersGame_DragDrop", "LettersGame_DrawLetter" }));

        // The surface is as good as new for the second word.
        Play.Spell(byTapping: true);
        Play.SprayCharacter();
        Assert.That(PaintAt(Place.CurrentDrawLetter!.StepPaths[0].PathPoints[10]).A, Is.GreaterThan(0.8f));
    }

    [Test]
    public void AWantedSumIsKeptAsAPageInItsFolder()
    {
        Visit((DestinationKey.SelectorData, "Math"), (DestinationKey.TargetWord, "2+2=4"),
            (DestinationKey.MiscSaveTo, "../Gift"));
        Play.Spell(byTapping: true);
        Assert.That(Play.Sounds, Is.SupersetOf(new[] { "Symbols_Plus", "Symbols_Equals", "Sum_2Plus2" }));
        // Only the digits of 2+2=4 are sprayed, in their order, which gives 224. The plus and
        // equals signs are heard during spelling but not painted.
        Assert.That(Play.Spray(), Is.EqualTo("224"));
        Play.Until(() => Launch.IsShowing("World"));

        var page = Managers.ArtOrganizer.SpellAndSprayPages.Single().PageId;
        // The page id is looked up under the very text that was passed as MiscSaveTo, so a name
        // that looks like a path has to work as a plain key.
        Assert.That(SaveUtil.Misc.DataSet.GetValue("../Gift"), Is.EqualTo(page));
        Assert.That((Completed.Single(), Dust.Single(), FilesIn("ColoringSaves", "SpellAndSpray").Length),
            Is.EqualTo(("LettersGame", 15f, 2)));
        var picture =
            Texture.Decode(File.ReadAllBytes(ColoringSerialization.GetUserCreatedPagePath(page, ColoringType.SpellAndSpray)))!;
        // Saturation tells paint from paper. Along the middle row the leftmost pixel must be
        // almost colourless, while some pixel in the left quarter must exceed 0.3.
        var middleRow = Enumerable.Range(0, picture.Width)
            .Select(x => picture.GetPixel(x, picture.Height / 2).ToHsv().Saturation).ToArray();
        Assert.That((middleRow[0] < 0.05f, middleRow[..(picture.Width / 4)].Max() > 0.3f), Is.EqualTo((true, true)),
            "paper, and paint on it");

        Managers.ArtOrganizer.Refresh();
        Managers.LocationManager.GoTo("Coloring");
        ArriveAt("Coloring");
        // The saved page has to work as a colouring page too: it is found by its id, handed to the
        // colouring location, and counts as loaded once an ink image has a texture.
        Managers.LocationManager.GetCurrentLocation<ColoringLocation>()!.SetColoringLines(
            Managers.ArtOrganizer.GetPage(page)!, ColoringType.Coloring);
        Play.Until(() => SceneTree.Current.FindAll<InkImage>().Any(lines => lines.Texture != null));
    }

    [Test]
    public void AWordThatSomebodyWaitsForIsNotLostWithoutAQuestion()
    {
        Visit((DestinationKey.TargetWord, "cat"), (DestinationKey.MiscSaveTo, "Gift"));
        Play.Spell();
        // Only one of the three characters is sprayed, so the word is still unfinished when the
        // child gives up.
        Play.SprayCharacter();
        Play.Advance(0.5f);
        Play.GiveUp();
        Play.Until(() => Place.IsLeaving);
    }

    [Test]
    public void AWordThatIsCelebratedIsNotCalledUnfinished()
    {
        Visit((DestinationKey.TargetWord, "cat"), (DestinationKey.MiscSaveTo, "Gift"));
        Play.Spell();
        Play.Spray();
        // All characters are sprayed by now, so Escape falls into the celebration. The page must
        // still be saved afterwards, which the last wait checks.
        Play.Advance(2);
        Play.Press("Escape");
        Play.Advance(1);
        Assert.That(Launch.IsShowing("UnfinishedDialog"), Is.False);
        Play.Until(() => Managers.ArtOrganizer.SpellAndSprayPages.Count() == 1);
    }

    [Test]
    public void TheRainbowCanChangesColourAlongAStrokeAndAPlainOneDoesNot()
    {
        Visit((DestinationKey.TargetWord, "no such word"));
        Play.Spell(byTapping: true);
        var cans = NodeOf("Tray").FindAll<LettersSprayBottle>();
        // The tuple is evaluated from left to right, so the last can is used first and the one at
        // index 4 second. That order is why only the latter is selected afterwards. The strokes
        // run at heights 200 and -200 so that neither covers the other.
        Assert.That((HueChangeWith(cans[^1], y: 200) > 0.05f, HueChangeWith(cans[4], y: -200) < 0.01f), Is.EqualTo((true, true)));
        Assert.That(cans.Where(can => can.IsSelected), Is.EqualTo(new[] { cans[4] }));

        float HueChangeWith(LettersSprayBottle can, float y)
        {
            Play.Tap(can.Node);
            var letter = Place.CurrentDrawLetter!.Node;
            Drag(1, letter.ToWorld(new(-600, y, 0)), letter.ToWorld(new(600, y, 0)));
            // Both samples lie inside the stroke, which runs from -600 to 600, and far enough
            // apart for a gradual change of hue to show.
            return MathF.Abs(PaintAt(new(-300, y, 0)).ToHsv().Hue - PaintAt(new(550, y, 0)).ToHsv().Hue);
        }
    }

    [Test]
    public void OfADoubleLetterTheTileThatIsLeftWiggles()
    {
        Visit((DestinationKey.TargetWordPack, "2"), (DestinationKey.TargetWord, "Apple"));
        // Two placements fill A and the first P of Apple, so the slot that asks next wants the
        // second P. The tile looked up below is therefore one that still waits among the tiles to
        // pick.
        for (var placed = 0; placed < 2; placed++)
            Play.PlaceTile(byTapping: true);
        Play.Until(() => Place.AskedSlot != null);
        var tile = Place.PickLettersGrp.FindAll<LettersObject>().First(tile => tile.Letter == "P").Node;
        var tilt = tile.LocalRotation;
        Play.Advance(6.8f);
        Assert.That(tile.LocalRotation, Is.Not.EqualTo(tilt));
    }

    [Test]
    public void ATileThatIsTappedBeforeItsSlotAsksStaysWhereItIs()
    {
        Visit();
        Play.Until(() => Place.AskedSlot != null);
        // C is tapped while its slot asks, and A directly after, before the second slot does. Had
        // the early tap been remembered, A would have moved on its own and the slot would no
        // longer ask for it.
        foreach (var letter in "CA")
            Play.Tap(Place.PickLettersGrp.FindAll<LettersObject>().First(tile => tile.Letter == $"{letter}").Node);
        Play.Until(() => Place.AskedSlot is { Letter: "A" });
        Play.Advance(1);
        Assert.That(Place.AskedSlot?.Letter, Is.EqualTo("A"));
    }

    [Test]
    public void AFingerThatSlipsALittleOnATileHasTappedIt()
    {
        Visit();
        Play.Until(() => Place.AskedSlot != null);
        var tile = Place.GetCurrentLetterAnswer()!.Node.Position;
        // The finger travels 35 units sideways and lifts. That must count as a tap, which sends
        // the tile to its slot, and not as a drag that ends nowhere.
        Drag(2, tile, tile + new Vector3(35, 0, 0));
        Play.Until(() => Place.DropLettersGrp.FindAll<LettersObject>().Count == 1, 2);
    }

    [TestCase("Slots")]
    [TestCase("Ear")]
    public void TheWantedLetterIsNamedToWhoAsks(string asked)
    {
        Visit();
        Play.Until(() => Place.AskedSlot != null);
        Play.Tap(asked == "Slots" ? Place.AskedSlot!.Node : NodeOf(asked));
        Play.Advance(1);
        Assert.That(Play.Sounds, Does.Contain("Letters_Alphabet_C"));
    }

    [Test]
    public void TheNextLetterIsNamedToWhoOnlyWaits()
    {
        Visit();
        Play.PlaceTile(byTapping: true);
        Play.Advance(30);
        Assert.That(Play.Sounds, Does.Contain("Letters_Alphabet_A"));
    }

    [TestCase(true, 1, TestName = "A tile held over its slot lands there when the focus goes")]
    [TestCase(false, 0, TestName = "One held elsewhere goes home")]
    public void LosingTheFocus(bool isOverSlot, int placed)
    {
        Visit();
        Play.Until(() => Place.AskedSlot != null);
        var tile = Place.GetCurrentLetterAnswer()!.Node;
        var (home, slot) = (tile.Position, Place.AskedSlot!.Node.Position);
        // The finger goes down and moves but is not lifted in this test, so the loss of focus
        // alone has to end the drag. Over the slot the tile is placed, elsewhere it returns home.
        Hold(home, Vector3.Zero, isOverSlot ? slot : new(900, 300, 0));
        Lifecycle.Current.Focus(false);
        Play.Advance(1);
        Assert.That(Place.DropLettersGrp.FindAll<LettersObject>(), Has.Count.EqualTo(placed));
        Assert.That(Vector3.Distance(tile.Position, isOverSlot ? slot : home), Is.LessThan(1));
    }

    [TestCase(1, 0.1f, TestName = "Leaving while a tile flies")]
    [TestCase(3, 2.5f, TestName = "Leaving while the word is sounded out")]
    public void LeavingPaysNothing(int tiles, float secondsLater)
    {
        Visit();
        // With one tile, the child leaves 0.1 seconds after the tap, in mid-flight. With three,
        // CAT is complete and being sounded out but not yet sprayed, so nothing has been earned.
        for (var placed = 0; placed < tiles; placed++)
            Play.PlaceTile(byTapping: true);
        Play.Advance(secondsLater);
        Leave();
        // Eight further seconds give anything still pending the time to pay or complete by
        // mistake, and to leave a Ghost node behind.
        Play.Advance(8);
        Assert.That((Dust.Count, Completed.Count, HeadlessGame.Find("Ghost")), Is.EqualTo((0, 0, (Node?)null)));
    }

    /// <summary>
    /// NUnit gathers the arguments after the first into the params array, so this case expects no
    /// completion and the next expects exactly one. The dust is 15, paid once, in both.
    /// </summary>
    [TestCase("")]
    [TestCase("cat", "LettersGame")]
    public void WhoLeavesWhileTheWordIsCelebratedIsPaidOnce(string wanted, params string[] done)
    {
        Visit((DestinationKey.TargetWord, wanted));
        Play.Spell(byTapping: true);
        Play.Spray();
        Play.Advance(0.5f);
        Leave();
        Play.Advance(8);
        Assert.That(Dust, Is.EqualTo(new[] { 15 }));
        Assert.That(Completed, Is.EqualTo(done));
    }

    [Test]
    public void TheChestThatAWantedWordBringsIsOpenedBeforeTheChildLeaves()
    {
        Visit((DestinationKey.TargetWord, "cat"));
        // The time of the last reward is set back before the word is finished, because finishing
        // it is what has to bring up the chest.
        SaveUtil.Rewards.LastRewardTime = 0;
        Play.Spell(byTapping: true);
        Play.Spray();
        Play.Until(() => Launch.IsShowing("RewardDialog"));
        // The dialog is left open for five seconds. The location must not lead the child away
        // underneath it.
        Play.Advance(5);
        Assert.That(Managers.LocationManager.CurrentLocationName, Is.EqualTo("LettersGame"));
    }

    [Test]
    public void AWordWithoutARecordingIsOnlySpelledOut()
    {
        // The sound id is replaced before the visit, so that the round is played with a recording
        // that cannot be found.
        Managers.DataHub.GetData<LettersData>()!.Words[0].Words[0].SoundId = "Lost";
        Visit();
        Play.Spell(byTapping: true);
        Assert.That(Play.TakeComplaints(), Has.Some.Contains("Audio Item for Word: Lost could not be found."));
        Assert.That((Play.Sounds.Count("Letters_Alphabet_T".Equals), Play.Sounds.Contains("Letters_Spell_YouSpelled")),
            Is.EqualTo((2, false)));
    }

    [Test]
    public void APackWithoutAPlayableWordLeadsBack()
    {
        // Each pack is cut down to one word whose é has no letter to show. With no other word to
        // fall back on, the location has to return to the world and leave a warning.
        Managers.DataHub.GetData<LettersData>()!.Words.ForEach(pack => pack.Words = [new() { Word = "café" }]);
        Managers.LocationManager.GoTo("LettersGame");
        Play.Until(() => Launch.IsShowing("World"));
        Play.ExpectWarning("no letters for the word 'café'");
    }

    private static Color PaintAt(Vector3 onLetter)
    {
        var paint = Place.DrawSurface.PaintTexture;
        // Turns a point on the letter into a share of the surface: scaled as the letter is,
        // divided by the surface size, and moved by half because the letter's origin is the
        // surface's middle. A scaled x of 300 on a surface 1200 wide gives 0.25 + 0.5 = 0.75,
        // which is pixel 300 of a paint texture 400 wide.
        var share = onLetter.AsVector2() * Place.EditLetterScale / Place.SurfaceMgr.Size + new Vector2(0.5f);
        return paint.GetPixel((int)(share.X * paint.Width), (int)(share.Y * paint.Height));
    }
}
