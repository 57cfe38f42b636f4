namespace Pelmora.Presentation.Carousels;

/// <summary>
/// A row without end. However long the list is, there are only as many views as fit: what leaves at one end comes in again at
/// the other and shows the next item. Places in the list grow from right to left. The views are modules of the dialog around it.
/// </summary>
public partial class InfiniteScroll : Component
{
    private const float WindowRestsSeconds = 0.2f;

    private readonly List<BaseInventoryData> _items = [];
    private readonly List<ScrollSlot> _slots = [];
    private DialogController? _controller;
    private string _moduleName = "";
    private string _dividerName = "";
    private bool _everythingFits;
    private bool _isScrollingWanted = true;
    private int _topPointer;
    private int _botPointer;
    private InfiniteScrollModule? _selectedModule;
    private InfiniteScrollModule? _focusedModule;
    private BaseInventoryData? _selectedItem;
    private BaseInventoryData? _middleBefore;
    private FrameTask? _fitting;

    /// <summary>None unless the window has had another shape since the row was filled.</summary>
    private Func<IEnumerator<Step>>? _fitAnew;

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
    public InvType InventoryType { get; private set; }
    public InfiniteScrollModule? FocusedModule => _focusedModule.Exists() ? _focusedModule : null;

    /// <summary>False holds the row still, as it is anyway when all items fit on the screen.</summary>
    public bool ScrollingIsEnabled
    {
        get => _isScrollingWanted && !_everythingFits && !IsHeldStill;
        set => _isScrollingWanted = value;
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

    protected IReadOnlyList<ScrollSlot> Slots => _slots;

    /// <summary>While something else moves the slots.</summary>
    protected bool IsHeldStill { get; set; }
    protected DialogController Controller => _controller ?? throw new InvalidOperationException($"{this} was not filled yet.");
    protected List<BaseInventoryData> Items => _items;
    private Node Row => Container ??= new("Container", Node);
    protected float RowX => Row.UseBox().Place.X;
    private float HalfRow => HorzSpacing * (Width - 1) / 2;

    /// <summary>Fills the row, with the selected item in the middle.</summary>
    /// <param name="controller">Has the templates of the views among its modules.</param>
    /// <param name="moduleName">Shows each item, unless a swatch names another.</param>
    public void SetItems(
        IReadOnlyList<BaseInventoryData> items, DialogController controller, InvType type, string moduleName, BaseInventoryData? selected = null)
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
        IReadOnlyList<BaseInventoryData> items, IReadOnlyList<InventoryGroupData> groups, DialogController controller, InvType type,
        string moduleName, BaseInventoryData? selected = null)
    {
    }

    /// <summary>
    /// For a row whose spacing or number of slots depends on the window: fills it by this now, and again whenever the window has another shape,
    /// with the same item in the middle.
    /// </summary>
    public void FillToFit(Action fill)
    {
        var (slots, scale) = (Width, Row.LocalScale);
        fill();
        Listen(App.Current.Get<Screen>().Resized, () =>
        {
            _fitAnew = FitAnew;
            FitWhileShown();
        });

        IEnumerator<Step> FitAnew()
        {
            // A window that is being drawn larger changes in every frame.
            yield return Step.Seconds(WindowRestsSeconds);
            yield return Step.Until(() => _finger == null && _isScrollingWanted);
            _middleBefore = Initialized && ScrollingIsEnabled ? ItemAtIndex(CenterPointer) : null;
            (Width, Row.LocalScale) = (slots, scale);
            fill();
            (_middleBefore, _fitAnew) = (null, null);
        }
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

    /// <summary>Takes everything out of the row.</summary>
    public virtual void Clear()
    {
        StopGliding();
        ClearSlots();
        _items.Clear();
    }

    /// <summary>Forgets an item that is not in sight.</summary>
    public void RemoveItem(string id) => ForgetItem(_items.FindIndex(item => item.Id == id));

    /// <summary>Chooses what a view shows, as a tap does.</summary>
    public void SelectModule(InfiniteScrollModule? module, bool allowSlide)
    {
        if (_selectedModule.Exists() && module?.Id != _selectedItem?.Id)
            _selectedModule.Unselect();
        if (module == null)
            return;
        if (UnfocusUponSelection)
            UnfocusAll();
        (_selectedModule, _selectedItem) = (module, module.BaseData);
        module.Select();
        if (allowSlide && CenterWhenSelected && ScrollingIsEnabled && _slots.Find(slot => slot.Module == module) is { } slot)
            CenterOn(slot);
    }

    /// <summary>Shows an item as selected without choosing it.</summary>
    public void SetSelected(BaseInventoryData? item)
    {
        if (item == null)
        {
            Log.Message("No color was selected.");
            return;
        }

        _selectedItem = item;
        if (FindActiveModuleWithId(item.Id) is not { } module)
            return;
        module.MarkSelected();
        _selectedModule = module;
    }

    public BaseInventoryData? GetDataItemById(string id) => _items.Find(item => item.Id == id);

    /// <summary>The view of an item, when it is in the row now.</summary>
    public InfiniteScrollModule? FindActiveModuleWithId(string id) => _slots.Find(slot => slot.Module?.Id == id)?.Module;

    public T[] GetAllScrollModules<T>() where T : class => [.. _slots.Select(slot => slot.Module).OfType<T>()];

    /// <summary>An item by its place in the list; an empty one beyond its ends.</summary>
    public BaseInventoryData ItemAtIndex(int index) => index >= 0 && index < _items.Count ? _items[index] : new();

    protected override void OnDestroyed()
    {
        // An item that was pulled out lives outside the row.
        if (_home != null && _touchedModule.Exists())
            _touchedModule.Node.Destroy();
    }

    /// <summary>How much more room there is to the right of an item than usual.</summary>
    protected virtual float GapBefore(int index) => 0;

    /// <summary>A view shows another item.</summary>
    protected virtual void OnShown(InfiniteScrollModule module, int index, bool top) { }

    protected void FillContent(
        DialogController controller, InvType type, string moduleName, string dividerName, BaseInventoryData? selected, bool mayFit)
    {
        (_controller, InventoryType, _moduleName, _dividerName) = (controller, type, moduleName, dividerName);
        selected = _middleBefore ?? selected;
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
        _topPointer = ScrollingIsEnabled ? FindStartingItem(selected) : LeftToRight ? Wrap(_items.Count - Width) : 0;
        PlaceSlots();
        for (var i = 0; i < Width; i++)
        {
            _botPointer = Wrap(_topPointer + i);
            SetSlot(_slots[i], _botPointer, top: false);
        }

        if (OnlyFocusUponSettling && !ScrollingIsEnabled)
            _slots.ForEach(static slot => slot.Module?.Focus());
        else if (OnlyFocusUponSettling && selected != null)
            FindActiveModuleWithId(selected.Id)?.Focus();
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

    /// <summary>A row that is switched off waits until it is shown again.</summary>
    private void FitWhileShown()
    {
        _fitting?.Stop();
        if (_fitAnew != null && Node.IsActive)
            _fitting = Run(_fitAnew());
    }

    private static bool IsDivider(string id) => id.StartsWith("Divider", StringComparison.OrdinalIgnoreCase);

    /// <summary>The list goes round.</summary>
    private int Wrap(int index) => _items.Count == 0 ? 0 : (index % _items.Count + _items.Count) % _items.Count;

    /// <summary>How much of the row's plane the canvas shows.</summary>
    private float CalculateContainerWidth()
    {
        if (Canvas is not { Node.Box.Rect: var rect } canvas)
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
            item.Id == selected.Id && (item is not SwatchData one || selected is not SwatchData other || one.Module == other.Module));
        return index < 0 ? 0 : Wrap(index - Width / 2);
    }

    private string ModuleFor(BaseInventoryData item) => item switch
    {
        _ when _dividerName.Length > 0 && IsDivider(item.Id) => _dividerName,
        SwatchData { Module.Length: > 0 } swatch => swatch.Module,
        _ => _moduleName,
    };
}
