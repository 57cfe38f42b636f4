/*
 * Fills an InfiniteGroupScroll through RowGame and reads back which items are shown and where.
 * Items are 100 wide and stand from right to left, group by group, with a gap of 40 between
 * groups. Shown lists them from left to right as id and place, with 0 in the middle. Deletion,
 * jumps and swipes are then tried on such rows.
 */
namespace Pelmora.Tests.Presentation.Carousels;

public sealed class InfiniteGroupScrollTests
{
    /// <summary>
    /// Groups follow Sort, not the order given, while a1 and a2 keep theirs. The unknown group C
    /// and the item without a group end up together as "Unassigned". Neighbours are 100 apart, or
    /// 140 across a gap.
    /// </summary>
    [Test]
    public void GroupsStandInTheirOrderWithRoomBetween()
    {
        using var game = Filled("a1:A b1:B b2:B c1:C n1: a2:A", width: 6);

        // From right to left: B, A, then what belongs nowhere.
        Assert.That(game.Shown(withPlaces: true), Is.EqualTo("n1:-370 c1:-270 a2:-130 a1:-30 b2:110 b1:210"));
        Assert.That(game.Row.GetGroupAtIndex(5),
            Has.Property("GroupName").EqualTo("Unassigned").And.Property("Id").EqualTo("-1"));
    }

    /// <summary>
    /// The row goes round, so n3, the last item, shows to the right of the first, also with a gap
    /// between. Once b1 is gone, b2 takes over that edge.
    /// </summary>
    [TestCase("b1", "c1:-320 a2:-180 a1:-80 b2:60 n3:200", TestName = "The next one becomes the first of its group")]
    [TestCase("a1", "c1:-320 a2:-180 b2:-40 b1:60 n3:200", TestName = "One from within the row")]
    public void Deleted(string id, string shown)
    {
        using var game = Filled("a1:A b1:B b2:B c1:C n1: a2:A n2: n3:", width: 5);
        BaseInventoryData? gone = null;
        // The id alone is enough to find the item, and the callback receives the item that was
        // removed.
        game.Row.DeleteModule(new() { Id = id }, item => gone = item);
        game.Advance(1);

        Assert.That(gone?.Id, Is.EqualTo(id));
        Assert.That(game.Shown(withPlaces: true), Is.EqualTo(shown));
    }

    /// <summary>
    /// The tap lands 0.4 s into the closing of the hole. Afterwards 14 and 12 must be direct
    /// neighbours, with the deleted 13 gone and the others at whole places.
    /// </summary>
    [Test]
    public void ATouchWhileOneIsDeletedLeavesNoHole()
    {
        using var game = Filled(string.Join(' ', Enumerable.Range(0, 20).Select(i => $"{i}:A")), width: 7);
        game.Swipe(0, 0, new(-60, 0), new(-60, 0));
        game.Advance(5);
        game.Row.DeleteModule(new() { Id = game.Row.CenterItemId });
        game.Advance(0.4f);
        game.Swipe(0, 0);
        game.Advance(5);
        Assert.That(game.Shown(withPlaces: true), Is.EqualTo("16:-300 15:-200 14:-100 12:0 11:100 10:200 9:300"));
    }

    /// <summary>
    /// A single remaining item is repeated to fill the row of five. When it goes too, the row is
    /// empty, and a jump, a swipe and a refill with nothing must still work.
    /// </summary>
    [Test]
    public void ARowCanBeEmptied()
    {
        using var game = Filled("a1:A a2:A", width: 5);
        foreach (var left in new[] { "a2 a2 a2 a2 a2", "" })
        {
            game.Row.DeleteModule(new() { Id = left.Length > 0 ? "a1" : "a2" });
            game.Advance(1);
            Assert.That(game.Shown(), Is.EqualTo(left));
        }

        game.Row.JumpToLastInGroup("A");
        game.Swipe(0, 0, new(40, 0), new(40, 0));
        game.Row.SetGroupedItems([], [], game.Dialog, InvType.Sticker, "Item");
        Assert.That(game.Shown(), Is.Empty);
    }

    [Test]
    public void ItRestsOnItemsInSpiteOfTheGaps()
    {
        using var game =
            Filled(string.Join(' ', Enumerable.Range(0, 40).Select(i => $"{i}:{(i % 4 < 2 ? "A" : "B")}{i / 4}")), width: 9);
        // The pushes differ in strength and direction, and each starts where the last one came to
        // rest. An item must stand at exactly 0 every time.
        foreach (var speed in new[] { 3, 40, -25, -2, 17 })
        {
            game.Swipe(0, 0, new(speed, 0), new(speed, 0), new(speed, 0), new(speed, 0));
            game.Advance(4.1f);
            Assert.That(game.Shown(withPlaces: true), Does.Contain(":0"), $"after a push of {speed}");
        }

        game.Row.JumpToItem(new() { Id = "21" });
        game.Advance(1.1f);
        Assert.That(game.PlaceOf("21"), Is.EqualTo(0).Within(0.1));
    }

    /// <summary>Items as "id:group"; the known groups are B and A, in this order.</summary>
    private static RowGame<InfiniteGroupScroll> Filled(string items, int width)
    {
        var game = new RowGame<InfiniteGroupScroll>(width, row => row.DividerSize = 40);
        // B comes first because of its lower Sort, although A is listed first. "Empty" has no
        // items and must leave no trace in the row.
        game.Row.SetGroupedItems(
            [.. items.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(item => item.Split(':'))
                .Select(item => new BaseInventoryData { Id = item[0], Group = item[1] })],
            [new InventoryGroupData { Id = "A", Sort = 2 }, new InventoryGroupData { Id = "B", Sort = 1 },
                new InventoryGroupData { Id = "Empty" }],
            game.Dialog, InvType.Sticker, "Item");
        return game;
    }
}
