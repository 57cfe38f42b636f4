namespace Pelmora.World.Objects;

/// <summary>What one toy has made, such as the pearls of a chest; the oldest first.</summary>
public sealed class SpawnSet(string name)
{
    private readonly List<EnvObject> _objects = [];
    private int _spawnCount;

    public string Name => name;
    public IReadOnlyList<EnvObject> Objects => _objects;
    public int Count => _objects.Count;

    public void AddObject(EnvObject obj, string objectName)
    {
        if (_objects.Contains(obj))
            return;
        obj.Container.Name = $"{Name} - {objectName}_{_spawnCount++}";
        _objects.Add(obj);
    }

    /// <param name="destroy">it swells and vanishes; else it stays in the map, on its own</param>
    /// <param name="endAction">runs when it has vanished, and never for one that stays</param>
    public void RemoveObject(EnvObject obj, bool destroy, Action? endAction = null)
    {
        if (!_objects.Remove(obj))
            return;
        if (destroy)
            Vanish(obj, endAction);
        else
            obj.SetSpawner(null);
    }

    /// <summary>What the child carries, or a <see cref="DragIntercept"/> holds, stays.</summary>
    public void RemoveOldestObject(bool destroy, Action? endAction = null)
    {
        if (_objects.Find(obj => obj is { IsDragging: false, IsIntercepted: false }) is { } oldest)
            RemoveObject(oldest, destroy, endAction);
    }

    private static void Vanish(EnvObject obj, Action? endAction)
    {
        if (EnvironmentMap.OfHabitat is { } habitat)
            habitat.CheckDisturbStack(obj, instant: false);
        var vanishing = obj.Tween.CreateSet("", () =>
        {
            obj.Terminate();
            obj.Container.Destroy();
            endAction?.Invoke();
        });
        var track = vanishing.AddTrack(0);
        track.AddScaleTo(obj.MoveTarget, obj.RestScale * 1.25f, 0.2f, EaseType.EaseOutQuad);
        track.AddScaleTo(obj.MoveTarget, obj.RestScale * 0.2f, 0.25f, EaseType.EaseInQuad);
        vanishing.Play();
    }
}
