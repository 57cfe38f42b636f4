using Pelmora.Engine.Interface.Pointers;

namespace Pelmora.Frame.Touching;

/// <summary>
/// Turns fingers into gestures. What begins on the interface stays there. One finger at a time drags and swipes, whatever else
/// brushes the screen, but one that only rests yields to the next that comes, unless it <see cref="Hold"/>s something. A short
/// touch is a tap whoever else is down, so two hands can drum. Pinches and turns need two fingers, and are made only while a
/// screen has asked for them.
/// </summary>
public sealed class InputManager : ManagerBase
{
    /// <summary>
    /// When hands take turns, the next finger comes before the last one goes. A finger that waits longer is a palm.
    /// </summary>
    private const float LongestWaitSeconds = 0.5f;

    /// <summary>A finger that has held something for longer has carried it, however near it was put down.</summary>
    private const float LongestSlipSeconds = 1.2f;

    /// <summary>The thumb that holds a tablet lies this near to its left or right side.</summary>
    private const float ThumbReach = 150;

    private readonly Dictionary<int, Pointer> _pointers = [];
    private (Vector2 First, Vector2 Second)? _twoFingers;
    private TouchTypes _activeTouchTypes = TouchTypes.ALL;
    private float _inactivityTicker;
    private float _inactivityLimit = 20;

    /// <summary>A finger that rests is reported like one that moves.</summary>
    public bool UpdateWhenStationary { get; set; } = true;

    /// <summary>In seconds. Small fingers press for long, and slip while they do.</summary>
    public float TapTimeDelta { get; set; } = 0.3f;

    /// <summary>The same for a finger beside the one that makes the gestures. It may be a palm.</summary>
    public float SecondTapTimeDelta { get; set; } = 0.3f;
    public float TapDistanceTolerance { get; set; } = 40;
    public float DragDeltaThreshold { get; set; } = 20;
    public float SwipeTimeDelta { get; set; } = 0.4f;
    public float SwipeDistDelta { get; set; } = 100;

    /// <summary>
    /// By how much the distance of two fingers has to change in one step. Below zero even the slowest hands count.
    /// </summary>
    public float PinchDeltaThreshold { get; set; } = -1;

    /// <summary>The same for their angle, in degrees.</summary>
    public float RotationDeltaThreshold { get; set; } = -1;
    public bool Active { get; set; } = true;

    public IReadOnlyDictionary<int, Pointer> Pointers => _pointers;
    public int PointerCount => _pointers.Count;
    public int TouchCount => InputState.Current.Touches.Count;

    /// <summary>The finger that makes the gestures of one finger; -1 when there is none.</summary>
    public int ActiveTouchId { get; private set; } = -1;

    /// <summary>Where that finger is; when there is none, where the mouse or another finger was last seen.</summary>
    public Vector2 ActiveTouchPosition => InputState.Current.Find(ActiveTouchId)?.Position ?? InputState.Current.Pointer;

    /// <summary>Where the latest touch of the scene began.</summary>
    public Vector2 LastTouch { get; private set; }

    /// <summary>Pinches and turns are wanted.</summary>
    public bool MultiActive { get; private set; }

    /// <summary>Fingers are shown on the screen, for people who try the game out.</summary>
    public bool DebugShowTouches { get; set; }

    // For a component to listen to; what is no component adds and removes itself below.
    public Listeners<InputPosition> Downs { get; } = new();
    public Listeners<InputPosition> Updates { get; } = new();
    public Listeners<InputPosition> Ups { get; } = new();
    public Listeners<InputPosition> Taps { get; } = new();
    public Listeners<InputPosition> DoubleTaps { get; } = new();
    public Listeners<Action> FiveFingerTouches { get; } = new();
    public Listeners<IDragListener> Drags { get; } = new();
    public Listeners<ISwipeListener> Swipes { get; } = new();
    public Listeners<IPinchListener> Pinches { get; } = new();
    public Listeners<IRotateListener> Rotations { get; } = new();

    public void AddDownListener(InputPosition listener) => Downs.Add(listener);
    public void RemoveDownListener(InputPosition listener) => Downs.Remove(listener);
    public void AddUpdateListener(InputPosition listener) => Updates.Add(listener);
    public void RemoveUpdateListener(InputPosition listener) => Updates.Remove(listener);
    public void AddUpListener(InputPosition listener) => Ups.Add(listener);
    public void RemoveUpListener(InputPosition listener) => Ups.Remove(listener);
    public void AddTapListener(InputPosition listener) => Taps.Add(listener);
    public void RemoveTapListener(InputPosition listener) => Taps.Remove(listener);
    public void AddDoubeTapListener(InputPosition listener) => DoubleTaps.Add(listener);
    public void RemoveDoubleTapListener(InputPosition listener) => DoubleTaps.Remove(listener);

    /// <summary>Told once for every finger that makes a whole hand.</summary>
    public void AddFiveFingerTouchListener(Action listener)
    {
        FiveFingerTouches.Remove(listener);
        FiveFingerTouches.Add(listener);
    }

    public void RemoveFiveFingerTouchListener(Action listener) => FiveFingerTouches.Remove(listener);

    public void AddDragListener(IDragListener listener) => Drags.Add(listener);
    public void RemoveDragListener(IDragListener listener) => Drags.Remove(listener);
    public void AddSwipeListener(ISwipeListener listener) => Swipes.Add(listener);
    public void RemoveSwipeListener(ISwipeListener listener) => Swipes.Remove(listener);
    public void AddPinchListener(IPinchListener listener) => Pinches.Add(listener);
    public void RemovePinchListener(IPinchListener listener) => Pinches.Remove(listener);
    public void AddRotationListener(IRotateListener listener) => Rotations.Add(listener);
    public void RemoveRotationListener(IRotateListener listener) => Rotations.Remove(listener);

    /// <summary>Chooses which gestures are told; all go on being recognised.</summary>
    public void SetActiveTouchTypes(TouchTypes types) => _activeTouchTypes = types;
    public void SetMultiTouchActive(bool isActive) => MultiActive = isActive;
    public void SetInactivityLimit(float seconds) => _inactivityLimit = seconds;

    /// <summary>
    /// To be called when the finger that makes the gestures has taken hold of something. It keeps hold until it is lifted,
    /// however still it lies, and whatever another finger does.
    /// </summary>
    /// <param name="untilPinch">a second finger may join in, to turn and stretch the thing</param>
    public void Hold(bool untilPinch = false)
    {
        if (_pointers.TryGetValue(ActiveTouchId, out var active))
            (active.Holds, active.MayPinch) = (true, untilPinch);
    }

    /// <summary>
    /// The same for something that goes to where the finger points, also while that lies still. A finger that has only ever lain
    /// at the side of the screen may just be holding the device, and still gives way to others.
    /// </summary>
    public void HoldPointer()
    {
        if (_pointers.TryGetValue(ActiveTouchId, out var active)
            && (active.Drag || active.Position.X > ThumbReach
                && active.Position.X < App.Current.Get<Screen>().Width - ThumbReach))
            active.Holds = true;
    }

    // Each of these tells a gesture to its listeners, if its kind is wanted now.
    public void OnDown(Vector2 position) => Tell(TouchTypes.DOWN, Downs, position);
    public void OnUpdate(Vector2 position) => Tell(TouchTypes.UPDATE, Updates, position);
    public void OnUp(Vector2 position) => Tell(TouchTypes.UP, Ups, position);
    public void OnTap(Vector2 position) => Tell(TouchTypes.TAP, Taps, position);
    public void OnDragStart(Vector2 position) =>
        Tell(TouchTypes.DRAG, Drags, position, static (listener, at) => listener.OnDragStart(at));
    public void OnDragEnd(Vector2 position) =>
        Tell(TouchTypes.DRAG, Drags, position, static (listener, at) => listener.OnDragEnd(at));

    public void OnDragUpdate(Vector2 position, Vector2 delta) =>
        Tell(TouchTypes.DRAG, Drags, (position, delta), static (listener, at) => listener.OnDragUpdate(at.position, at.delta));

    public void OnSwipe(Vector2 start, Vector2 end, float seconds) =>
        Tell(TouchTypes.SWIPE, Swipes, (start, end, seconds),
            static (listener, at) => listener.OnSwipe(at.start, at.end, at.seconds));

    public void OnPinchStart(Vector2 first, Vector2 second) =>
        Tell(TouchTypes.PINCH, Pinches, (first, second), static (listener, at) => listener.OnPinchStart(at.first, at.second));

    public void OnPinchUpdate(Vector2 first, Vector2 second) =>
        Tell(TouchTypes.PINCH, Pinches, (first, second), static (listener, at) => listener.OnPinchUpdate(at.first, at.second));

    public void OnPinchEnd(Vector2 first, Vector2 second) =>
        Tell(TouchTypes.PINCH, Pinches, (first, second), static (listener, at) => listener.OnPinchEnd(at.first, at.second));

    public void OnRotateStart(Vector2 first, Vector2 second) =>
        Tell(TouchTypes.ROTATE, Rotations, (first, second), static (listener, at) => listener.OnRotateStart(at.first, at.second));

    public void OnRotateUpdate(Vector2 first, Vector2 second) =>
        Tell(TouchTypes.ROTATE, Rotations, (first, second),
            static (listener, at) => listener.OnRotateUpdate(at.first, at.second));

    public void OnRotateEnd(Vector2 first, Vector2 second) =>
        Tell(TouchTypes.ROTATE, Rotations, (first, second), static (listener, at) => listener.OnRotateEnd(at.first, at.second));

    /// <summary>Only code makes double taps. Small fingers tap twice without meaning it.</summary>
    public void OnDoubleTap(Vector2 position) => Tell(TouchTypes.DOUBLETAP, DoubleTaps, position);

    /// <summary>Takes a finger that slid off the interface as one that has just touched the scene.</summary>
    public void FakeSingleInputStart(Vector2 position, int finger)
    {
        Signal.Send(SignalType.Touch, new Vector3(position, 0), finger);
        Begin(position, finger);
    }

    /// <summary>Takes a finger as lifted, though it still lies on the screen.</summary>
    public void FakeSingleInputEnd(Vector2 position, int finger) => End(position, finger, isCancelled: false);

    /// <summary>At the end of the frame, as if the child had lifted the finger and put it down again where it is.</summary>
    public IEnumerator<Step> LiftAndPress(PointerEvent pointer)
    {
        yield return Step.EndOfFrame;
        PointerRouter.Current.Release(pointer.Finger);
        PointerRouter.Current.Press(pointer.Finger);
        FakeSingleInputEnd(pointer.Position, pointer.Finger);
        FakeSingleInputStart(pointer.Position, pointer.Finger);
    }

    public override IEnumerator<Step> RunInitialization()
    {
        // The router looks at each finger first, since this manager asks it whether the finger is on the interface.
        _ = PointerRouter.Current;
        return base.RunInitialization();
    }

    protected override void Update()
    {
        if (!Active || !IsInitialized)
            return;

        _inactivityTicker += Clock.UnscaledDeltaSeconds;
        var input = InputState.Current;
        if (input.Touches.Count > 0 || input.Pinch != null)
            _inactivityTicker = 0;
        Process(input);

        if (_inactivityTicker <= _inactivityLimit)
            return;
        Signal.Send(SignalType.GameInactvity, _inactivityTicker);
        _inactivityTicker = 0;
    }

    private void Process(InputState input)
    {
        var isHand = input.Touches.Count >= 5;
        if (isHand && input.Touches.Any(static touch => touch.Phase == TouchPhase.Began))
            foreach (var listener in FiveFingerTouches.All)
                listener();

        if (MultiActive && input.Pair is { } two
            && _pointers.GetValueOrDefault(ActiveTouchId) is not { Holds: true, MayPinch: false })
        {
            EndActive();
            MoveTwoFingers(two.First, two.Second);
            if (isHand)
                Signal.Send(SignalType.FiveFingerTouch);
        }
        else if (_twoFingers != null)
        {
            EndTwoFingers();
        }

        // The oldest first: one that leaves makes room for one that comes.
        for (var i = 0; i < input.Touches.Count; i++)
            Process(input.Touches[i]);
        if (!IsAtWork())
            LeadNext();
    }

    private void Process(in Touch touch)
    {
        switch (touch.Phase)
        {
            case TouchPhase.Began:
                Begin(touch.Position, touch.Finger);
                break;
            case TouchPhase.Ended or TouchPhase.Cancelled:
                End(touch.Position, touch.Finger, touch.Phase == TouchPhase.Cancelled);
                break;
            default:
                if (touch.StillSeconds == 0
                    && _pointers.GetValueOrDefault(touch.Finger) is { WasInterrupted: true } && !IsDragging())
                    Lead(_pointers[touch.Finger] = new(touch.Finger, touch.Position) { IsOnScene = true });
                else if ((touch.Phase == TouchPhase.Moved || UpdateWhenStationary) && touch.Finger == ActiveTouchId)
                    Move(_pointers[touch.Finger], touch.Position);
                break;
        }
    }

    private void Begin(Vector2 position, int finger)
    {
        var pointer = new Pointer(finger, position);
        _pointers[finger] = pointer;
        if (PointerRouter.Current.IsOverInterface(finger))
            return;
        pointer.IsOnScene = true;
        if (_twoFingers != null)
            return;
        pointer.Waits = ActiveTouchId != finger && IsAtWork();
        if (!pointer.Waits)
            Lead(pointer);
    }

    /// <summary>Whether the finger that makes the gestures does something, and does not only rest on the screen.</summary>
    private bool IsAtWork() =>
        _pointers.GetValueOrDefault(ActiveTouchId) is { } active && InputState.Current.Find(ActiveTouchId) is { } touch
        && (active.Holds || !touch.Rests);

    private bool IsDragging() => _pointers.GetValueOrDefault(ActiveTouchId) is { Drag: true } && IsAtWork();

    /// <summary>From now on this finger makes the gestures.</summary>
    private void Lead(Pointer pointer)
    {
        if (ActiveTouchId != pointer.TouchId && _pointers.TryGetValue(ActiveTouchId, out var active))
        {
            End(active, isCancelled: true);
            active.WasInterrupted = true;
        }

        (pointer.Down, pointer.Waits) = (true, false);
        (LastTouch, ActiveTouchId) = (pointer.StartPosition, pointer.TouchId);
        OnDown(pointer.StartPosition);
    }

    private void LeadNext()
    {
        foreach (var pointer in _pointers.Values)
        {
            if (!pointer.Waits || Clock.Seconds - pointer.TouchTime > LongestWaitSeconds)
                continue;
            Lead(pointer);
            return;
        }
    }

    private void Move(Pointer pointer, Vector2 position)
    {
        pointer.Update(position);
        if (!pointer.Drag && Vector2.Distance(position, pointer.StartPosition) > DragDeltaThreshold)
        {
            pointer.Drag = true;
            // Of the fingers that had to give way, one that was dragging may go on later. Any other was a palm.
            foreach (var other in _pointers.Values)
                other.WasInterrupted &= other.Drag;
            OnDragStart(pointer.StartPosition);
        }
        else if (pointer.Drag)
        {
            OnDragUpdate(pointer.Position, pointer.Delta);
        }

        OnUpdate(position);
    }

    private void End(Vector2 position, int finger, bool isCancelled)
    {
        if (!_pointers.Remove(finger, out var pointer))
            return;
        pointer.Update(position);
        if (finger == ActiveTouchId)
        {
            ActiveTouchId = -1;
            End(pointer, isCancelled);
        }
        else if (!isCancelled && pointer.IsOnScene && IsTap(pointer, SecondTapTimeDelta))
        {
            OnTap(position);
        }
    }

    private bool IsTap(Pointer pointer, float longestSeconds) =>
        Clock.Seconds - pointer.TouchTime < longestSeconds && pointer.FarthestWay < TapDistanceTolerance;

    private void End(Pointer pointer, bool isCancelled)
    {
        if (!pointer.Down)
            return;
        pointer.Down = false;
        var seconds = (float)(Clock.Seconds - pointer.TouchTime);
        var distance = Vector2.Distance(pointer.Position, pointer.StartPosition);
        if (!isCancelled && IsTap(pointer, pointer.Holds ? MathF.Min(TapTimeDelta, LongestSlipSeconds) : TapTimeDelta))
            OnTap(pointer.Position);
        if (!isCancelled && seconds < SwipeTimeDelta && distance > SwipeDistDelta)
            OnSwipe(pointer.StartPosition, pointer.Position, seconds);
        if (pointer.Drag)
            OnDragEnd(pointer.Position);
        OnUp(pointer.Position);
    }

    /// <summary>No finger makes gestures alone any more, until the next comes down. Short touches still count.</summary>
    private void EndActive()
    {
        if (_pointers.TryGetValue(ActiveTouchId, out var active))
            End(active, isCancelled: true);
        ActiveTouchId = -1;
        foreach (var pointer in _pointers.Values)
            pointer.Waits = pointer.WasInterrupted = false;
    }

    private void MoveTwoFingers(Vector2 first, Vector2 second)
    {
        var last = _twoFingers;
        _twoFingers = (first, second);
        if (last is not { } before)
        {
            OnPinchStart(first, second);
            OnRotateStart(first, second);
            return;
        }

        if ((first, second) == before && !UpdateWhenStationary)
            return;
        if (MathF.Abs(AngleOf(second - first) - AngleOf(before.Second - before.First)) > RotationDeltaThreshold)
            OnRotateUpdate(first, second);
        if (MathF.Abs(Vector2.Distance(first, second) - Vector2.Distance(before.First, before.Second)) > PinchDeltaThreshold)
            OnPinchUpdate(first, second);
    }

    private void EndTwoFingers()
    {
        var (first, second) = _twoFingers!.Value;
        _twoFingers = null;
        OnPinchEnd(first, second);
        OnRotateEnd(first, second);
    }

    /// <summary>From 0 for a level pair of fingers to 180.</summary>
    private static float AngleOf(Vector2 direction) => MathF.Abs(MathF.Atan2(direction.Y, direction.X)) * 180 / MathF.PI;

    private void Tell(TouchTypes type, Listeners<InputPosition> listeners, Vector2 position) =>
        Tell(type, listeners, position, static (listener, at) => listener(at));

    private void Tell<TListener, TPlaces>(
        TouchTypes type, Listeners<TListener> listeners, TPlaces places, Action<TListener, TPlaces> tell)
    {
        if (!_activeTouchTypes.HasFlag(type))
            return;
        foreach (var listener in listeners.All)
            tell(listener, places);
    }
}
