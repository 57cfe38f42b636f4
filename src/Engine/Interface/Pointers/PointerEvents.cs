using Pelmora.Engine.Content;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Interface.Pointers;

/// <summary>Lets content and code bind operations to what fingers do with a node. What is not bound goes on to the parents.</summary>
public sealed class PointerEvents : Component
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
}
