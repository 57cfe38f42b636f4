using Pelmora.Engine.Content;
using Pelmora.Engine.Running;

namespace Pelmora.Engine.Scenes;

/// <summary>All loaded scenes. The first one, "Main", stays for the whole run.</summary>
public sealed class SceneTree : IDisposable
{
    private readonly List<Scene> _scenes = [];
    private readonly SceneLoader _loader = new();

    public SceneTree()
    {
        Permanent = Create("Main");
        Active = Permanent;
    }

    public Listeners<Action<Scene>> Loaded { get; } = new();
    public Listeners<Action<Scene>> Unloaded { get; } = new();

    public static SceneTree Current => App.Current.Get<SceneTree>();

    public IReadOnlyList<Scene> Scenes => _scenes;
    public Scene Permanent { get; }

    /// <summary>Takes the nodes that are created without a parent.</summary>
    public Scene Active { get; private set; }

    /// <summary>All nodes are going for good, so nothing has to be put right for those that stay.</summary>
    public bool IsEnding { get; private set; }

    /// <summary>While a curtain hides everything, scenes are better loaded soon than fluently.</summary>
    public bool LoadsInAHurry
    {
        get => _loader.IsInAHurry;
        set => _loader.IsInAHurry = value;
    }

    /// <summary>An empty scene.</summary>
    public Scene Create(string name)
    {
        var scene = new Scene(name) { IsLoaded = true };
        _scenes.Add(scene);
        return scene;
    }

    /// <summary>The scene of that name, if it is loaded or loading.</summary>
    public Scene? Find(string name) => _scenes.Find(scene => scene.Name == name) ?? _loader.Find(name);

    public void Activate(Scene scene) => Active = scene;

    /// <summary>Counts up whenever a component begins or ends its work, or a node changes its place among the others.</summary>
    internal int Changes { get; set; }

    /// <summary>
    /// Loads a scene of the content beside the others, or fills the permanent one. Its nodes exist when this returns; none when
    /// there is no such scene, which is logged.
    /// </summary>
    public Scene? Load(string name)
    {
        if (ContentOf(name) is not { } content)
            return null;

        var scene = name == Permanent.Name ? Permanent : Create(name);
        var first = scene.Roots.Count;
        Within(scene, () => content.Build(scene));
        Wake(scene, first);
        return scene;
    }

    /// <summary>
    /// The same over as many frames as it takes to keep the game fluent. While the scene <see cref="Scene.IsLoading"/>, none of
    /// its nodes is awake, drawn or found; then all wake in one step, as they do in <see cref="Load"/>. A small one is there at
    /// once.
    /// </summary>
    public Scene? BeginLoading(string name)
    {
        if (ContentOf(name) is not { } content)
            return null;

        var scene = new Scene(name) { IsLoading = true };
        _loader.Add(scene, content);
        return scene;
    }

    /// <summary>Also gives up one that is still loading.</summary>
    public void Unload(Scene scene)
    {
        if (scene == Permanent || !scene.IsLoaded && !scene.IsLoading)
            return;

        _loader.Remove(scene);
        (scene.IsLoaded, scene.IsLoading) = (false, false);
        for (var i = scene.Roots.Count - 1; i >= 0; i--)
            scene.Roots[i].Destroy();
        _scenes.Remove(scene);
        if (Active == scene)
            Active = Permanent;
        Unloaded.Tell(scene);
    }

    /// <summary>The first node with this name, switched off or not.</summary>
    public Node? FindNode(string name) => All().FirstOrDefault(node => node.Name == name);

    public T? Find<T>() where T : class =>
        All().Where(node => node.IsActive).Select(node => node.Find<T>()).FirstOrDefault(found => found != null);

    public IEnumerable<T> FindAll<T>(bool evenInactive = false) where T : class =>
        All().Where(node => evenInactive || node.IsActive).SelectMany(node => node.Components.OfType<T>());

    public IEnumerable<Node> All() =>
        _scenes.ToArray().SelectMany(scene => scene.Roots.ToArray()).SelectMany(root => root.SelfAndDescendants());

    /// <summary>Tells every running component, as when the window is minimised or comes back.</summary>
    public void Pause(bool isPaused) => Tell(component => component.OnPaused(isPaused));
    public void Focus(bool hasFocus) => Tell(component => component.OnFocused(hasFocus));

    public void Dispose()
    {
        IsEnding = true;
        App.Current.Get<TaskRunner>().StopAll();
        foreach (var scene in _scenes)
        {
            for (var i = scene.Roots.Count - 1; i >= 0; i--)
                scene.Roots[i].End();
        }
    }

    /// <summary>Brings a scene that has been put together among the others.</summary>
    internal void Open(Scene scene)
    {
        (scene.IsLoading, scene.IsLoaded) = (false, true);
        _scenes.Add(scene);
        Wake(scene, 0);
    }

    /// <summary>What is made meanwhile without a parent belongs to the scene.</summary>
    internal void Within(Scene scene, Action work)
    {
        var active = Active;
        Active = scene;
        try
        {
            work();
        }
        finally
        {
            Active = active;
        }
    }

    private static SceneContent? ContentOf(string name)
    {
        var content = Assets.Current.Find<SceneContent>(name);
        if (content == null)
            Log.Error($"There is no scene '{name}'.");
        return content;
    }

    private void Wake(Scene scene, int firstRoot)
    {
        foreach (var root in scene.Roots.Skip(firstRoot).ToArray())
            Within(scene, root.WakeTree);
        Loaded.Tell(scene);
    }

    private void Tell(Action<Component> news)
    {
        foreach (var component in FindAll<Component>().ToArray())
        {
            if (component.IsRunning)
                ComponentLife.Guard(component, news);
        }
    }
}
