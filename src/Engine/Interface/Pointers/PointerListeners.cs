using System.Numerics;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Interface.Pointers;

// A component that implements one of these hears what happens to its node. What nobody on a node listens to goes on
// to the nearest parent that does.

public interface IPointerDown
{
    void OnPointerDown(PointerEvent pointer);
}

/// <summary>Told to whoever took the press, wherever the finger leaves the screen.</summary>
public interface IPointerUp
{
    void OnPointerUp(PointerEvent pointer);
}

/// <summary>Pressed and released on the same thing. A node that gets its own drag hears this too, before the drag ends.</summary>
public interface IPointerClick
{
    void OnPointerClick(PointerEvent pointer);
}

/// <summary>Takes the clicks for all that it shows.</summary>
public interface IPointerList
{
    /// <summary>What lies at a point of the screen.</summary>
    Node? ItemAt(Vector2 screen);
}

/// <summary>Told to the node under the finger and to all above it.</summary>
public interface IPointerEnter
{
    void OnPointerEnter(PointerEvent pointer);
}

public interface IPointerExit
{
    void OnPointerExit(PointerEvent pointer);
}

public interface IBeginDrag
{
    void OnBeginDrag(PointerEvent pointer);
}

/// <summary>At most once in a step. A component gets the begin and the end of a drag only if it listens to this too.</summary>
public interface IDrag
{
    void OnDrag(PointerEvent pointer);
}

/// <summary>
/// On a node that is dragged: another finger may take it over from one that only rests. Anything else stays with the finger that
/// has taken hold of it until it is let go.
/// </summary>
public interface IChangesHands
{
    bool MayChangeHands { get; }
}

public interface IEndDrag
{
    void OnEndDrag(PointerEvent pointer);
}

/// <summary>Told after the release when it was none: the game lost the focus, or the system took the finger away.</summary>
public interface IPointerCancel
{
    void OnPointerCancel(PointerEvent pointer);
}

public interface IPointerScroll
{
    void OnPointerScroll(PointerEvent pointer);
}

/// <summary>Told to whoever would get a drag, even when something on it takes the press.</summary>
internal interface IHold
{
    void OnHold();
}
