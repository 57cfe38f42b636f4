/*
 * Tests the dialog that offers free drawing or a book page for a canvas in the world. The setup
 * presses the billboard and taps a choice the moment the dialog is active, which must not count
 * yet. So each test begins with the dialog still open, and then chooses, chooses twice or closes
 * it.
 */
using Pelmora.Coloring.Library;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.World;

public sealed class CanvasSelectionTests
{
    private HeadlessGame _game = null!;
    private WorldEnvironment _world = null!;

    [SetUp]
    public void TapTheBillboard()
    {
        _game = new(320, 200);
        _world = _game.StartInWorld(District.MainStreet);
        SceneTree.Current.FindAll<WorldCanvas>().Single(canvas => canvas.CanvasId == "Billboard").OnPress();
        _game.Until(() => Managers.DialogManager.IsActiveUI("CanvasSelectionDialog"));
        _game.Tap("FreeDraw");
        _game.Advance(0.3f);
        Assert.That(Managers.DialogManager.IsActiveUI("CanvasSelectionDialog"), "nobody could see yet what was tapped");
    }

    [TearDown]
    public void Close() => _game.Dispose();

    /// <summary>
    /// The empty text leaves the billboard without art.
    /// </summary>
    [TestCase("", "RocketStart", TestName = "An empty canvas opens the books at its own page")]
    [TestCase("WhaleIsland", "WhaleIsland", TestName = "A canvas with a page opens the books there")]
    public void ChoosingAPage(string shown, string opened)
    {
        // The art is added while the dialog is already open, so the page has to be looked up when
        // the choice is made.
        if (shown.Length > 0)
            SaveUtil.WorldArt.AddArt("Billboard", shown);
        _game.Tap("BookPage");
        _game.Until(() => Launch.IsShowing("BookBrowser") && Launch.IsIdle);
        var books = Managers.LocationManager.GetCurrentLocation<BookBrowserLocation>()!;
        Assert.That((books.DefaultPage, books.CanvasId, books.FromWorld), Is.EqualTo((opened, "Billboard", true)));
    }

    [Test]
    public void OnlyTheFirstChoiceCounts()
    {
        var dialog = Managers.DialogManager.GetDialog<CanvasSelectionDialog>("CanvasSelectionDialog")!;
        dialog.OnSelect(freeDraw: true);
        // No frame passes between the two calls, so the dialog itself has to ignore the second
        // one; it is still there to take it.
        dialog.OnSelect(freeDraw: false);
        _game.Until(() => !Launch.IsShowing("World") && Launch.IsIdle);
        Assert.That(Managers.LocationManager.CurrentLocation is FreeDrawLocation { CanvasId: "Billboard", FromWorld: true });
        Assert.That(dialog.IsDestroyed);
    }

    [Test]
    public void ClosingGivesTheWorldBack()
    {
        // Zooming is off while the dialog is open; without this check, the later one could pass
        // though nothing had been given back.
        Assert.That(_world.ZoomEnabled, Is.False);
        _game.Tap("Close");
        _game.Until(() => Managers.DialogManager.GetDialog("CanvasSelectionDialog") == null);
        Assert.That((_world.ZoomEnabled, _world.IsDialogShowing), Is.EqualTo((true, false)));
    }
}
