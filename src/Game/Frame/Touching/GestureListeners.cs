namespace Pelmora.Frame.Touching;

// Places are in reference pixels of the screen, from the lower left.
public delegate void InputPosition(Vector2 position);

public interface IDownListener
{
    void OnDown(Vector2 position);
}

public interface IUpdateListener
{
    void OnUpdate(Vector2 position);
}

public interface IUpListener
{
    void OnUp(Vector2 position);
}

public interface ITapListener
{
    void OnTap(Vector2 position);
}

public interface IDoubleTapListener
{
    void OnDoubleTap(Vector2 position);
}

/// <summary>Hears of one finger that moves on. A drag that is cut short ends as well.</summary>
public interface IDragListener
{
    /// <summary>Given where the finger went down, which is a little behind it by now.</summary>
    void OnDragStart(Vector2 position);
    void OnDragUpdate(Vector2 position, Vector2 delta);
    void OnDragEnd(Vector2 position);
}

public interface ISwipeListener
{
    void OnSwipe(Vector2 start, Vector2 end, float seconds);
}

/// <summary>Hears of two fingers whose distance changes.</summary>
public interface IPinchListener
{
    void OnPinchStart(Vector2 first, Vector2 second);
    void OnPinchUpdate(Vector2 first, Vector2 second);
    void OnPinchEnd(Vector2 first, Vector2 second);
}

/// <summary>Hears of two fingers that turn about each other.</summary>
public interface IRotateListener
{
    void OnRotateStart(Vector2 first, Vector2 second);
    void OnRotateUpdate(Vector2 first, Vector2 second);
    void OnRotateEnd(Vector2 first, Vector2 second);
}

[Flags]
public enum TouchTypes
{
    NONE = 0,
    DOWN = 1,
    TAP = 2,
    DRAG = 4,
    PINCH = 8,
    ROTATE = 16,
    SWIPE = 32,
    UP = 64,
    UPDATE = 128,
    DOUBLETAP = 256,
    ALL = 511,
}
