using Pelmora.Engine.Interface.Pointers;

namespace Pelmora.Presentation.Carousels;

/// <summary>What a finger does with a carousel: it moves the row, taps an item, or pulls one out.</summary>
public sealed class RowFinger(InfiniteScroll scroll, RowChoice choice, RowGlide glide)
{
    /// <summary>What lay under each finger when it came down, until one of them moves the row.</summary>
    private readonly Dictionary<int, BaseInventoryData?> _tapped = [];
    private int? _finger;
    private bool _isOverRow;
    private InfiniteScrollModule? _touchedModule;

    /// <summary>The slot of the item that is pulled out.</summary>
    private Node? _home;
    private KivTween.Set? _wayHome;

    /// <summary>Whether the finger moves an item, and not only the row.</summary>
    public bool DragItem => _home != null
        || scroll.DragableItems && _touchedModule.Exists() && !_touchedModule.IsSelected
            && !InfiniteScroll.IsDivider(_touchedModule.Id);

    public Canvas? Canvas => scroll.Node.FindInParents<Canvas>();

    /// <summary>A finger moves the row or an item.</summary>
    public bool IsDown => _finger != null;

    public Node? ItemAt(Vector2 screen) => ModuleAt(screen)?.Node;

    public void OnPointerDown(PointerEvent pointer)
    {
        Hold(pointer);
        _tapped[pointer.Finger] = ModuleAt(pointer.Position)?.BaseData;
    }

    public void OnBeginDrag(PointerEvent pointer)
    {
        // A small button on an item takes the press, but a drag that begins
        // on it is for the row. So is one beside a finger that rests.
        if (pointer.Finger == _finger)
            return;
        _finger = null;
        Hold(pointer);
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (GoesAlong(pointer))
            _tapped.Clear();
        if (pointer.Finger != _finger)
            return;
        var wasOverRow = _isOverRow;
        _isOverRow = Covers(scroll.Node, pointer.Position);
        if (wasOverRow && !_isOverRow)
            Leave(pointer);
        if (_finger == null || !scroll.ScrollingIsEnabled)
            return;

        if (scroll.OnlyFocusUponSettling)
            choice.UnfocusAll();
        if (DragItem)
        {
            var item = _touchedModule!.Node;
            var box = item.UseBox();
            // Seen in perspective, a nearer item has a shorter way than what it is moved in.
            var way = Way(pointer, item) * new Vector2(item.LocalScale.X, item.LocalScale.Y);
            if (_home == null)
                way = new(0, scroll.CanDragObjectsBelowZero ? way.Y : Math.Max(way.Y, Math.Min(0, -box.Place.Y)));
            box.Place += way;
            _touchedModule.OnDrag(pointer.Position, pointer.Movement);
            if (_home != null)
                return;
        }

        glide.Velocity = Way(pointer, scroll.Node).X;
        scroll.Row.UseBox().Place += new Vector2(glide.Velocity, 0);
    }

    public void OnPointerClick(PointerEvent pointer)
    {
        // What one finger holds is not there for another.
        if (_tapped.Remove(pointer.Finger, out var item) && FindTapped(item, pointer.Position) is { CanInteract: true } module
            && (_finger == null || module != _touchedModule))
            choice.SelectModule(module, allowSlide: true);
    }

    public void LetGo()
    {
        // One that is out of the row only goes home when that is shown again.
        if (_finger != null && _home == null && DragItem)
            _touchedModule!.Node.UseBox().Place = default;
        _finger = null;
    }

    /// <summary>The row was switched off while an item was out of it.</summary>
    public void PutBackWhatWasLeft()
    {
        if (_finger == null && _home != null)
            PutBack();
    }

    /// <summary>An item that was pulled out lives outside the row.</summary>
    public void DestroyPulledOut()
    {
        if (_home != null && _touchedModule.Exists())
            _touchedModule.Node.Destroy();
    }

    public void Release(PointerEvent pointer)
    {
        if (pointer.Finger != _finger)
            return;
        _finger = null;
        if (scroll.ScrollingIsEnabled && (scroll.AlwaysSlideItemsUponRelease || pointer.IsDragging))
            glide.SlideItems(_tapped.ContainsKey(pointer.Finger) ? 0 : glide.Velocity);
        if (_home != null)
        {
            _touchedModule!.ReleaseDragOut(pointer.Position);
            PutBack();
        }
        else if (scroll.ScrollingIsEnabled && DragItem)
        {
            GlideHome(_touchedModule!.Node);
            _touchedModule.ReturnToDrawer();
        }
    }

    /// <summary>Brings an item that was pulled out back into its slot.</summary>
    private void PutBack()
    {
        var home = _home;
        _home = null;
        if (!_touchedModule.Exists() || !home.Exists())
            return;
        Move(_touchedModule.Node, home);
        if (_touchedModule.InstantReturnOnRelease)
            _touchedModule.Node.UseBox().Place = default;
        else
            GlideHome(_touchedModule.Node);
        _touchedModule.ReturnToDrawer();
    }

    private void GlideHome(Node item)
    {
        _wayHome = scroll.Tween.UIMoveBy(item, -item.UseBox().Place, 0.15f, EaseType.EaseOutQuad, () =>
        {
            _wayHome = null;
            // Also when the next touch cuts the way short.
            if (item.Exists())
                item.UseBox().Place = default;
        });
    }

    private void Hold(PointerEvent pointer)
    {
        if (_finger != null)
            return;
        _finger = pointer.Finger;
        _isOverRow = true;
        _wayHome?.ForceEnd();
        glide.StopGliding();
        // A row that is caught stays as it is, and its last step may have left a gap.
        scroll.EvaluateSlotShift();
        glide.Velocity = 0;
        _touchedModule = ModuleAt(pointer.Position);
        scroll.PutInOrder(_touchedModule);
        _touchedModule?.Touch();
    }

    private void Leave(PointerEvent pointer)
    {
        if (DragItem && scroll.ScrollingIsEnabled && IsOutwards(Canvas?.PointOn(scroll.Row, pointer.Position) ?? default))
        {
            if (_home == null)
                PullOut();
            return;
        }

        Release(pointer);
        // Who pulls a crayon towards the paper wants to draw with it.
        if (_touchedModule is { IsSelected: false })
            OnPointerClick(pointer);
    }

    /// <summary>Only who goes along the row means the row. Across it the finger is still on its item.</summary>
    private static bool GoesAlong(PointerEvent pointer)
    {
        var way = Vector2.Abs(pointer.Position - pointer.PressPosition);
        return way.X > MathF.Max(way.Y, PointerRouter.LongestSlip);
    }

    private bool IsOutwards(Vector2 point) => scroll.DragOutDirection switch
    {
        DirectionType.Up => point.Y > 0,
        DirectionType.Down => point.Y < 0,
        DirectionType.Left => point.X < 0,
        DirectionType.Right => point.X > 0,
        _ => false,
    };

    private void PullOut()
    {
        _tapped.Clear();
        _home = _touchedModule!.Node.Parent;
        Move(_touchedModule.Node, scroll.Controller.Node);
        glide.Velocity = 0;
        _touchedModule.DragOut();
    }

    /// <summary>Moves an item to another parent, where it looks the same.</summary>
    private static void Move(Node item, Node parent)
    {
        var size = item.UseBox().Size;
        item.SetParent(parent);
        item.UseBox().Size = size;
    }

    // The slot in the middle grows over its neighbours; there the item that is seen counts.
    private InfiniteScrollModule? ModuleAt(Vector2 screen) =>
        scroll.Slots.Where(slot => Covers(slot.Node, screen)).Select(slot => slot.Module)
            .MaxBy(module => module != null && Covers(module.Node, screen)) is { CanInteract: true } touched ? touched : null;

    /// <summary>The finger may have slipped off it. A short list shows some items more than once.</summary>
    private InfiniteScrollModule? FindTapped(BaseInventoryData? item, Vector2 screen) =>
        item == null ? null : scroll.Slots.Where(slot => slot.Module?.BaseData == item)
            .MinBy(slot => Canvas?.PointOn(slot.Node, screen)?.Length())?.Module;

    private bool Covers(Node node, Vector2 screen) =>
        Canvas?.PointOn(node, screen) is { } point && node.UseBox().Rect.Contains(point);

    /// <summary>How far the finger has moved on the plane of a node.</summary>
    private Vector2 Way(PointerEvent pointer, Node plane) =>
        Canvas is { } canvas && canvas.PointOn(plane, pointer.Position) is { } to
            && canvas.PointOn(plane, pointer.Position - pointer.Movement) is { } from
            ? to - from
            : default;
}
