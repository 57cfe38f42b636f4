/*
 * Drags a finger across a row of three pages and checks where the row comes to rest and which
 * events it raises on the way. Each case builds the scene from XML, jumps to a page, starts
 * listening, drags from the middle of the screen and waits for the row to settle. The events, the
 * page in the middle of the screen and the toggle that is on must agree.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Interface;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Presentation.Carousels;

public sealed class PageSwipeScrollTests
{
    /// <summary>
    /// A page is 1000 wide, so a slow drag of 300 ends nearer to page 0 and one of 600 nearer to
    /// page 1. The same 300 within 0.2 seconds turns the page, though it is less than half of one.
    /// </summary>
    [TestCase(0, -300, 0.2f, 1, "move 0, change 0 1, settled 1", TestName = "A swipe turns the page")]
    [TestCase(0, 300, 0.2f, 0, "move 0, change 0 0, settled 0", TestName = "There is nothing before the first")]
    [TestCase(2, -300, 0.2f, 2, "move 2, change 2 2, end 2, settled 2", TestName = "After the last comes the end")]
    [TestCase(0, -300, 0.5f, 0, "move 0, change 0 0, settled 0", TestName = "A slow drag goes to the nearest")]
    [TestCase(0, -600, 0.5f, 1, "move 0, change 0 1, settled 1", TestName = "Which may be the next")]
    public void Dragged(int page, float way, float seconds, int rest, string heard)
    {
        var told = new List<string>();
        using var game = new HeadlessGame();
        game.Write("Dot.xml", """<Node><Toggle /></Node>""");
        game.Write("Pages.xml", """
            <Node name="Canvas"><Canvas />
              <Node name="Dots"><ToggleGroup /></Node>
              <Node name="Window" size="1000 800"><Image /><ScrollView isVertical="false" content="#Content" glides="false" />
                <PageSwipeScroll scrollRect="#Window" paginationContainer="#Dots" paginationIconTemplate="Dot" />
                <Node name="Content" size="3000 800" pivot="0 1"><Row /><Node size="1000 800" /><Node size="1000 800" /><Node size="1000 800" /></Node>
              </Node>
            </Node>
            """);
        game.Spawn("Pages");
        game.Step();
        var pages = SceneTree.Current.Find<PageSwipeScroll>()!;
        pages.JumpToPage(page);
        // Listening begins after the jump, so events the jump may raise stay out of the list.
        pages.PageMoveStartedEvent += index => told.Add($"move {index}");
        pages.PageChangedEvent += (old, index) => told.Add($"change {old} {index}");
        pages.PageSettledEvent += index => told.Add($"settled {index}");
        pages.EndReachedEvent += index => told.Add($"end {index}");

        var center = App.Current.Get<Screen>().Size / 2;
        new Fingers(game).Drag([center, center + new Vector2(way, 0)], seconds);
        game.Advance(2);

        Assert.That(string.Join(", ", told), Is.EqualTo(heard));
        var shown = pages.GetPage(rest)!;
        Assert.That(SceneTree.Current.Find<Canvas>()!.ScreenPoint(shown),
            Is.EqualTo(center).Using<Vector2>((a, b) => Vector2.Distance(a, b) < 1));
        // FindIndex gives -1 when no toggle is on, which fits none of the cases.
        Assert.That(pages.PaginationContainer!.Toggles.ToList().FindIndex(dot => dot.IsOn), Is.EqualTo(rest));
    }
}
