using System.Numerics;
using Pelmora.Engine.Input;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Interface.Pointers;

/// <summary>
/// Brings every finger to what lies under it: first the interface, then the things of the scene. A press that begins on
/// something belongs to it until the finger is gone, and what a finger drags belongs to that finger.
/// </summary>
public sealed class PointerRouter
{
    /// <summary>How much smaller a pressed button becomes at most, as a share of its size.</summary>
    private const float MostGiven = 0.25f;

    private readonly List<PointerEvent> _pointers = [];
    private readonly List<IPointerSurface> _surfaces = [];
    private Vector2 _restingMouse;

    public PointerRouter()
    {
        // Fingers are read and canvases stand in their places before anything is looked for.
        App.Current.Get<InputState>();
        App.Current.Get<Canvases>();
        App.Current.During(Stage.Input, Route);
    }

    /// <summary>Small fingers slip this far while they click, in reference pixels.</summary>
    public const float LongestSlip = 40;

    public static PointerRouter Current => App.Current.Get<PointerRouter>();

    /// <summary>How far a finger moves before it drags, in reference pixels.</summary>
    public float DragThreshold { get; set; } = 10;

    public void Add(IPointerSurface surface) => _surfaces.Add(surface);

    /// <summary>What lies under a point of the screen: the interface, or a thing of the scene.</summary>
    public PointerHit? Find(Vector2 screen)
    {
        var nearest = App.Current.Get<Canvases>().Find(screen);
        for (var i = 0; i < _surfaces.Count; i++)
        {
            if (_surfaces[i].Find(screen) is { } hit && (nearest is not { } other || IsNearer(hit, other)))
                nearest = hit;
        }

        return nearest;
    }

    public bool IsOverInterface(int finger) => Pointer(finger)?.Under is { IsInterface: true };

    /// <summary>Feeds in that a finger was lifted, though it still lies on the screen.</summary>
    public void Release(int finger)
    {
        if (Pointer(finger) is { } pointer)
            End(pointer, isCancelled: false);
    }

    /// <summary>Feeds in that a finger has just touched what is under it now.</summary>
    public void Press(int finger)
    {
        if (Pointer(finger) is not { } pointer)
            return;
        pointer.Under = Find(pointer.Position);
        Enter(pointer, pointer.Under?.Node);
        Begin(pointer);
    }

    private static bool IsNearer(PointerHit one, PointerHit other) =>
        one.CameraDepth != other.CameraDepth ? one.CameraDepth > other.CameraDepth
        : one.IsInterface != other.IsInterface ? one.IsInterface
        : one.Distance < other.Distance;

    private PointerEvent? Pointer(int finger)
    {
        for (var i = 0; i < _pointers.Count; i++)
        {
            if (_pointers[i].Finger == finger)
                return _pointers[i];
        }

        return null;
    }

    private void Route()
    {
        _pointers.RemoveAll(static pointer => pointer.IsGone);
        var input = InputState.Current;
        for (var i = 0; i < input.Touches.Count; i++)
            Route(input.Touches[i]);
        if (input.Touches.Count == 0)
            Hover(input);
        if (input.Wheel != default)
            Scroll(input);
    }

    private void Route(in Touch touch)
    {
        if (Pointer(touch.Finger) is not { } pointer)
            _pointers.Add(pointer = new(touch.Finger));
        pointer.Movement = touch.Phase == TouchPhase.Began ? default : touch.Position - pointer.Position;
        pointer.Position = touch.Position;
        pointer.Rests = touch.Rests;
        pointer.Under = Find(touch.Position);
        if (pointer.Under?.Node != pointer.Entered
            && !(pointer is { IsDown: true, ClickTarget: { } pressed } && HasGivenWay(pressed, pointer)))
            Enter(pointer, pointer.Under?.Node);
        if (touch.Phase == TouchPhase.Began)
            Begin(pointer);
        else if (pointer.Movement != default)
            Move(pointer);
        if (touch.IsDown)
            return;

        if (touch.Phase == TouchPhase.Ended)
            SecondTaps.Current.Remember(pointer);
        End(pointer, touch.Phase == TouchPhase.Cancelled);
        Enter(pointer, null);
        _restingMouse = touch.Position;
        // Until the next step others may still ask what it was over.
        pointer.IsGone = true;
    }

    /// <summary>
    /// A mouse points at things without touching them, and a lifted finger does not. So it takes a movement to tell.
    /// </summary>
    private void Hover(InputState input)
    {
        if (Pointer(0) is not { } pointer)
        {
            if (input.Pointer == _restingMouse)
                return;
            _pointers.Add(pointer = new(0));
        }

        pointer.Movement = input.Pointer - pointer.Position;
        pointer.Position = input.Pointer;
        pointer.Under = Find(input.Pointer);
        Enter(pointer, pointer.Under?.Node);
    }

    private void Scroll(InputState input)
    {
        var pointer = Pointer(0) ?? new(0);
        pointer.Position = input.Pointer;
        pointer.Wheel = input.Wheel;
        pointer.Under = Find(input.Pointer);
        Listeners.Tell<IPointerScroll>(Listeners.Find<IPointerScroll>(pointer.Under?.Node), pointer,
            static (one, news) => one.OnPointerScroll(news));
    }

    private void Begin(PointerEvent pointer)
    {
        var node = pointer.Under?.Node;
        pointer.IsDown = true;
        pointer.IsDragging = false;
        pointer.MayClick = true;
        pointer.Pressed = pointer.Under;
        pointer.PressPosition = pointer.Position;
        pointer.ClickTarget = Listeners.Find<IPointerClick>(node);
        pointer.DragTarget = Listeners.Find<IDrag>(node);
        pointer.PressTarget = Listeners.Find<IPointerDown>(node) ?? pointer.ClickTarget;
        if (FindHolder(pointer) != null && !MayChangeHands(pointer.DragTarget!))
            Ignore(pointer);
        SecondTaps.Current.Judge(pointer);
        Listeners.Tell<IHold>(pointer.DragTarget, pointer, static (one, _) => one.OnHold());
        Listeners.Tell<IPointerDown>(pointer.PressTarget, pointer, static (one, news) => one.OnPointerDown(news));
    }

    private void Move(PointerEvent pointer)
    {
        if (!pointer.IsDown || !pointer.DragTarget.Exists())
            return;
        if (!pointer.IsDragging)
        {
            if (Vector2.Distance(pointer.Position, pointer.PressPosition) < DragThreshold)
                return;
            if (FindHolder(pointer) is { } holder && !TakeOver(pointer, holder))
                return;
            pointer.IsDragging = true;
            Listeners.Tell<IBeginDrag>(pointer.DragTarget, pointer, static (one, news) => one.OnBeginDrag(news));
        }

        // A button that is dragged along with its list is no longer pressed.
        if (pointer.MayClick && pointer.PressTarget != pointer.DragTarget && HasSlipped(pointer))
        {
            pointer.MayClick = false;
            Listeners.Tell<IPointerUp>(pointer.PressTarget, pointer, static (one, news) => one.OnPointerUp(news));
            pointer.PressTarget = null;
        }

        Listeners.Tell<IDrag>(pointer.DragTarget, pointer, static (one, news) => one.OnDrag(news));
    }

    /// <summary>It has gone too far to click.</summary>
    public static bool HasSlipped(PointerEvent pointer) =>
        Vector2.Distance(pointer.Position, pointer.PressPosition) > LongestSlip;

    /// <summary>Another finger that drags the same thing already.</summary>
    private PointerEvent? FindHolder(PointerEvent pointer)
    {
        for (var i = 0; i < _pointers.Count && pointer.DragTarget != null; i++)
        {
            if (_pointers[i] is { IsDragging: true } other && other != pointer && other.DragTarget == pointer.DragTarget)
                return other;
        }

        return null;
    }

    private static bool MayChangeHands(Node target)
    {
        var may = false;
        for (var i = 0; i < target.Components.Count; i++)
        {
            if (target.Components[i] is not IChangesHands thing)
                continue;
            if (!thing.MayChangeHands)
                return false;
            may = true;
        }

        return may;
    }

    private static bool TakeOver(PointerEvent pointer, PointerEvent holder)
    {
        if (!MayChangeHands(pointer.DragTarget!))
        {
            Ignore(pointer);
            return false;
        }

        if (!holder.Rests)
            return false;
        (holder.IsDragging, holder.MayClick) = (false, false);
        Listeners.Tell<IEndDrag>(holder.DragTarget, holder, static (one, news) => one.OnEndDrag(news));
        return true;
    }

    /// <summary>Lets a finger miss what another one is dragging. It still finds what lies on that.</summary>
    private static void Ignore(PointerEvent pointer)
    {
        if (pointer.ClickTarget == pointer.DragTarget)
            pointer.ClickTarget = null;
        if (pointer.PressTarget == pointer.DragTarget)
            pointer.PressTarget = null;
        pointer.DragTarget = null;
    }

    private void End(PointerEvent pointer, bool isCancelled)
    {
        if (!pointer.IsDown)
            return;
        pointer.IsDown = false;
        Listeners.Tell<IPointerUp>(pointer.PressTarget, pointer, static (one, news) => one.OnPointerUp(news));
        if (isCancelled)
            Listeners.Tell<IPointerCancel>(pointer.PressTarget, pointer, static (one, news) => one.OnPointerCancel(news));
        else if (pointer.MayClick && pointer.ClickTarget is { } target
            && (Listeners.Find<IPointerClick>(pointer.Under?.Node) == target || HasGivenWay(target, pointer)))
            Listeners.Tell<IPointerClick>(pointer.ClickTarget, pointer, static (one, news) => one.OnPointerClick(news));
        if (pointer.IsDragging)
            Listeners.Tell<IEndDrag>(pointer.DragTarget, pointer, static (one, news) => one.OnEndDrag(news));
        pointer.IsDragging = false;
        (pointer.PressTarget, pointer.ClickTarget, pointer.DragTarget) = (null, null, null);
    }

    /// <summary>
    /// A button shrinks when it is pressed, and so leaves a finger at its rim that has not moved. It lies a little further in
    /// then, unless it has gone away or something covers it.
    /// </summary>
    private bool HasGivenWay(Node target, PointerEvent pointer)
    {
        if (pointer.Pressed is not { IsInterface: true } || target.FindInParents<Canvas>() is not { } canvas
            || Vector2.Distance(pointer.Position, pointer.PressPosition) >= DragThreshold)
            return false;
        var furtherIn = Vector2.Lerp(pointer.Position, canvas.ScreenPoint(target), MostGiven);
        return Listeners.Find<IPointerClick>(Find(furtherIn)?.Node) == target;
    }

    /// <summary>
    /// Tells what the finger has left and what it has come to, each with all parents that the two do not share.
    /// </summary>
    private static void Enter(PointerEvent pointer, Node? entered)
    {
        var left = pointer.Entered;
        if (left == entered)
            return;
        pointer.Entered = entered;
        for (var node = left; node != null && entered?.IsBelow(node) != true; node = node.Parent)
            Listeners.Tell<IPointerExit>(node, pointer, static (one, news) => one.OnPointerExit(news));
        for (var node = entered; node != null && left?.IsBelow(node) != true; node = node.Parent)
            Listeners.Tell<IPointerEnter>(node, pointer, static (one, news) => one.OnPointerEnter(news));
    }
}
