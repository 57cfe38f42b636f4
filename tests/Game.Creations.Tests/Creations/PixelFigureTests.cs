/*
 * Checks what becomes of pixel pieces after they are printed: how they come out into the street,
 * where they stand, and how the gallery shows and reopens them. Tests prepare pieces with
 * PixelPictures.Keep, which returns the id, and put that id into PixelArtSaves for the street. An
 * id without a saved place in the world counts as new and comes out of the printer first; one with
 * a place stands there at once. Camera, screen size and saves are set before the location that
 * reads them is entered.
 */
using System.Numerics;
using Pelmora.Creations.Pixels;
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Input;
using Pelmora.Engine.Interface.Controls;
using Pelmora.Engine.Running;
using Pelmora.Engine.Values;
using static Pelmora.Tests.Creations.PixelChild;

namespace Pelmora.Tests.Creations;

/// <summary>Finished figures, in the street and in the gallery.</summary>
public sealed class PixelFigureTests
{
    private static PixelGalleryLocation Gallery => Managers.LocationManager.GetCurrentLocation<PixelGalleryLocation>()!;
    /// <summary>
    /// Searched anew at every reading, so it shows the figures of that moment and works only in the
    /// world.
    /// </summary>
    private static List<PixelArt> InStreet => WorldEnvironment.S_World_Environment!.Node.FindAll<PixelArt>();

    private static Texture Blank(string page) => new PixelImageData(Assets.Current.Find<Texture>(page)!).Image;

    /// <summary>
    /// Follows one piece through all its stations: table, printer, street, a new place, gallery,
    /// table and street again. Its id, its colors and the place it was carried to have to survive
    /// each change of location.
    /// </summary>
    [Test]
    public void AFigureIsPrintedIntoTheStreetCarriedAndFoundAgainInTheGallery()
    {
        using var child = new PixelChild();
        var game = child.Game;
        child.OpenMiddlePage();
        child.Touch(10, 15);
        var colored = PixelPictures.Tell(Grid);
        game.Tap("PrintButton");
        game.Until(() => Table.Printer.PrintingFinished);
        WorldEnvironment.CameraLocation = new(84, 5, -15);
        game.Tap("Quit");
        child.Reach("World");
        Assert.That(InStreet, Is.Empty, "it is still in the printer");
        // This is the time that the tests allow one figure for coming out of the printer.
        game.Advance(4.2f);
        var figure = InStreet.Single();
        var (id, landed) = (Pieces.Single().PageId, figure.Node.Position);
        Assert.That(Vector3.Distance(landed, Managers.SaveManager.WorldSave.GetWorldVectorForId(id)), Is.LessThan(0.01));
        Assert.That(figure.Find<TutorialMarker>()?.Id, Is.EqualTo("PixelArt"));

        // One unit above the feet, so that the finger takes hold of the figure and not of the
        // ground.
        var grip = OnScreen(landed + Vector3.UnitY);
        game.Drag(1, grip, grip + new Vector2(0.2f, 0.1f));
        game.Advance(3);
        var left = figure.Node.Position;
        Assert.That(left.X - landed.X, Is.GreaterThan(2));
        // A figure grows while it is built, and being carried must not put it back to a smaller
        // scale.
        Assert.That(figure.Node.WorldScale.Y, Is.EqualTo(1).Within(0.1), "a size it had while it was printed");

        child.Go("PixelGallery");
        game.Tap("Edit");
        child.Reach("PixelColoring");
        Assert.That(PixelPictures.Tell(Grid), Is.EqualTo(colored).And.Contains("x"));
        child.GoBack("PixelGallery");
        child.Go("World");
        Assert.That(Managers.SaveManager.WorldSave.PixelArtSaves, Is.EqualTo([id]));
        Assert.That(Vector3.Distance(InStreet.Single().Node.Position, left), Is.LessThan(0.01));
    }

    /// <summary>
    /// The piece has an id in the save but no place, as after a game that ended between printing
    /// and the street.
    /// </summary>
    [Test]
    public void WhoClosedTheGameAfterPrintingSeesTheFigureComeOut()
    {
        using var child = new PixelChild();
        Managers.SaveManager.WorldSave.PixelArtSaves.Add(PixelPictures.Keep(Blank("Pixel_Cat")));
        child.Go("World");
        Assert.That(InStreet, Is.Empty, "it is still in the printer");
        child.Game.Advance(4.2f);
        Assert.That(Fingers.IsOnScreen(InStreet.Single().Node));
    }

    [Test]
    public void OfTwoNewFiguresTheSecondIsNotSeenBeforeItIsBuilt()
    {
        using var child = new PixelChild();
        Managers.SaveManager.WorldSave.PixelArtSaves.AddRange(
            [PixelPictures.Keep(Blank("Pixel_Cat")), PixelPictures.Keep(Blank("Pixel_Fox"))]);
        child.Go("World");
        var seen = new HashSet<PixelArt>();
        for (var frame = 0; frame < 9 * 60; frame++)
        {
            child.Game.Step();
            // The figure in the making hangs in Holder and later stands in the street, so both are
            // searched. A scale of 0.05 or less counts as not yet visible.
            var shown = InStreet.Concat(HeadlessGame.Find("Holder")!.FindAll<PixelArt>())
                .Where(figure => figure.Node.WorldScale.Y > 0.05f).ToList();
            // Once seen, the same object has to be there in each later frame. This fails if the
            // second figure shows up early and goes into hiding, or if a figure is replaced when
            // it moves to the street.
            Assert.That(seen, Is.SubsetOf(shown), "one has vanished again");
            seen.UnionWith(shown);
        }

        Assert.That(seen, Has.Count.EqualTo(2));
    }

    [Test]
    public void TheLessonIsAboutTheFigureThatComesAndNotAboutANearerOne()
    {
        using var child = new PixelChild();
        var (old, save) = (PixelPictures.Keep(Blank("Pixel_Cat")), Managers.SaveManager.WorldSave);
        save.PixelArtSaves.AddRange([old, PixelPictures.Keep(Blank("Pixel_Fox"))]);
        // The place makes this one an old figure that stands near the camera from the start; the
        // other has none and is still to come.
        save.AddWorldVectorEntry(old, new(84, 0, 4));
        child.Go("World");
        Managers.DataHub.GetData<TutorialData>()!.Tutorials.Add(
            new() { Id = "Carry", Enabled = true, Steps = [new() { ActionType = "TagPixelArt" }] });
        Managers.TutorialManager.ShowsTutorials = true;
        Managers.TutorialManager.ShowTutorial("Carry");
        child.Game.Advance(5);
        // X = 84 tells the old figure from the new one. The marker has to wait for the new one
        // instead of going to the figure that is already there.
        Assert.That(InStreet.ConvertAll(figure => (figure.Node.Position.X == 84, figure.Find<TutorialMarker>()?.Id)),
            Is.EquivalentTo([(true, null), (false, "PixelArt")]));
    }

    /// <summary>
    /// The figure has its place far from the printer, and the test does not set the camera. The
    /// view therefore has to go to the figure by itself on the way back to the street.
    /// </summary>
    [Test]
    public void AFigureThatWasChangedIsSeenWhereItStands()
    {
        using var child = new PixelChild();
        var (id, save) = (PixelPictures.Keep(Blank("Pixel_Cat")), Managers.SaveManager.WorldSave);
        save.PixelArtSaves.Add(id);
        save.AddWorldVectorEntry(id, new(20, 0, 5.5f));
        child.Go("PixelGallery");
        child.Game.Tap("Edit");
        child.Reach("PixelColoring");
        child.Touch(10, 15);
        child.Game.Tap("PrintButton");
        child.Game.Until(() => Table.Printer.PrintingFinished);
        child.Game.Tap("Quit");
        child.Reach("World");
        Assert.That(Fingers.IsOnScreen(InStreet.Single().Node));
    }

    /// <summary>
    /// Fills the street with saved places one unit apart, from firstTaken to 97. In the first case
    /// 38 are taken, in the second 24, which leaves room only further to the left.
    /// </summary>
    [TestCase(60, 80, TestName = "The view goes with a figure that finds no place beside the printer")]
    [TestCase(74, 78.2f, TestName = "And with one that only finds a place at the edge of the view")]
    public void BesideThePrinter(int firstTaken, float view)
    {
        using var child = new PixelChild();
        var save = Managers.SaveManager.WorldSave;
        save.PixelArtSaves.Add(PixelPictures.Keep(Blank("Pixel_Penguin")));
        for (var x = firstTaken; x < 98; x++)
        {
            // These ids have no piece behind them, so they occupy places without a figure, and the
            // penguin is the only one in the street.
            save.PixelArtSaves.Add($"pix_{x}");
            save.AddWorldVectorEntry(save.PixelArtSaves[^1], new(x, 0, 5));
        }

        WorldEnvironment.CameraLocation = new(view, 5, -15);
        child.Go("World");
        child.Game.Advance(6);
        var figure = InStreet.Single().Node.Position;
        // Looks one unit to both sides, as the whole figure has to be in view and not just its
        // middle.
        Assert.That(new[] { figure - Vector3.UnitX, figure + Vector3.UnitX }.Select(side => OnScreen(side).X),
            Is.All.InRange(0, 1));
    }

    [Test]
    public void AFigureThatIsColouredOnceMorePushesNoOtherOutOfTheStreet()
    {
        using var child = new PixelChild();
        var inWorld = Managers.SaveManager.WorldSave.PixelArtSaves;
        inWorld.AddRange([.. Enumerable.Range(0, 14).Select(number => $"pix_{number}"), PixelPictures.Keep(Blank("Pixel_Cat"))]);
        // Fifteen entries are a full list. Entering the piece a second time on leaving would push
        // out pix_0 or change the order, and the comparison with this copy notices both.
        string[] before = [.. inWorld];
        child.Go("PixelGallery");
        child.Game.Tap("Edit");
        child.Reach("PixelColoring");
        child.GoBack("PixelGallery");
        Assert.That(inWorld, Is.EqualTo(before));
    }

    /// <summary>
    /// Both cases make the same movement and differ only in the rest before letting go, so the
    /// speed at the end has to decide, not the distance.
    /// </summary>
    [TestCase(0, true, TestName = "A shelf that was pushed slides on")]
    [TestCase(30, false, TestName = "One that was held still first stays where it is")]
    public void LettingGoOfTheShelf(int stepsOfRest, bool slides)
    {
        using var child = new PixelChild();
        foreach (var page in Managers.ArtOrganizer.GetPixelPages().Take(12))
            PixelPictures.Keep(Blank(page.Asset));
        child.Go("PixelGallery");
        var shelf = Gallery.StandCollider.Node;
        var place = Gallery.EnvCamera.WorldToScreen(shelf.Position).AsVector2();
        child.Game.Touch(TouchPhase.Began, place);
        // The place changes after each touch: the twelfth is sent 330 pixels to the left and place
        // ends at 360. The touches of rest are sent there, so all but the first of them stand
        // still.
        for (var step = 0; step < 12; step++, place.X -= 30)
            child.Game.Touch(TouchPhase.Moved, place);
        for (var step = 0; step < stepsOfRest; step++)
            child.Game.Touch(TouchPhase.Moved, place);
        child.Game.Touch(TouchPhase.Ended, place);
        var left = shelf.Position.X;
        Assert.That(left, Is.Not.Zero);
        child.Game.Advance(1);
        Assert.That(MathF.Abs(shelf.Position.X - left) > 1, Is.EqualTo(slides));
        var inviting = Gallery.Stands.FindAll<PixelDisplayStand>().Single(stand => stand.GoldenButton.IsActive);
        // The stand with the golden button must be the one nearest to the middle, so it is at most
        // half a spacing away from it.
        Assert.That(MathF.Abs(inviting.Node.Position.X), Is.LessThanOrEqualTo(Gallery.StandSpacing / 2), "it has come to the middle");
    }

    [Test]
    public void NoToyOfTheStreetHidesANewFigure()
    {
        using var child = new PixelChild();
        WorldEnvironment.CameraLocation = new(84, 5, -15);
        child.Go("World");
        var toys = HeadlessGame.Find("StreetLooseToys")!.Children.Select(toy => toy.Position).ToArray();
        // Without toys the check below would pass without having compared anything.
        Assert.That(toys, Is.Not.Empty);
        // The camera stands at a negative Z, so a toy with a smaller Z is in front of the place.
        // Within 2 units to the side it would cover a figure there.
        Assert.That(HeadlessGame.Find("PixelWorks")!.Get<PixelObjectController>().PixelSpawnPoints.Select(place => place.Position)
            .Where(place => toys.Any(toy => toy.Z < place.Z && MathF.Abs(toy.X - place.X) < 2)), Is.Empty);
    }

    [Test]
    public void FifteenFiguresStandApartAndAreLight()
    {
        using var child = new PixelChild();
        var pages = Managers.ArtOrganizer.GetPixelPages();
        Managers.SaveManager.WorldSave.PixelArtSaves.AddRange(
            ["pix_lost", .. pages.Take(16).Select(page => PixelPictures.Keep(Blank(page.Asset)))]);
        child.Go("World");
        // The figures come out one after the other, so the time is counted once for each.
        child.Game.Advance(14 * 4.2f);
        // Two figures at the same place, to a tenth of a unit, would count as one and make the
        // number too small.
        Assert.That(InStreet.Select(figure => MathF.Round(figure.Node.Position.X, 1)).Distinct().Count(), Is.EqualTo(14));
        // Three indices make a triangle, so this limits the average number of triangles of a
        // figure.
        Assert.That(InStreet.Average(figure => figure.MeshFilter.Mesh!.Indices.Length / 3), Is.LessThan(1700));
    }

    /// <summary>
    /// Compares the uncolored piece of each page with all pages. Two pages that are too much alike
    /// would both match, and a piece could then be taken for the wrong one.
    /// </summary>
    [Test]
    public void EveryPageIsKnownByItsOwnPiecesAlone()
    {
        using var child = new PixelChild();
        var pages = Managers.DataHub.GetData<PixelPagesData>()!.PageSets.SelectMany(set => set.Pages)
            .Select(page => page.PageAsset).ToArray();
        foreach (var page in pages)
            Assert.That(pages.Where(other => PixelBuilder.DoesMatchOriginalArt(Blank(page), Assets.Current.Find<Texture>(other))),
                Is.EqualTo([page]));
    }

    [Test]
    public void APieceWithoutItsPageKeepsItsFile()
    {
        using var child = new PixelChild();
        // A drawing that belongs to no page of the library, so there is nothing to compare it with
        // when it is opened.
        var file = ColoringSerialization.GetThumbnailPath(PixelPictures.Keep(PixelPictures.Draw("rg #w")));
        var before = File.ReadAllBytes(file);
        child.Go("PixelGallery");
        child.Game.Tap("Edit");
        child.Reach("PixelColoring");
        child.Game.Tap(0.5f, 0.5f);
        child.GoBack("PixelGallery");
        // Compared byte by byte: opening, tapping and leaving must not write the piece anew or
        // spoil it.
        Assert.That(File.ReadAllBytes(file), Is.EqualTo(before));
        Assert.That(Gallery.StandsWithPiece, Is.EqualTo(1));
    }

    [Test]
    public void AFigureAndAnEmptyStandAnswerATapAndStartNothing()
    {
        using var child = new PixelChild();
        PixelPictures.Keep(Blank("Pixel_Cat"));
        child.Go("PixelGallery");
        var stands = Gallery.Stands.FindAll<PixelDisplayStand>();
        Assert.That(stands.Select(stand => stand.EditButton.IsActive), Is.EqualTo([true, .. Enumerable.Repeat(false, 6)]));
        // The first stand has a figure and is tapped above its display point; the second is empty,
        // so the tap goes below it, to the stand itself.
        foreach (var (stand, height) in new[] { (stands[0], 1), (stands[1], -1) })
        {
            var screen = OnScreen(stand.DisplayTransform.Position + height * Vector3.UnitY);
            child.Game.Tap(screen.X, screen.Y);
            child.Game.Advance(2);
        }

        Assert.That(child.Game.Sounds.Count(sound => sound.StartsWith("Lab_Tap")), Is.EqualTo(2), "both have hopped");
        Assert.That(Launch.IsShowing("PixelGallery"));
    }

    [Test]
    public void EachCrayonIsWholeAndInTheMiddleOfItsStand()
    {
        using var child = new PixelChild();
        // A wide, low screen, set before the gallery is entered.
        App.Current.Get<Screen>().Resize(840, 360);
        for (var i = 0; i < 5; i++)
            PixelPictures.Keep(Blank("Pixel_Cat"));
        child.Go("PixelGallery");
        foreach (var stand in Gallery.Stands.FindAll<PixelDisplayStand>().Take(5))
        {
            var (top, button) = (stand.Node.Position, stand.EditButton.FindInChildren<Button>()!.Node);
            var (left, right) = (OnScreen(top - 2.5f * Vector3.UnitX).X, OnScreen(top + 2.5f * Vector3.UnitX).X);
            // Gives the middle of the button as a share of the width of its stand on the screen,
            // where 0.5 is the exact middle. Measuring on the screen includes the perspective,
            // which differs from stand to stand.
            Assert.That((OnScreen(button.Position).X - left) / (right - left), Is.EqualTo(0.5).Within(0.07));
            var rim = OnScreen(top + new Vector3(0, -0.67f, -2.85f));
            // Heights on the screen grow upward, so the top of the button has to stay below the
            // front rim and is not cut off by it.
            Assert.That(OnScreen(button.ToWorld(new(0, button.Box!.Rect.Max.Y, 0))).Y, Is.LessThan(rim.Y));
        }
    }

    [Test]
    public void TheShelfGlidesToItsEndAndAFigureSpinsOn()
    {
        using var child = new PixelChild();
        var game = child.Game;
        for (var i = 0; i < 6; i++)
            PixelPictures.Keep(Blank("Pixel_Cat"));
        child.Go("PixelGallery");
        var (shelf, turntable) = (Gallery.StandCollider.Node, HeadlessGame.Find("Turntable")!);
        Assert.That((Gallery.StandCollider.Size.X, Gallery.DragEdges, Gallery.BGCanvas.Order),
            Is.EqualTo((180f, (-21f, 21f), -171)));

        // This drag begins on the figure, so it has to turn the turntable and leave the shelf at
        // zero, as is checked below.
        var grip = OnScreen(turntable.Position + Vector3.UnitY);
        game.Drag(0.2f, grip, grip + new Vector2(0.1f, 0));
        game.Advance(6);
        var yaw = turntable.LocalAngles.Y;
        game.Advance(1);
        // Measured over one second, six seconds after the drag, so the spin does not die away.
        // Angles.Difference keeps a turn past 360 from spoiling the result.
        Assert.That(Angles.Difference(yaw, turntable.LocalAngles.Y), Is.EqualTo(-100).Within(0.5));
        Assert.That(shelf.Position.X, Is.Zero);

        // The second drag begins above the figures and moves the shelf. It must not leap to its
        // edge at 21 at once, but glide there and settle a little before it.
        game.Drag(0.15f, new(0.1f, 0.9f), new(0.7f, 0.9f));
        Assert.That(shelf.Position.X, Is.LessThan(20.5f));
        game.Advance(3);
        Assert.That(shelf.Position.X, Is.InRange(16.5, 20.9), "it has come back a little from the end");
        // Sounds can carry a variant after a hyphen, so only the part before it is compared.
        Assert.That(game.Sounds.Select(sound => sound.Split('-')[0]), Is.SupersetOf(["Gardening_Clothesline_Scrub", "Library_Page"]));
    }
}
