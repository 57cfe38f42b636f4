using Pelmora.Engine.Content;

namespace Pelmora.Activities;

/// <summary>A tap on this node's collider, as the main camera sees it, does what the scene has bound.</summary>
public class TapSpot : Component
{
    public BoundEvent Tapped { get; } = new();

    protected override void OnStart() => Listen(Managers.InputManager.Taps, OnTap);
    protected virtual void Answer() => Tapped.Invoke();

    private void OnTap(Vector2 position)
    {
        if (Camera.Main is { } camera
            && camera.CheckTouch(position, 1 << Node.Layer, camera.Far)?.Collider.Find<TapSpot>() == this)
            Answer();
    }
}
