/*
 * Passes what a pointer does with the node on to events that others bind to. Listeners asks Hears
 * both when it looks for a node and when it tells one, so an unbound press, click, drag or scroll
 * does not stop the search here. With only Down bound, for example, the node takes the press while
 * the click goes to the nearest parent that listens for it.
 */
using Pelmora.Engine.Content;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Interface.Pointers;

/// <summary>
/// Lets content and code bind operations to what fingers do with a node. What nothing is bound to goes on to the parents.
/// </summary>
public sealed class PointerEvents : Component, IPointerDown, IPointerUp, IPointerClick, IPointerEnter, IPointerExit,
    IBeginDrag, IDrag, IEndDrag, IPointerCancel, IPointerScroll
{
    public BoundEvent<PointerEvent> Down { get; } = new();
    public BoundEvent<PointerEvent> Up { get; } = new();
    public BoundEvent<PointerEvent> Click { get; } = new();
    public BoundEvent<PointerEvent> Enter { get; } = new();
    public BoundEvent<PointerEvent> Exit { get; } = new();
    public BoundEvent<PointerEvent> BeginDrag { get; } = new();
    public BoundEvent<PointerEvent> Drag { get; } = new();
    public BoundEvent<PointerEvent> EndDrag { get; } = new();
    public BoundEvent<PointerEvent> Cancel { get; } = new();
    public BoundEvent<PointerEvent> Scroll { get; } = new();

    void IPointerDown.OnPointerDown(PointerEvent pointer) => Down.Invoke(pointer);
    void IPointerUp.OnPointerUp(PointerEvent pointer) => Up.Invoke(pointer);
    void IPointerClick.OnPointerClick(PointerEvent pointer) => Click.Invoke(pointer);
    void IPointerEnter.OnPointerEnter(PointerEvent pointer) => Enter.Invoke(pointer);
    void IPointerExit.OnPointerExit(PointerEvent pointer) => Exit.Invoke(pointer);
    void IBeginDrag.OnBeginDrag(PointerEvent pointer) => BeginDrag.Invoke(pointer);
    void IDrag.OnDrag(PointerEvent pointer) => Drag.Invoke(pointer);
    void IEndDrag.OnEndDrag(PointerEvent pointer) => EndDrag.Invoke(pointer);
    void IPointerCancel.OnPointerCancel(PointerEvent pointer) => Cancel.Invoke(pointer);
    void IPointerScroll.OnPointerScroll(PointerEvent pointer) => Scroll.Invoke(pointer);

    /// <summary>Whether anything is bound to what a listener of this kind hears.</summary>
    internal bool Hears<T>()
    {
        var listener = typeof(T);
        if (listener == typeof(IPointerDown))
            return Down.IsBound;
        if (listener == typeof(IPointerClick))
            return Click.IsBound;
        // The router looks for a drag's node by IDrag alone, so a bound begin or end has to count
        // as well, or the node would get neither.
        if (listener == typeof(IDrag))
            return Drag.IsBound || BeginDrag.IsBound || EndDrag.IsBound;
        // The other kinds count as heard even when unbound. The router never searches by them: it
        // tells nodes that it has already chosen, so Up alone does not win a press for this node.
        return listener != typeof(IPointerScroll) || Scroll.IsBound;
    }
}
