namespace Pelmora.Drawing;

/// <summary>Gets all gestures that a canvas hears of, and decides by itself whether they mean it.</summary>
public interface ISurfaceInputHandler : IDragListener, IPinchListener
{
    void OnDown(Vector2 position);
    void OnUpdate(Vector2 position);
    void OnUp(Vector2 position);
}
