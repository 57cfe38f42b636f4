namespace Pelmora.Presentation.Carousels;

// How the row moves by itself, and how its slots change ends.
public partial class InfiniteScroll
{
    /// <summary>As far as a long way is really gone; what lies between is left out.</summary>
    private const int LongestJump = 7;

    private KivTween.Set? _slide;
    private KivTween.Set? _focusWait;
    private InfiniteScrollDebugger? _scrollDebugger;

    /// <summary>The last step or the way to go. Its sign tells at which end slots go out.</summary>
    private float _releaseVelocity;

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
        var longest = Math.Max(LongestJump, Width);
        if (Math.Abs(way) > longest)
        {
            var leftOut = way - Math.Sign(way) * longest;
            (_topPointer, _botPointer) = (Wrap(_topPointer + leftOut), Wrap(_botPointer + leftOut));
        }

        var place = Places(fromRight: way <= 0, toLeft: way > 0).First(place => place.Index == target).X;
        Glide(-(RowX + place), 1, EaseType.EaseOutCubic, end);
    }

    /// <summary>Moves the row by whole items, to the right for more than none.</summary>
    public void GlideBy(int items)
    {
        if (ScrollingIsEnabled && Nearest(0) is { } middle)
            Glide(items * HorzSpacing - Offset(middle), 0.8f, EaseType.EaseOutCubic);
    }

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
        Glide(distance, time, EaseType.EaseOutQuint, end);
    }

    /// <summary>Lets the items rise from below, the middle one first.</summary>
    public void SlideIn()
    {
        const float Depth = 200;
        var anim = Tween.CreateSet("anim");
        anim.SetDelay(0.1f);
        for (var i = 0; i < _slots.Count; i++)
        {
            _slots[i].Box.Place -= new Vector2(0, Depth);
            var track = anim.AddTrack(i);
            track.AddWait(Math.Abs(i - Width / 2) * 0.06f);
            track.AddUIMoveBy(_slots[i].Node, new(0, Depth), 0.35f, EaseType.EaseOutBack);
        }

        if (anim.TrackCount > 0)
            anim.Play();
    }

    /// <summary>Puts the middle of a row that does not scroll into the middle.</summary>
    public void CenterOnScrollInactiveIfNecessary()
    {
        if (SettleOnCenterOfItem && !ScrollingIsEnabled && Initialized)
            Row.UseBox().Place -= new Vector2(Offset(_slots[Width / 2]) + (Width % 2 == 0 ? HorzSpacing / 2 : 0), 0);
    }

    protected override void Update()
    {
        if (_finger == null && _home != null)
            PutBack();
        if (!Initialized || !ScrollingIsEnabled)
            return;
        if (_finger != null || _slide != null)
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
            Log.Warning($"Scroll Module: {name} could not be created. Check Dialog Controller: {Controller.Node.Name} to make sure it contains this module.");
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

    /// <summary>How far a glide has to go so that the row rests on an item.</summary>
    protected virtual float SnapToItem(float way)
    {
        // Sums of many small steps miss the whole numbers by a hair.
        var beyond = (MathF.Round(RowX, 2) + way) % HorzSpacing;
        if (way == 0 && beyond == 0)
            return 0;
        way -= beyond;
        return _releaseVelocity < 0 ? way - HorzSpacing : way > 0 ? way : way + HorzSpacing;
    }

    /// <summary>From the middle of the row to that of a slot.</summary>
    protected float Offset(ScrollSlot slot) => RowX + slot.X;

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

    /// <summary>Lets the slot that has left the row come in again at the other end, one in each frame.</summary>
    private void EvaluateSlotShift()
    {
        if (_releaseVelocity == 0)
            return;
        if (VisualizeDebug)
            ShowDebugger();
        var goesRight = _releaseVelocity > 0;
        if (End(goesRight) is { } slot && (goesRight ? Offset(slot) : -Offset(slot)) > HalfRow)
            ShiftSlot(slot, up: !goesRight);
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

        if (slot.Module is not { } module)
            return;
        module.Unselect();
        if (module.Id != _selectedItem?.Id)
            return;
        module.MarkSelected();
        _selectedModule = module;
    }

    protected void EvaluateFocus()
    {
        for (var i = 0; i < _slots.Count; i++)
        {
            if (MathF.Abs(Offset(_slots[i])) < HorzSpacing / 2 && _slots[i].Module is { } module && module.Id != FocusedModule?.Id)
                FocusModule(module);
        }
    }

    private void FocusModule(InfiniteScrollModule module)
    {
        if (FocusCentered && !OnlyFocusUponSettling)
        {
            FocusedModule?.Unfocus();
            module.Focus();
        }

        _focusedModule = module;
    }

    private void UnfocusAll()
    {
        for (var i = 0; i < _slots.Count; i++)
            _slots[i].Module?.Unfocus();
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

    private void CenterOn(ScrollSlot slot, Action? end = null) => Glide(-Offset(slot), 0.75f, EaseType.EaseOutQuart, end);

    private void Glide(float way, float seconds, EaseType ease, Action? end = null)
    {
        StopGliding();
        _releaseVelocity = way;
        _slide = Tween.UIMoveBy(Row, new(way, 0), seconds, ease, () =>
        {
            _slide = null;
            end?.Invoke();
        });
    }

    /// <summary>Holds the row where it is. What was to happen at the end of the glide happens now.</summary>
    protected void StopGliding()
    {
        var (slide, focusWait) = (_slide, _focusWait);
        (_slide, _focusWait) = (null, null);
        slide?.ForceEnd();
        focusWait?.ForceEnd();
    }

    /// <summary>Lets the row glide on with the speed of the finger, in units a frame.</summary>
    private void SlideItems(float speed)
    {
        if (!Initialized)
            return;
        var way = speed * (SelectCentered ? 12 : 16);
        if (!FreeDrag)
            way = SnapToItem(way);
        if (SettleOnCenterOfItem && Nearest(way)?.Module is { } module && IsDivider(module.Id))
            way += way < 0 ? -HorzSpacing : HorzSpacing;

        var seconds = SelectCentered ? Math.Clamp(MathF.Abs(speed) * 0.015f, 0.5f, 2) : Math.Clamp(MathF.Abs(speed) * 0.04f, 1, 4);
        Glide(way, seconds, SelectCentered ? EaseType.EaseOutCubic : EaseType.EaseOutExpo, SelectMiddle);
        if (!OnlyFocusUponSettling)
            return;
        // After a long way the row crawls to its end, but it is plain earlier where that will be.
        var length = Math.Clamp((MathF.Abs(way) - HorzSpacing) / (4 * HorzSpacing), 0, 1);
        _focusWait = Tween.Wait(seconds * (0.3f + 0.5f * length), FocusMiddle);
    }

    private void SelectMiddle()
    {
        if (SelectCentered && _slots.Find(slot => MathF.Abs(Offset(slot)) <= 10) is { Module: { } module })
            SelectModule(module, allowSlide: false);
    }

    private void FocusMiddle()
    {
        _focusWait = null;
        var middle = Nearest(0)?.Module;
        foreach (var module in _slots.Select(slot => slot.Module))
        {
            if (module == middle)
                module?.Focus();
            else
                module?.Unfocus();
        }
    }

    /// <summary>The slot that will be nearest to the middle when the row has moved so far.</summary>
    protected ScrollSlot? Nearest(float way) => _slots.MinBy(slot => MathF.Abs(Offset(slot) + way));

    private void ShowDebugger()
    {
        _scrollDebugger ??= Assets.Current.Find<Template>("InfiniteScrollDebugVisualizer")?.Spawn(Node).Find<InfiniteScrollDebugger>();
        if (_scrollDebugger != null)
        {
            _scrollDebugger.UpdatePositions(HalfRow, Row.UseBox().Place, End(isRight: false)!.Box.Place, End(isRight: true)!.Box.Place, HorzSpacing);
            return;
        }

        Log.Error("Error Unable to display visualizer");
        VisualizeDebug = false;
    }
}
