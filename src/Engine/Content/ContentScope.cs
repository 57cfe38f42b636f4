using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Content;

/// <summary>The nodes of one content file as it was put together, among which its references look.</summary>
internal sealed class ContentScope
{
    private readonly Dictionary<string, Node> _nodes = [];

    public List<IMakesNodes> Makers { get; } = [];
    public List<Action> Later { get; } = [];
    public WrittenSettings Written { get; init; } = new();

    /// <summary>The component whose settings are being read.</summary>
    public object? Owner { get; set; }

    /// <summary>The first node of a name wins.</summary>
    public void Add(Node node) => _nodes.TryAdd(node.Name, node);

    /// <summary>By name, or by a path such as "Lid/Key" that also leads into nested templates.</summary>
    public Node? FindNode(string path)
    {
        var slash = path.IndexOf('/');
        var first = slash < 0 ? path : path[..slash];
        if (!_nodes.TryGetValue(first, out var node))
            return null;
        return slash < 0 ? node : node.FindNode(path[(slash + 1)..]);
    }
}

/// <summary>A component that brings nodes along, such as the bones of a model, which content can refer to.</summary>
internal interface IMakesNodes
{
    /// <summary>When all nodes of the content file are there, and none is awake.</summary>
    void MakeNodes();
}
