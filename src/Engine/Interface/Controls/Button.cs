using Pelmora.Engine.Content;
using Pelmora.Engine.Interface.Pointers;

namespace Pelmora.Engine.Interface.Controls;

/// <summary>Does what is bound to it when it is clicked.</summary>
public sealed class Button : Control, IPointerClick
{
    public BoundEvent Clicked { get; } = new();

    public void OnPointerClick(PointerEvent pointer)
    {
        if (IsUsable)
            Clicked.Invoke();
    }
}
