/*
 * Makes one work in each art activity and checks that it is kept. ComeHome reopens the game from
 * its save and gives what is new since the start, so a work that was only on the screen would be
 * missing.
 */
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Journeys;

public sealed class ColoringJourneys : Journey
{
    [Test]
    public void APageIsColoured()
    {
        GoBySign(PetActivityType.ColoringBooks);
        Play.ColorPage();
        AssertIsKept("ColoringArt ");
    }

    [Test]
    public void ADrawingIsMade()
    {
        GoByMenu(PetActivityType.Draw);
        Play.DrawFreely();
        AssertIsKept("FreeDrawArt ");
    }

    [Test]
    public void ADrawingGlowsInTheDark()
    {
        GoBySign(PetActivityType.Glow);
        Play.DrawFreely("GlowBrowser");
        AssertIsKept("FreeDrawGlowArt ");
    }

    [Test]
    public void APixelFigureStandsInTheStreet()
    {
        GoByMenu(PetActivityType.Pixel);
        Play.ColorPixels();
        AssertIsKept("PixelArt ");
        // Awaited in the reopened world, so the figure has to be built from the saved work.
        Play.Until(() => SceneTree.Current.FindAll<PixelArt>().Any());
    }

    [Test]
    public void ATracedPictureBecomesAPage()
    {
        GoBySign(PetActivityType.Tracing);
        Play.Trace();
        ComeHome();
        Assert.That(Managers.ArtOrganizer.GetBook("Tracings")!.Pages, Has.Count.EqualTo(1));
    }

    /// <summary>
    /// Exactly one new thing of the kind may be there, so a work that was saved twice fails too;
    /// the message lists all that was won.
    /// </summary>
    private void AssertIsKept(string kind)
    {
        var won = ComeHome();
        Assert.That(won.Things.Count(thing => thing.StartsWith(kind)), Is.EqualTo(1), string.Join(", ", won.Things));
        Assert.That(won.Dust, Is.Positive);
    }
}
