using System.Numerics;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Content;

/// <summary>A node with everything below it, described in content and spawned as often as wanted.</summary>
public sealed class Template : IAsset<Template>
{
    private readonly ContentTree _tree;
    private Action<Node>? _change;
    private bool _isComplete;

    private Template(string name, ContentTree tree) => (Name, _tree) = (name, tree);

    public static string Kind => "template";

    public string Name { get; }

    public static Template Read(AssetFile file) => new(file.Name, ContentTree.Read(file));

    /// <summary>
    /// Makes the nodes. All components are created and enabled before this returns; they start before their first update.
    /// The root bears the template's name, whatever the file calls it.
    /// </summary>
    public Node Spawn(Node? parent = null, Vector3? at = null)
    {
        var node = Build(parent, SceneTree.Current.Active);
        if (at is { } place)
            node.LocalPosition = place;
        node.WakeTree();
        return node;
    }

    /// <summary>The same for callers that want one component of the root.</summary>
    public T Spawn<T>(Node? parent = null, Vector3? at = null) where T : class => Spawn(parent, at).Get<T>();

    /// <summary>Whether a component of this class is written anywhere in it.</summary>
    public bool Holds<T>() where T : Component => _tree.Holds(typeof(T));

    /// <summary>Whether its own file gives this value to a component of this name.</summary>
    public bool Writes(string component, string setting, string value) => _tree.Writes(component, setting, value);

    /// <summary>
    /// The asset that its file gives to a component of this class, without any node being made; none when it gives none.
    /// </summary>
    public TAsset? AssetOf<TComponent, TAsset>(string setting) where TComponent : Component
        where TAsset : class, IAsset<TAsset> =>
        _tree.Written(typeof(TComponent), setting) is { } name ? Assets.Current.Find<TAsset>(name) : null;

    internal ContentTree Tree => _tree;

    /// <summary>The same template, whose nodes are changed before they wake.</summary>
    public Template With(Action<Node> change) => new(Name, _tree) { _change = change };

    internal Node Build(Node? parent, Scene scene)
    {
        var written = new WrittenSettings();
        var node = Build(parent, scene, written);
        if (!_isComplete || written.MissesAssets)
            _isComplete = written.RefuseIncomplete();
        return node;
    }

    /// <summary>As a piece of something larger, which may still give it settings that it requires.</summary>
    internal Node Build(Node? parent, Scene scene, WrittenSettings written)
    {
        var node = _tree.Build(Name, parent, scene, written);
        _change?.Invoke(node);
        return node;
    }
}

/// <summary>The nodes of a scene, as its file describes them.</summary>
public sealed class SceneContent : IAsset<SceneContent>
{
    private readonly ContentTree _tree;

    private SceneContent(ContentTree tree) => _tree = tree;

    public static string Kind => "scene";

    public static SceneContent Read(AssetFile file) => new(ContentTree.Read(file));

    /// <summary>Whether a component of this class is written anywhere in it.</summary>
    public bool Holds<T>() where T : Component => _tree.Holds(typeof(T));

    internal ContentTree Tree => _tree;

    internal WrittenSettings Build(Scene scene) => _tree.Build(scene);
}
