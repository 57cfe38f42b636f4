/*
 * Spawns objects from templates into one map and files them by spawner name. A spawn places the
 * object, initialises it with the map and, when a spawner is named, adds it to that set, which is
 * made on first use. Set and object know each other, so an object that is destroyed or leaves the
 * scene takes itself out of its set without a call here.
 */
namespace Pelmora.World.Objects;

/// <summary>Makes the objects that come into a map while it is played, and keeps them in named sets.</summary>
public sealed class EnvSpawnManager(EnvironmentMap map)
{
    private readonly Dictionary<string, SpawnSet> _spawners = [];

    /// <summary>Makes an object that belongs to no set. None when the template holds no object, which is logged.</summary>
    public EnvObject? SpawnObject(Template template, Vector3 position, Node? parent)
    {
        var obj = Instantiate(template, position, parent);
        obj?.Initialize(map);
        return obj;
    }

    public EnvObject? SpawnObject(string spawner, Template template, Vector3 position, Node? parent)
    {
        if (Instantiate(template, position, parent) is not { } obj)
            return null;
        obj.Initialize(map);
        AddObject(spawner, obj, template.Name);
        return obj;
    }

    public void AddObject(string spawner, EnvObject obj, string objectName)
    {
        if (!_spawners.TryGetValue(spawner, out var set))
            _spawners[spawner] = set = new(spawner);
        set.AddObject(obj, objectName);
        // Through this link the object leaves the set when it is destroyed, and gives the set's
        // name in its habitat data.
        obj.SetSpawner(set);
        PrintSpawnedObjects();
    }

    public void RemoveObject(string spawner, EnvObject obj, bool destroy, Action? endAction = null)
    {
        if (!_spawners.TryGetValue(spawner, out var set))
        {
            Log.Error($"Cannot remove Object: {obj.Node.Name} it's spawner: {spawner} does not exist");
            return;
        }

        set.RemoveObject(obj, destroy, endAction);
        PrintSpawnedObjects();
    }

    public void RemoveOldestObject(string spawner, bool destroy, Action? endAction = null)
    {
        if (!_spawners.TryGetValue(spawner, out var set))
        {
            Log.Error($"Cannot remove Object: it's spawner: {spawner} does not exist");
            return;
        }

        set.RemoveOldestObject(destroy, endAction);
        PrintSpawnedObjects();
    }

    /// <summary>
    /// An unknown spawner counts as empty, whereas removing from one logs an error.
    /// </summary>
    public int GetCount(string spawner) => _spawners.GetValueOrDefault(spawner)?.Count ?? 0;

    public void PrintSpawnedObjects() => Log.Message(string.Join('\n', _spawners.Values
        .SelectMany(set => set.Objects.Select(obj => $"    {obj.Container.Name}").Prepend($"Spawner {set.Name}:"))
        .Prepend("--- SPAWNED OBJECT LIST ---")));

    private static EnvObject? Instantiate(Template template, Vector3 position, Node? parent)
    {
        var root = template.Spawn(parent);
        // The root goes to the world's origin, because the position is meant for MoveTarget, which
        // may be a node below it.
        root.Position = Vector3.Zero;
        root.IsSwitchedOn = true;
        if (root.FindInChildren<EnvObject>(evenInactive: true) is not { } obj)
        {
            Log.Error($"The object: {template.Name} is not an EnvObject");
            // Otherwise the copy, already switched on, would stay in the scene with nothing to
            // manage it.
            root.Destroy();
            return null;
        }

        obj.MoveTarget.Position = position;
        return obj;
    }
}
