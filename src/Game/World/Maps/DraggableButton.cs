using Pelmora.Engine.Interface.Pointers;

namespace Pelmora.World.Maps;

/// <summary>A button in a list that scrolls: a drag that begins on it moves the list, and is no click.</summary>
public class DraggableButton : Component, IPointerDown, IPointerClick, IBeginDrag, IDrag, IEndDrag
{
    private bool _isDrag;

    public ScrollView? ParentScrollRect { get; set; }
    public BoundEvent OnClick { get; } = new();

    public void SetScrollRect(ScrollView scrollRect) => ParentScrollRect = scrollRect;
    public virtual void HandleTap() => OnClick.Invoke();

    public void OnPointerDown(PointerEvent pointer) => _isDrag = false;

    public void OnPointerClick(PointerEvent pointer)
    {
        if (!_isDrag)
            HandleTap();
    }

    public void OnBeginDrag(PointerEvent pointer) => ParentScrollRect?.OnBeginDrag(pointer);

    public void OnDrag(PointerEvent pointer)
    {
        _isDrag |= PointerRouter.HasSlipped(pointer);
        ParentScrollRect?.OnDrag(pointer);
    }

    public void OnEndDrag(PointerEvent pointer) => ParentScrollRect?.OnEndDrag(pointer);
}
