using Pelmora.Pets.Behaviors;

namespace Pelmora.World;

/// <summary>The base of every place that is seen from the side: brings fingers to the touchable things of its scene.</summary>
public abstract class EnvironmentMap : Component, IDragListener
{
    private const int TouchableLayers = Layers.All & ~(1 << PetGreetingCollider.PetGreetingLayer);

    private Touchable? _currentTouchable;

    /// <summary>The camera that shows the place.</summary>
    public required Camera EnvCam { get; set; }

    /// <summary>How far a finger reaches into the scene.</summary>
    protected virtual float RayCastDistance => 200;

    /// <summary>Where a finger is, in a plane that faces the viewer at this depth; on the ground where that plane is below it.</summary>
    public Vector3 PlaceAt(Vector2 finger, float depth)
    {
        var (origin, direction) = EnvCam.ScreenRay(finger);
        var place = origin + direction * ((depth - origin.Z) / direction.Z);
        return place.Y >= 0 ? place : origin - direction * (origin.Y / direction.Y);
    }

    public void OnDragStart(Vector2 position)
    {
        _currentTouchable = Find(position) is { Thing: { AllowDrag: true } thing } ? thing : null;
        _currentTouchable?.StartDrag(position);
    }

    public void OnDragUpdate(Vector2 position, Vector2 delta)
    {
        if (_currentTouchable.Exists())
            _currentTouchable.Drag(position, delta);
        else
            MoveCamera(delta);
    }

    public void OnDragEnd(Vector2 position)
    {
        if (_currentTouchable.Exists())
            _currentTouchable.EndDrag(position);
        _currentTouchable = null;
    }

    /// <summary>A finger drags the place itself, by this much of the screen.</summary>
    protected virtual void MoveCamera(Vector2 delta) { }

    /// <summary>A finger has come down where nothing touchable is.</summary>
    protected virtual void TouchEmptyPlace(Vector2 position) { }

    protected override void OnEnabled()
    {
        Listen(Managers.InputManager.Downs, OnDown);
        Listen(Managers.InputManager.Taps, OnTap);
        Listen(Managers.InputManager.Drags, this);
    }

    private void OnDown(Vector2 position)
    {
        if (Find(position) is var (thing, point))
            thing.Touch(position, point);
        else
            TouchEmptyPlace(position);
    }

    private void OnTap(Vector2 position)
    {
        if (Find(position) is var (thing, point))
            thing.Tap(position, point);
    }

    private (Touchable Thing, Vector3 Point)? Find(Vector2 position) =>
        PhysicsWorld.Current.Ray(EnvCam.ScreenRay(position), RayCastDistance, TouchableLayers) is { } hit
        && hit.Collider.Node.FindInParents<Touchable>() is { } thing
            ? (thing, hit.Point)
            : null;
}
