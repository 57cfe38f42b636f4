namespace Pelmora.Engine.Scenes;

/// <summary>A tree of nodes that is loaded and unloaded as one, beside others.</summary>
public sealed class Scene
{
    private readonly List<Node> _roots = [];

    internal Scene(string name) => Name = name;

    public string Name { get; }
    public IReadOnlyList<Node> Roots => _roots;

    /// <summary>From the moment when its nodes have woken until it is unloaded.</summary>
    public bool IsLoaded { get; internal set; }

    /// <summary>It is being put together; ends when it is loaded, or unloaded before that.</summary>
    public bool IsLoading { get; internal set; }

    internal void Add(Node root) => _roots.Add(root);
    internal void Insert(int place, Node root) => _roots.Insert(Math.Clamp(place, 0, _roots.Count), root);
    internal void Remove(Node root) => _roots.Remove(root);

    public override string ToString() => Name;
}
