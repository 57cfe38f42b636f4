namespace Pelmora.World.Maps;

// The things of a map: which there are, how new ones come, and how those of a saved habitat come back.
public partial class EnvironmentMap
{
    private readonly List<EnvObject> _objects = [];
    private readonly Dictionary<string, Touchable> _touchables = [];
    private readonly Dictionary<string, Template> _prefabs = [];

    /// <summary>The templates that can be asked for by the id of their <see cref="EnvObjectContainer"/>.</summary>
    public IReadOnlyList<Template> PrefabsContainer { get; set; } = [];

    /// <summary>The parent of what is spawned. It stands at the origin, since places are saved within it.</summary>
    public Node? InstantiatedObjects { get; set; }
    public Node? TouchablesContainer { get; set; }

    /// <summary>In the order in which they came.</summary>
    public IReadOnlyList<EnvObject> EnvObjects => _objects;

    /// <summary>By their tags, once <see cref="SetTouchables"/> has gathered them.</summary>
    public IReadOnlyDictionary<string, Touchable> Touchables => _touchables;

    private EnvSpawnManager Spawner => field ??= new(this);

    public void RegisterEnvObject(EnvObject obj) => _objects.Add(obj);
    public void RemoveEnvObject(EnvObject obj) => _objects.Remove(obj);

    /// <summary>Adds those that are nearer than the range to the list.</summary>
    public void GetParentObjectsInRange(Vector3 position, float range, List<EnvObject> envObjs)
    {
        foreach (var obj in _objects)
        {
            if (obj.Exists() && Vector3.Distance(obj.MoveTarget.Position, position) < range)
                envObjs.Add(obj);
        }
    }

    /// <summary>Gathers the touchables that have a tag, and gives them what was saved for them.</summary>
    public void SetTouchables(HabitatSaveData? data)
    {
        _touchables.Clear();
        foreach (var touchable in TouchablesContainer?.FindAll<Touchable>() ?? [])
        {
            if (touchable.Tag.Length > 0 && !_touchables.TryAdd(touchable.Tag, touchable))
                ReportDuplicate(touchable.Tag);
        }

        foreach (var saved in data?.Touchables ?? [])
            _touchables.GetValueOrDefault(saved.Tag)?.ApplySaveSettings(saved.Setting);
    }

    /// <summary>Brings back the objects of a saved habitat, but for those that its toys had made.</summary>
    public virtual void PlaceObjects(HabitatSaveData? data)
    {
        var placed = new List<(EnvObject Obj, HabitatObjectData Saved)>();
        foreach (var saved in data?.Objects ?? [])
        {
            if (saved.FromSpawner || !_prefabs.TryGetValue(saved.Prefab, out var template))
                continue;
            var position = VerifyDestination(null, saved.Position, drop: true);
            var obj = saved.Spawner.Length == 0
                ? Spawner.SpawnObject(template, position, InstantiatedObjects ?? Node)
                : SpawnObject(saved.Spawner, template, position);
            if (obj == null)
                continue;
            // Others may still come, and towers are raised afterwards, so all that counts here is whether it is seen.
            BringIntoView(obj);
            obj.ApplySpawnSettings(saved.StateData);
            placed.Add((obj, saved));
        }

        RaiseTowers(placed);
        foreach (var (obj, _) in placed)
            obj.ShadowManager?.UpdateShadow(loose: false);
    }

    /// <summary>None when the map has no template of that id.</summary>
    public EnvObject? SpawnObject(string spawner, string templateId, Vector3 position, Node? parent = null) =>
        _prefabs.TryGetValue(templateId, out var template) ? SpawnObject(spawner, template, position, parent) : null;

    /// <summary>Makes an object in a named set. The map knows no limit; whoever spawns keeps count.</summary>
    public EnvObject? SpawnObject(string spawner, Template template, Vector3 position, Node? parent = null) =>
        Spawner.SpawnObject(spawner, template, position, parent ?? InstantiatedObjects ?? Node);

    /// <summary>For an object that its toy has made by itself.</summary>
    public void AddSpawnedObject(string spawner, EnvObject obj) => Spawner.AddObject(spawner, obj, obj.Container.Name);

    public void RemoveSpawnObject(string spawner, EnvObject obj, bool destroy, Action? endAction = null) =>
        Spawner.RemoveObject(spawner, obj, destroy, endAction);

    public void RemoveOldestSpawnObject(string spawner, bool destroy, Action? endAction = null) => Spawner.RemoveOldestObject(spawner, destroy, endAction);
    public int GetSpawnCount(string spawner) => Spawner.GetCount(spawner);

    private static void ReportDuplicate(string id) => Log.Error($"There are duplicate prefabs: {id} - in the scene.");

    /// <summary>All have been set on the ground; those that were saved on top of one of their kind go back up, the lowest first.</summary>
    private static void RaiseTowers(List<(EnvObject Obj, HabitatObjectData Saved)> placed)
    {
        var lower = new List<(HabitatStackable Piece, Vector3 SavedTop)>();
        foreach (var (obj, saved) in placed.OrderBy(one => one.Saved.Position.Y))
        {
            if (obj.StackComponent is not { } piece)
                continue;
            var below = lower.FindIndex(one => one.Piece.StackTag == piece.StackTag && Vector3.Distance(one.SavedTop, saved.Position) < one.Piece.Height / 2);
            if (below >= 0)
            {
                obj.SetObjectPosition(lower[below].Piece.Obj.MoveTarget.Position + Vector3.UnitY * lower[below].Piece.Height);
                lower.RemoveAt(below);
            }

            lower.Add((piece, saved.Position + Vector3.UnitY * piece.Height));
        }
    }

    private IEnumerator<Step> LoadEnvObjects()
    {
        _prefabs.Clear();
        // Below a node that is switched off nothing wakes, so a template can be asked for its id.
        var shelf = new Node("Prefabs", Node) { IsSwitchedOn = false };
        foreach (var template in PrefabsContainer)
        {
            if (template.Spawn(shelf).FindInChildren<EnvObjectContainer>(evenInactive: true) is { } container && !_prefabs.TryAdd(container.ID, template))
                ReportDuplicate(container.ID);
        }

        shelf.Destroy();
        yield return Step.NextFrame;
    }
}
