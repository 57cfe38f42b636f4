namespace Pelmora.Frame.Nodes;

/// <summary>Reuses what comes and goes often. Its owner calls <see cref="DestroyAll"/> when it ends.</summary>
public sealed class SpawnPool
{
    private readonly Dictionary<string, List<Node>> _spawns = [];

    /// <summary>All that were made, by the name of their template.</summary>
    public IReadOnlyDictionary<string, List<Node>> Spawns => _spawns;

    /// <summary>An active node made from the template: one that was free, or a new one.</summary>
    public Node? Spawn(Template? template)
    {
        if (template == null)
        {
            Log.Error($"{nameof(SpawnPool)} : Prefab undefined!");
            return null;
        }

        if (!_spawns.TryGetValue(template.Name, out var spawns))
            _spawns[template.Name] = spawns = [];
        var spawn = spawns.Find(static spawn => spawn.Exists() && !spawn.IsSwitchedOn);
        if (spawn == null)
        {
            spawns.RemoveAll(static spawn => !spawn.Exists());
            spawns.Add(spawn = template.Spawn());
        }

        spawn.IsSwitchedOn = true;
        return spawn;
    }

    public void Despawn(Node? instance)
    {
        if (instance.Exists())
            instance.IsSwitchedOn = false;
    }

    public void DespawnAll()
    {
        foreach (var spawns in _spawns.Values)
            spawns.ForEach(Despawn);
    }

    public void DestroyAll()
    {
        foreach (var spawn in _spawns.Values.SelectMany(spawns => spawns))
            spawn.Destroy();
        _spawns.Clear();
    }

    public Node[] GetAllActive(Template template) =>
        [.. _spawns.GetValueOrDefault(template.Name, []).Where(spawn => spawn.Exists() && spawn.IsSwitchedOn)];
}
