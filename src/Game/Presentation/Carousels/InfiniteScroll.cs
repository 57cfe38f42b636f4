using Pelmora.Engine.Interface.Pointers;

namespace Pelmora.Presentation.Carousels;

/// <summary>
/// A row without end. However long the list is, there are only as many views as fit: what leaves at one end comes in again at
/// the other and shows the next item. Places in the list grow from right to left. The views are modules of the dialog around it.
/// </summary>
public class InfiniteScroll
    : Component, IPointerDown, IPointerUp, IPointerClick, IPointerList, IBeginDrag, IDrag, IEndDrag, IChangesHands,
      IPointerScroll
{
    /// <summary>In items. On a longer way, some of those in between are left out.</summary>
    private const int LongestJump = 7;

    private readonly RowFinger _finger;
    private readonly RowChoice _choice;
    private readonly RowGlide _glide;
    private readonly RowFit _fit;
    private readonly List<BaseInventoryData> _items = [];
    private readonly List<ScrollSlot> _slots = [];
    private DialogController? _controller;
    private string _moduleName = "";
    private string _dividerName = "";
    private bool _everythingFits;
    private int _topPointer;
    private int _botPointer;
    private InfiniteScrollDebugger? _scrollDebugger;

    public InfiniteScroll()
    {
        _choice = new(this);
        _glide = new(this, _choice);
        _finger = new(this, _choice, _glide);
        _fit = new(this, _finger);
    }

    /// <summary>Holds the slots and moves with them. One is made when there is none.</summary>
    public Node? Container { get; set; }

    /// <summary>What stands around each item. Its height within the row is kept.</summary>
    public Template? SlotTemplate { get; set; }

    /// <summary>The number of slots. They should reach beyond both ends of what can be seen by one.</summary>
    public int Width { get; set; }

    /// <summary>The height of a slot.</summary>
    public float VerticalSpacing { get; set; }

    /// <summary>From the middle of a slot to that of the next.</summary>
    public float HorzSpacing { get; set; }

    /// <summary>Shows the list from left to right instead of from right to left.</summary>
    public bool LeftToRight { get; set; }

    /// <summary>Selects the item on which the row comes to rest, and lets it glide less far.</summary>
    public bool SelectCentered { get; set; }

    /// <summary>Tells items when they come to the middle and when they leave it.</summary>
    public bool FocusCentered { get; set; }

    /// <summary>Lets the row rest anywhere instead of on whole items.</summary>
    public bool FreeDrag { get; set; }

    /// <summary>A tapped item glides to the middle.</summary>
    public bool CenterWhenSelected { get; set; }

    /// <summary>For an even number of slots: one of them stands in the middle. The row never rests on a divider.</summary>
    public bool SettleOnCenterOfItem { get; set; }

    /// <summary>Items in the middle are told only when the row comes to rest.</summary>
    public bool OnlyFocusUponSettling { get; set; }

    /// <summary>A row that was caught between two items goes on to a whole one, even when the finger did not move.</summary>
    public bool AlwaysSlideItemsUponRelease { get; set; }
    public bool UnfocusUponSelection { get; set; }

    /// <summary>Items can be pulled out of the row.</summary>
    public bool DragableItems { get; set; }

    /// <summary>On which side the finger has to leave the row for that.</summary>
    public DirectionType DragOutDirection { get; set; }

    /// <summary>False keeps items from being pulled below their place.</summary>
    public bool CanDragObjectsBelowZero { get; set; } = true;

    /// <summary>Bends the row into an arch.</summary>
    public bool UseCurve { get; set; }
    public float CurveHeight { get; set; }

    /// <summary>From the middle of the arch to its end.</summary>
    public float CurveWidth { get; set; }

    /// <summary>How much larger an item is in the middle of a row that scrolls.</summary>
    public float CenterScale { get; set; } = 1;

    /// <summary>Marks ends and middle of the row.</summary>
    public bool VisualizeDebug { get; set; }

    public bool Initialized => _slots.Count > 0;
    public bool IsResting => !_finger.IsDown && !_glide.IsUnderWay;
    public IReadOnlyList<ScrollSlot> Slots => _slots;
    public InfiniteScrollModule? FocusedModule => _choice.FocusedModule;

    /// <inheritdoc cref="RowFinger.DragItem"/>
    public bool DragItem => _finger.DragItem;
    public InvType InventoryType { get; private set; }

    /// <summary>What <see cref="ScrollingIsEnabled"/> was last set to, also while all items fit.</summary>
    public bool IsScrollingWanted { get; private set; } = true;

    /// <summary>False holds the row still, as it is anyway when all items fit on the screen.</summary>
    public bool ScrollingIsEnabled
    {
        get => IsScrollingWanted && !_everythingFits && !IsHeldStill;
        set => IsScrollingWanted = value;
    }

    /// <summary>The place in the list of what stands in the middle.</summary>
    public int CenterPointer
    {
        get
        {
            if (FocusedModule is not { } focused)
                return Wrap(_topPointer + _slots.Count / 2);
            var index = _items.FindIndex(item => item.Id == focused.Id);
            if (index >= 0)
                return index;
            Log.Error("Could not find focus module.");
            return (int)MathF.Round(_topPointer + (_botPointer - _topPointer) / 2f);
        }
    }

    public string CenterItemId => ItemAtIndex(CenterPointer).Id;
    public Node Row => Container ??= new("Container", Node);

    /// <summary>While something else moves the slots.</summary>
    protected bool IsHeldStill { get; set; }

    protected internal DialogController Controller =>
        _controller ?? throw new InvalidOperationException($"{this} was not filled yet.");
    protected List<BaseInventoryData> Items => _items;
    protected float RowX => Row.UseBox().Place.X;

    /// <summary>An item stays with the finger that moves it.</summary>
    bool IChangesHands.MayChangeHands => !DragItem;

    private float HalfRow => HorzSpacing * (Width - 1) / 2;

    /// <summary>Fills the row, with the selected item in the middle.</summary>
    /// <param name="controller">Has the templates of the views among its modules.</param>
    /// <param name="moduleName">Shows each item, unless a swatch names another.</param>
    public void SetItems(
        IReadOnlyList<BaseInventoryData> items, DialogController controller, InvType type, string moduleName,
        BaseInventoryData? selected = null)
    {
        if (items.Count == 0)
        {
            Log.Error("There are no items to fill the scroll");
            return;
        }

        SetList(items);
        FillContent(controller, type, moduleName, "", selected, mayFit: true);
    }

    /// <summary>The same with a divider after each group. Such a row always scrolls.</summary>
    public void SetGroupedItems(
        IReadOnlyList<IReadOnlyList<BaseInventoryData>> items, DialogController controller, InvType type, string moduleName,
        string dividerName, BaseInventoryData? selected = null)
    {
        SetList(items.SelectMany((group, i) => group.Append(new() { Id = $"Divider_{i}" })));
        FillContent(controller, type, moduleName, dividerName, selected, mayFit: false);
    }

    /// <summary>Fills a row that knows groups; others have nothing to show for it.</summary>
    public virtual void SetGroupedItems(
        IReadOnlyList<BaseInventoryData> items, IReadOnlyList<InventoryGroupData> groups,
        DialogController controller, InvType type,
        string moduleName, BaseInventoryData? selected = null)
    {
    }

    /// <summary>Goes back to the start: all views show their items anew, and none but the given one is selected.</summary>
    public void ResetItems(BaseInventoryData? selected)
    {
        if (_items.Count == 0)
            return;
        StopGliding();
        _topPointer = FindStartingItem(selected);
        Log.Message($"Starting Item is: {_topPointer}");
        PlaceSlots();
        for (var i = 0; i < _slots.Count; i++)
        {
            _botPointer = Wrap(_topPointer + i);
            if (_slots[i].Module is not { } module)
                continue;
            module.SetData(_items[_botPointer]);
            OnShown(module, _botPointer, top: false);
            module.Reset();
        }

        SetSelected(selected);
    }

    /// <inheritdoc cref="RowFit.FillToFit"/>
    public void FillToFit(Action fill) => _fit.FillToFit(fill);

    /// <inheritdoc cref="RowChoice.SelectModule"/>
    public void SelectModule(InfiniteScrollModule? module, bool allowSlide) => _choice.SelectModule(module, allowSlide);

    /// <inheritdoc cref="RowChoice.SetSelected"/>
    public void SetSelected(BaseInventoryData? item) => _choice.SetSelected(item);

    /// <summary>Takes everything out of the row.</summary>
    public virtual void Clear()
    {
        StopGliding();
        ClearSlots();
        _items.Clear();
    }

    /// <summary>Forgets an item that is not in sight.</summary>
    public void RemoveItem(string id) => ForgetItem(_items.FindIndex(item => item.Id == id));
    public BaseInventoryData? GetDataItemById(string id) => _items.Find(item => item.Id == id);

    /// <summary>The view of an item, when it is in the row now.</summary>
    public InfiniteScrollModule? FindActiveModuleWithId(string id) => _slots.Find(slot => slot.Module?.Id == id)?.Module;
    public T[] GetAllScrollModules<T>() where T : class => [.. _slots.Select(slot => slot.Module).OfType<T>()];

    /// <summary>An item by its place in the list; an empty one beyond its ends.</summary>
    public BaseInventoryData ItemAtIndex(int index) => index >= 0 && index < _items.Count ? _items[index] : new();
    public static bool IsDivider(string id) => id.StartsWith("Divider", StringComparison.OrdinalIgnoreCase);

    /// <summary>Takes an item out while all look on, in rows that know groups.</summary>
    public virtual void DeleteModule(BaseInventoryData item, Action<BaseInventoryData>? completed = null) { }
    public virtual void JumpToFirstInGroup(string groupId, Action? end = null) => JumpToItem(_items.FirstOrDefault(), end);
    public virtual void JumpToLastInGroup(string groupId, Action? end = null) => JumpToItem(_items.LastOrDefault(), end);

    /// <summary>Brings an item to the middle, the shorter way round.</summary>
    public void JumpToItem(BaseInventoryData? item, Action? end = null)
    {
        if (item == null || _items.Count == 0)
        {
            end?.Invoke();
            return;
        }

        PutInOrder();
        if (_slots.Find(slot => slot.Module?.Id == item.Id) is { } inSight)
        {
            CenterOn(inSight, end);
            return;
        }

        var target = Math.Max(0, _items.FindIndex(other => other.Id == item.Id));
        var way = target - CenterPointer;
        if (Math.Abs(way) > _items.Count / 2)
            way -= Math.Sign(way) * _items.Count;
        // All slots must have been filled anew on the way, or some would show what was left out.
        var longest = Math.Max(LongestJump, Width + 1);
        if (Math.Abs(way) > longest)
        {
            var leftOut = way - Math.Sign(way) * longest;
            (_topPointer, _botPointer) = (Wrap(_topPointer + leftOut), Wrap(_botPointer + leftOut));
        }

        var place = Places(fromRight: way <= 0, toLeft: way > 0).First(place => place.Index == target).X;
        _glide.Glide(-(RowX + place), 1, EaseType.EaseOutCubic, end);
    }

    /// <inheritdoc cref="RowGlide.GlideBy"/>
    public void GlideBy(int items) => _glide.GlideBy(items);

    /// <summary>Lets the row come in from the left. Nothing happens when it does not scroll.</summary>
    public void SettleOnStartItem(float distance, float time, Action? end = null)
    {
        if (!ScrollingIsEnabled)
            return;
        StopGliding();
        Row.UseBox().Place = new(-distance, 0);
        // The gaps of groups have pushed the start item out of the middle.
        for (var i = 0; i <= Width / 2; i++)
            distance += GapBefore(Wrap(_topPointer + i));
        _glide.Glide(distance, time, EaseType.EaseOutQuint, end);
    }

    /// <inheritdoc cref="RowGlide.SlideIn"/>
    public void SlideIn() => _glide.SlideIn();

    /// <summary>Puts the middle of a row that does not scroll into the middle.</summary>
    public void CenterOnScrollInactiveIfNecessary()
    {
        if (SettleOnCenterOfItem && !ScrollingIsEnabled && Initialized)
            Row.UseBox().Place -= new Vector2(Offset(_slots[Width / 2]) + (Width % 2 == 0 ? HorzSpacing / 2 : 0), 0);
    }

    public void CenterOn(ScrollSlot slot, Action? end = null) => _glide.Glide(-Offset(slot), 0.75f, EaseType.EaseOutQuart, end);

    protected override void OnDestroyed() => _finger.DestroyPulledOut();

    /// <summary>How much more room there is to the right of an item than usual.</summary>
    protected virtual float GapBefore(int index) => 0;

    /// <summary>A view shows another item.</summary>
    protected virtual void OnShown(InfiniteScrollModule module, int index, bool top) { }

    protected void FillContent(
        DialogController controller, InvType type, string moduleName, string dividerName,
        BaseInventoryData? selected, bool mayFit)
    {
        (_controller, InventoryType, _moduleName, _dividerName) = (controller, type, moduleName, dividerName);
        selected = _fit.MiddleBefore ?? selected;
        StopGliding();
        ClearSlots();
        _everythingFits = mayFit && _items.Count == Width && CalculateContainerWidth() > HorzSpacing * Width;
        if (_everythingFits)
            Log.Message($"No Need to scroll this {Node.Name}");
        if (_items.Count == 0)
            return;

        for (var i = 0; i < Width; i++)
            _slots.Add(MakeSlot(i));
        // A row that stands still shows what the caller named first, which a reversed list has at its end.
        FillSlots(ScrollingIsEnabled ? FindStartingItem(selected) : LeftToRight ? _items.Count - Width : 0);

        if (OnlyFocusUponSettling && !ScrollingIsEnabled)
            _slots.ForEach(static slot => slot.Module?.Focus());
        else if (OnlyFocusUponSettling)
            _choice.FocusMiddle();
        else
            EvaluateFocus();
        Shape();
    }

    /// <summary>Gives all slots new views.</summary>
    protected void Refill(BaseInventoryData middle) =>
        FillContent(Controller, InventoryType, _moduleName, _dividerName, middle, mayFit: false);

    /// <summary>Takes an item out of the list, so that the next ones come in at the right places.</summary>
    protected void ForgetItem(int index)
    {
        if (index < 0)
            return;
        _items.RemoveAt(index);
        if (index < _topPointer)
            _topPointer--;
        if (index <= _botPointer)
            _botPointer--;
        (_topPointer, _botPointer) = (Wrap(_topPointer), Wrap(_botPointer));
    }

    protected void SetList(IEnumerable<BaseInventoryData> items)
    {
        _items.Clear();
        _items.AddRange(items);
        if (LeftToRight)
            _items.Reverse();
    }

    /// <inheritdoc cref="RowGlide.StopGliding"/>
    protected void StopGliding() => _glide.StopGliding();
    protected void EvaluateFocus() => _choice.EvaluateFocus();

    protected override void Update()
    {
        _finger.PutBackWhatWasLeft();
        if (!Initialized || !ScrollingIsEnabled)
            return;
        if (_finger.IsDown || _glide.IsUnderWay)
        {
            EvaluateSlotShift();
            EvaluateFocus();
        }

        Shape();
    }

    /// <summary>Puts a slot to the right of all others and lets it show the item before theirs.</summary>
    protected void PutAtRightEnd(ScrollSlot slot)
    {
        var end = End(isRight: true, but: slot) ?? slot;
        slot.X = end.X + HorzSpacing + GapBefore(_topPointer);
        _topPointer = Wrap(_topPointer - 1);
        SetSlot(slot, _topPointer, top: true);
    }

    /// <summary>Gives a slot a new view for an item.</summary>
    protected void SetSlot(ScrollSlot slot, int index, bool top)
    {
        ClearSlot(slot);
        var name = ModuleFor(_items[index]);
        slot.Module = Controller.AddModule<InfiniteScrollModule>(name, slot.Node);
        if (slot.Module is not { } module)
        {
            Log.Warning(
                $"Scroll Module: {name} could not be created. Check Dialog Controller: {Controller.Node.Name} to make sure it contains this module.");
            return;
        }

        module.SetData(_items[index]);
        OnShown(module, index, top);
    }

    protected void ClearSlot(ScrollSlot slot)
    {
        if (slot.Module.Exists())
            Controller.DestroyModule(slot.Module);
        slot.Module = null;
    }

    /// <summary>How far a glide that has a push has to go so that the row rests on an item.</summary>
    protected internal virtual float SnapToItem(float way)
    {
        // Sums of many small steps miss the whole numbers by a hair.
        way -= (MathF.Round(RowX, 2) + way) % HorzSpacing;
        return _glide.Velocity < 0 ? way - HorzSpacing : way > 0 ? way : way + HorzSpacing;
    }

    /// <summary>From the middle of the row to that of a slot.</summary>
    protected internal float Offset(ScrollSlot slot) => RowX + slot.X;

    /// <summary>
    /// All items one after the other, for ever, from one end of the row on, with the places that they have or will have when the
    /// row has been continued to them.
    /// </summary>
    protected IEnumerable<(int Index, float X)> Places(bool fromRight, bool toLeft)
    {
        var index = fromRight ? _topPointer : _botPointer;
        for (var x = End(fromRight)!.X; ;)
        {
            yield return (index, x);
            if (toLeft)
            {
                index = Wrap(index + 1);
                x -= HorzSpacing + GapBefore(index);
            }
            else
            {
                x += HorzSpacing + GapBefore(index);
                index = Wrap(index - 1);
            }
        }
    }

    /// <summary>What will be in the middle when the row has moved this far. It may have no view yet.</summary>
    internal BaseInventoryData ItemInMiddleAfter(float way) => _items[Places(fromRight: way > 0, toLeft: way > 0)
        .First(place => (RowX + place.X + way) * (way > 0 ? 1 : -1) < HorzSpacing / 2).Index];

    /// <summary>The slot that is nearest to the middle.</summary>
    public ScrollSlot? Middle => _slots.MinBy(slot => MathF.Abs(Offset(slot)));

    protected override void OnCreated()
    {
        // Fingers would fall through between the items.
        if (Node.Find<Graphic>() == null)
            Node.Add<Image>().Color = Color.Clear;
    }

    protected override void OnEnabled() => _fit.FitWhileShown();
    protected override void OnDisabled() => _finger.LetGo();

    Node? IPointerList.ItemAt(Vector2 screen) => _finger.ItemAt(screen);
    void IPointerDown.OnPointerDown(PointerEvent pointer) => _finger.OnPointerDown(pointer);
    void IBeginDrag.OnBeginDrag(PointerEvent pointer) => _finger.OnBeginDrag(pointer);
    void IDrag.OnDrag(PointerEvent pointer) => _finger.OnDrag(pointer);
    void IPointerUp.OnPointerUp(PointerEvent pointer) => _finger.Release(pointer);
    void IEndDrag.OnEndDrag(PointerEvent pointer) => _finger.Release(pointer);

    void IPointerScroll.OnPointerScroll(PointerEvent pointer)
    {
        var turn = pointer.Wheel.X != 0 ? pointer.Wheel.X : pointer.Wheel.Y;
        if (turn != 0)
            GlideBy(MathF.Sign(turn));
    }

    void IPointerClick.OnPointerClick(PointerEvent pointer) => _finger.OnPointerClick(pointer);

    /// <summary>The list goes round.</summary>
    private int Wrap(int index) => _items.Count == 0 ? 0 : (index % _items.Count + _items.Count) % _items.Count;

    /// <summary>How much of the row's plane the canvas shows.</summary>
    private float CalculateContainerWidth()
    {
        if (_finger.Canvas is not { Node.Box.Rect: var rect } canvas)
            return float.PositiveInfinity;
        var left = canvas.PointOn(Node, canvas.ScreenPoint(canvas.Node, new(rect.X, rect.Center.Y)));
        var right = canvas.PointOn(Node, canvas.ScreenPoint(canvas.Node, new(rect.Max.X, rect.Center.Y)));
        return left is { } from && right is { } to ? Vector2.Distance(from, to) : float.PositiveInfinity;
    }

    private ScrollSlot MakeSlot(int index)
    {
        var node = SlotTemplate?.Spawn(Row) ?? new("Slot", Row);
        node.Name = $"Slot_{index}";
        node.UseBox().Size = new(HorzSpacing, VerticalSpacing);
        return new(node);
    }

    private void ClearSlots()
    {
        foreach (var slot in _slots)
        {
            if (slot.Module.Exists())
                _controller?.DestroyModule(slot.Module);
            slot.Node.Destroy();
        }

        _slots.Clear();
    }

    /// <summary>Shows the items from a place of the list on.</summary>
    private void FillSlots(int first)
    {
        _topPointer = Wrap(first);
        PlaceSlots();
        for (var i = 0; i < _slots.Count; i++)
        {
            _botPointer = Wrap(_topPointer + i);
            if (_slots[i].Module?.BaseData != _items[_botPointer])
                SetSlot(_slots[i], _botPointer, top: false);
        }
    }

    /// <summary>Puts the slots into their order, the first at the right end.</summary>
    private void PlaceSlots()
    {
        Row.UseBox().Place = default;
        var x = HalfRow + (SettleOnCenterOfItem && ScrollingIsEnabled && Width % 2 == 0 ? HorzSpacing / 2 : 0);
        for (var i = 0; i < _slots.Count; i++)
        {
            x -= GapBefore(Wrap(_topPointer + i));
            _slots[i].X = x;
            x -= HorzSpacing;
        }
    }

    /// <summary>The place in the list at which a row begins that has the selected item in the middle.</summary>
    private int FindStartingItem(BaseInventoryData? selected)
    {
        if (selected == null)
        {
            Log.Message("[TEST] Could not find a starting item.");
            return 0;
        }

        // A colour may be in the list several times, once for each tool.
        var index = _items.FindLastIndex(item =>
            item.Id == selected.Id
            && (item is not SwatchData one || selected is not SwatchData other || one.Module == other.Module));
        return index < 0 ? 0 : Wrap(index - Width / 2);
    }

    private string ModuleFor(BaseInventoryData item) => item switch
    {
        _ when _dividerName.Length > 0 && IsDivider(item.Id) => _dividerName,
        SwatchData { Module.Length: > 0 } swatch => swatch.Module,
        _ => _moduleName,
    };

    /// <summary>The slot at one end of the row.</summary>
    private ScrollSlot? End(bool isRight, ScrollSlot? but = null)
    {
        ScrollSlot? end = null;
        for (var i = 0; i < _slots.Count; i++)
        {
            if (_slots[i] != but && (end == null || (isRight ? _slots[i].X > end.X : _slots[i].X < end.X)))
                end = _slots[i];
        }

        return end;
    }

    /// <summary>Lets the slots that have left the row come in again at the other end.</summary>
    internal void EvaluateSlotShift()
    {
        if (_glide.Velocity == 0 || !ScrollingIsEnabled)
            return;
        if (VisualizeDebug)
            ShowDebugger();
        var goesRight = _glide.Velocity > 0;
        for (var i = 0; i < _slots.Count; i++)
        {
            var slot = End(goesRight)!;
            if ((goesRight ? Offset(slot) : -Offset(slot)) <= HalfRow)
                break;
            ShiftSlot(slot, up: !goesRight);
        }
    }

    /// <summary>
    /// After a jump that was cut short, items from before it stand beside new ones, and what lies between them is missing. The
    /// kept one stays then, or else the one in the middle, and its neighbours take the places beside it.
    /// </summary>
    internal void PutInOrder(InfiniteScrollModule? kept = null)
    {
        _slots.Sort(static (one, other) => other.X.CompareTo(one.X));
        kept ??= Middle?.Module;
        if (!ScrollingIsEnabled || kept == null
            || _slots.Index().All(slot => slot.Item.Module?.BaseData == _items[Wrap(_topPointer + slot.Index)]))
            return;
        var index = _slots.FindIndex(slot => slot.Module == kept);
        var place = Offset(_slots[index]);
        FillSlots(_items.IndexOf(kept.BaseData) - index);
        Row.UseBox().Place = new(place - _slots[index].X, 0);
        _slots.ForEach(slot => _choice.Renew(slot.Module));
    }

    /// <param name="up">From the left end to the right one.</param>
    private void ShiftSlot(ScrollSlot slot, bool up)
    {
        if (up)
        {
            PutAtRightEnd(slot);
            _botPointer = Wrap(_botPointer - 1);
        }
        else
        {
            _botPointer = Wrap(_botPointer + 1);
            slot.X = End(isRight: false)!.X - HorzSpacing - GapBefore(_botPointer);
            _topPointer = Wrap(_topPointer + 1);
            SetSlot(slot, _botPointer, top: false);
        }

        _choice.Renew(slot.Module);
    }

    /// <summary>Bends the row, and lets the items grow towards the middle.</summary>
    private void Shape()
    {
        if (!ScrollingIsEnabled || !UseCurve && CenterScale == 1)
            return;
        for (var i = 0; i < _slots.Count; i++)
        {
            var slot = _slots[i];
            var x = Offset(slot);
            if (UseCurve)
                slot.Box.Place = new(slot.X, Easing.Ease(EaseType.EaseInSine, CurveHeight / 2, -CurveHeight / 2, x / CurveWidth));
            if (CenterScale != 1)
                slot.Node.LocalScale = new(1 + (CenterScale - 1) * Math.Max(0, 1 - MathF.Abs(x) / HorzSpacing));
        }
    }

    private void ShowDebugger()
    {
        _scrollDebugger ??= Assets.Current.Find<Template>("InfiniteScrollDebugVisualizer")?.Spawn(Node)
            .Find<InfiniteScrollDebugger>();
        if (_scrollDebugger == null)
            Log.Error("Error Unable to display visualizer");
        _scrollDebugger?.UpdatePositions(HalfRow, Row.UseBox().Place, End(isRight: false)!.Box.Place,
            End(isRight: true)!.Box.Place, HorzSpacing);
        VisualizeDebug = _scrollDebugger != null;
    }
}
