namespace Pelmora.Presentation.Carousels;

/// <summary>A group of a row, with its items in their order.</summary>
public sealed record ScrollGroup(string Id, string GroupName, string GroupAsset, List<BaseInventoryData> Items);

/// <summary>A row of groups, one after the other, with a gap and a divider before the first item of each.</summary>
public sealed class InfiniteGroupScroll : InfiniteScroll
{
    private readonly List<ScrollGroup> _scrollItems = [];
    private KivTween.Set? _removal;

    /// <summary>The width of the gap.</summary>
    public float DividerSize { get; set; }

    /// <summary>
    /// Fills the row, the group with the lowest number first. Items that fit into no group come last, in one of their own.
    /// </summary>
    public override void SetGroupedItems(
        IReadOnlyList<BaseInventoryData> items, IReadOnlyList<InventoryGroupData> groups,
        DialogController controller, InvType type,
        string moduleName, BaseInventoryData? selected = null)
    {
        const string Unassigned = "Unassigned";
        foreach (var item in items.Where(item => item.Group.Length == 0))
            item.Group = Unassigned;
        var buckets = items.GroupBy(item => item.Group).ToList();

        _scrollItems.Clear();
        foreach (var group in groups.Order())
        {
            if (buckets.Find(bucket => bucket.Key == group.Id) is not { } bucket)
                continue;
            _scrollItems.Add(new(group.Id, group.Name, group.Asset, [.. bucket]));
            buckets.Remove(bucket);
        }

        if (buckets.Count > 0)
            _scrollItems.Add(new("-1", Unassigned, "", [.. buckets.SelectMany(bucket => bucket)]));
        Log.Message("[TEST] " + string.Concat(_scrollItems.Select(group =>
            $"\n    Group: {group.GroupName}" + string.Concat(group.Items.Select(item => $"\n        {item.Id}")))));

        Items.Clear();
        Items.AddRange(_scrollItems.SelectMany(group => group.Items));
        FillContent(controller, type, moduleName, "", selected, mayFit: true);
    }

    public override void Clear()
    {
        base.Clear();
        _scrollItems.Clear();
    }

    /// <summary>The group of an item and its place there; -1 and -1 when there is no such item.</summary>
    public (int Group, int Position) GetGroupAndIndexOfDataItem(string id)
    {
        for (var i = 0; i < _scrollItems.Count; i++)
        {
            var position = _scrollItems[i].Items.FindIndex(item => item.Id == id);
            if (position >= 0)
                return (i, position);
        }

        return (-1, -1);
    }

    /// <summary>The group of the item at a place in the row; the last one beyond its end.</summary>
    public ScrollGroup? GetGroupAtIndex(int index) => Locate(index).Group;

    public int GetGroupPositionAtIndex(int index) => Locate(index).Position;

    /// <summary>Whether the item at a place in the row is the first of its group.</summary>
    public bool CheckDivider(int index) => GetGroupPositionAtIndex(index) == 0;

    public override void JumpToFirstInGroup(string groupId, Action? end = null)
    {
        if (FindFilled(groupId) is { } group)
            JumpToItem(group.Items[0], end);
    }

    public override void JumpToLastInGroup(string groupId, Action? end = null)
    {
        if (FindFilled(groupId) is { } group)
            JumpToItem(group.Items[^1], end);
    }

    /// <summary>Lets an item fly up and the others close the gap. The end is told only when the item was in sight.</summary>
    public override void DeleteModule(BaseInventoryData item, Action<BaseInventoryData>? completed = null)
    {
        var (group, position) = GetGroupAndIndexOfDataItem(item.Id);
        if (group < 0)
        {
            Log.Error($"The item data could not be found for page: {item.Id} It cannot be deleted.");
            return;
        }

        if (Slots.LastOrDefault(slot => slot.Module?.Id == item.Id) is not { } deleted)
        {
            Log.Warning($"The infinite scroll module for page: {item.Id} is not present.");
            return;
        }

        if (_removal != null)
        {
            _removal.SetEndAction(() => DeleteModule(item, completed));
            return;
        }

        StopGliding();
        PutInOrder(deleted.Module);
        IsHeldStill = true;
        var isLastOfGroup = _scrollItems[group].Items.Count == 1;
        _removal = Tween.CreateSet("deleteAnim", () => FinishRemoveItem(deleted, item, completed));
        _removal.AddTrack(0).AddUIMoveBy(deleted.Node, new(0, 750), 0.25f, EaseType.EaseInQuad, () =>
        {
            // The next item, to its left, is the first of the group now.
            if (position == 0 && !isLastOfGroup)
                Slots.Where(slot => slot.X < deleted.X).MaxBy(slot => slot.X)?.Module?.SetDivider(true, false);
        });
        var way = HorzSpacing + (isLastOfGroup ? DividerSize : 0);
        foreach (var slot in Slots.Where(slot => slot.X > deleted.X))
        {
            var track = _removal.AddTrack(_removal.TrackCount);
            track.AddWait(0.2f);
            track.AddUIMoveBy(slot.Node, new(-way, 0), 0.35f, EaseType.EaseInOutQuad);
        }

        _removal.Play();
    }

    protected override float GapBefore(int index) => CheckDivider(index) ? DividerSize : 0;

    protected override void OnShown(InfiniteScrollModule module, int index, bool top)
    {
        var isFirst = CheckDivider(index);
        module.SetDivider(isFirst, top || !isFirst);
    }

    /// <summary>With gaps between the groups, items do not stand at whole multiples of their distance.</summary>
    protected internal override float SnapToItem(float way)
    {
        var snapped = 0f;
        foreach (var (_, x) in Places(fromRight: way > 0, toLeft: way > 0))
        {
            var wayThere = -(RowX + x);
            var length = wayThere * MathF.Sign(way);
            // However weak the push, the row goes on by one item.
            if (length > MathF.Abs(way) && snapped != 0)
                break;
            if (length > 1)
                snapped = wayThere;
        }

        return snapped;
    }

    private void FinishRemoveItem(ScrollSlot slot, BaseInventoryData item, Action<BaseInventoryData>? completed)
    {
        _removal = null;
        IsHeldStill = false;
        if (Node.Exists() && Slots.Contains(slot) && GetGroupAndIndexOfDataItem(item.Id) is { Group: >= 0 } place)
        {
            var index = _scrollItems.Take(place.Group).Sum(group => group.Items.Count) + place.Position;
            _scrollItems[place.Group].Items.RemoveAt(place.Position);
            ForgetItem(index);
            slot.Box.Place = slot.Box.Place with { Y = 0 };
            if (!ScrollingIsEnabled)
                ClearSlot(slot);
            else if (Items.Count < Slots.Count)
                // So short a list goes round within the row, and there are more views of what has gone.
                Refill(ItemAtIndex(index % Math.Max(Items.Count, 1)));
            else
                PutAtRightEnd(slot);
            // Another item has come to the middle, though the row itself stands still.
            EvaluateFocus();
        }

        completed?.Invoke(item);
    }

    private ScrollGroup? FindFilled(string id) => _scrollItems.FindLast(group => group.Id == id && group.Items.Count > 0);

    private (ScrollGroup? Group, int Position) Locate(int index)
    {
        for (var i = 0; i < _scrollItems.Count; i++)
        {
            if (index < _scrollItems[i].Items.Count)
                return (_scrollItems[i], index);
            index -= _scrollItems[i].Items.Count;
        }

        return (_scrollItems.LastOrDefault(), 0);
    }
}
