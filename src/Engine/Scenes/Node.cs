using Pelmora.Engine.Running;

namespace Pelmora.Engine.Scenes;

/// <summary>A thing in a scene: a name, a place, children, and the components that make it do something.</summary>
public sealed partial class Node
{
    private readonly List<Node> _children = [];
    private readonly List<Component> _components = [];
    private bool _isSwitchedOn = true;
    private int _layer;

    public Node(string name = "Node", Node? parent = null)
        : this(name, parent, SceneTree.Current.Active)
    {
    }

    internal Node(string name, Node? parent, Scene scene, bool isSwitchedOn = true)
    {
        Name = name;
        _isSwitchedOn = isSwitchedOn;
        Parent = parent;
        Scene = parent?.Scene ?? scene;
        if (parent != null)
            parent._children.Add(this);
        else
            Scene.Add(this);
        IsActive = isSwitchedOn && (parent == null || parent.IsActive);
        // Inside an interface everything has a rectangle.
        if (parent?.Box != null)
            UseBox();
    }

    public string Name { get; set; }
    public string Tag { get; set; } = "";

    /// <summary>One of 32 layers, which cameras and rays can leave out.</summary>
    public int Layer
    {
        get => _layer;
        set => _layer = value is >= 0 and < 32 ? value : throw new ArgumentOutOfRangeException(nameof(value), value, "0 to 31");
    }

    public Scene Scene { get; private set; }
    public Node? Parent { get; private set; }
    public IReadOnlyList<Node> Children => _children;
    public IReadOnlyList<Component> Components => _components;

    /// <summary>The node's own switch.</summary>
    public bool IsSwitchedOn
    {
        get => _isSwitchedOn;
        set
        {
            if (_isSwitchedOn == value)
                return;
            _isSwitchedOn = value;
            if (!IsDestroyed)
                RefreshActive();
        }
    }

    /// <summary>Switched on, and all its parents too.</summary>
    public bool IsActive { get; private set; }

    /// <summary>True from the moment it is destroyed; it is taken out at the end of the frame.</summary>
    public bool IsDestroyed { get; private set; }

    /// <summary>Its place among its siblings; in an interface the last one is drawn on top.</summary>
    public int SiblingIndex
    {
        get => Parent?._children.IndexOf(this) ?? IndexAmongRoots();
        set
        {
            SceneTree.Current.Changes++;
            if (Parent is { } parent)
            {
                parent._children.Remove(this);
                parent._children.Insert(Math.Clamp(value, 0, parent._children.Count), this);
                parent.ChildrenChanged?.Invoke();
            }
            else
            {
                Scene.Remove(this);
                Scene.Insert(value, this);
            }
        }
    }

    /// <summary>Children came, went or changed places.</summary>
    public event Action? ChildrenChanged;

    /// <summary>Names from the root down, for messages.</summary>
    public string Path => Parent == null ? Name : $"{Parent.Path}/{Name}";

    /// <summary>Adds a component. On an active node it is created and enabled before this returns.</summary>
    public T Add<T>() where T : Component, new() => Add(new T());

    /// <summary>The same for one that has required settings.</summary>
    public T Add<T>(T component) where T : Component
    {
        Attach(component);
        Wake(component);
        return component;
    }

    /// <summary>Adds a component that wakes later, with the whole tree it belongs to.</summary>
    internal void Attach(Component component)
    {
        component.Attach(this);
        _components.Add(component);
    }

    /// <summary>Creates and enables all components of a tree that has just been put together.</summary>
    internal void WakeTree()
    {
        if (!IsActive)
            return;

        // All are created before the first is enabled, so that they may look for each other.
        foreach (var node in SelfAndDescendants().Where(node => node.IsActive).ToArray())
        {
            for (var i = 0; i < node._components.Count; i++)
                node._components[i].Life.Create(node._components[i]);
        }

        foreach (var node in SelfAndDescendants().ToArray())
            node.EnableComponents();
    }

    public T? Find<T>() where T : class
    {
        for (var i = 0; i < _components.Count; i++)
        {
            if (_components[i] is T { } found && !_components[i].IsDestroyed)
                return found;
        }

        return null;
    }

    /// <summary>The component, which must be there.</summary>
    public T Get<T>() where T : class =>
        Find<T>() ?? throw new InvalidOperationException($"{Path} has no {typeof(T).Name}.");

    public T FindOrAdd<T>() where T : Component, new() => Find<T>() ?? Add<T>();

    /// <summary>The nearest one on this node or above it.</summary>
    public T? FindInParents<T>() where T : class
    {
        for (var node = this; node != null; node = node.Parent)
        {
            if (node.Find<T>() is { } found)
                return found;
        }

        return null;
    }

    /// <summary>The first one on this node or below it, in tree order.</summary>
    public T? FindInChildren<T>(bool evenInactive = false) where T : class
    {
        if (IsDestroyed || !evenInactive && !IsActive)
            return null;
        if (Find<T>() is { } own)
            return own;
        for (var i = 0; i < _children.Count; i++)
        {
            if (_children[i].FindInChildren<T>(evenInactive) is { } found)
                return found;
        }

        return null;
    }

    /// <summary>All on this node and below it, in tree order.</summary>
    public List<T> FindAll<T>(bool evenInactive = false) where T : class
    {
        var found = new List<T>();
        Collect(found, evenInactive);
        return found;
    }

    /// <summary>A descendant by its name, or by a path such as "Lid/Key"; switched off or not.</summary>
    public Node? FindNode(string path)
    {
        var node = this;
        foreach (var name in path.Split('/'))
        {
            if (node.SelfAndDescendants().Skip(1).FirstOrDefault(below => below.Name == name) is not { } found)
                return null;
            node = found;
        }

        return node;
    }

    public IEnumerable<Node> SelfAndDescendants()
    {
        if (IsDestroyed)
            yield break;
        yield return this;
        for (var i = 0; i < _children.Count; i++)
        {
            foreach (var node in _children[i].SelfAndDescendants())
                yield return node;
        }
    }

    public bool IsBelow(Node other)
    {
        for (var node = this; node != null; node = node.Parent)
        {
            if (node == other)
                return true;
        }

        return false;
    }

    /// <summary>Moves the node in the tree. It stays where it is in the world, or keeps its place within the parent.</summary>
    public void SetParent(Node? parent, bool keepWorldPlace = true)
    {
        if (parent == Parent)
            return;
        if (parent != null && parent.IsBelow(this))
            throw new InvalidOperationException($"{Path} cannot go below itself.");

        var world = keepWorldPlace ? WorldMatrix : default;
        var rotation = keepWorldPlace ? Rotation : default;
        var scale = keepWorldPlace ? WorldScale : default;
        SceneTree.Current.Changes++;
        Detach();
        Parent = parent;
        if (parent != null)
        {
            MoveToScene(parent.Scene);
            parent._children.Add(this);
            if (parent.Box != null)
                UseBox();
            parent.ChildrenChanged?.Invoke();
        }
        else
        {
            Scene.Add(this);
        }

        ChangePlace();
        if (keepWorldPlace)
        {
            Position = world.Translation;
            Rotation = rotation;
            WorldScale = scale;
        }

        RefreshActive();
    }

    /// <summary>Makes a root node part of another scene, so that it outlives its own.</summary>
    public void MoveTo(Scene scene)
    {
        if (Parent != null)
            throw new InvalidOperationException($"{Path} is not a root.");
        SceneTree.Current.Changes++;
        Scene.Remove(this);
        MoveToScene(scene);
        scene.Add(this);
    }

    public void SetLayerOfAll(int layer)
    {
        foreach (var node in SelfAndDescendants())
            node.Layer = layer;
    }

    /// <summary>The node and all below it count as absent from now on, and are taken out at the end of the frame.</summary>
    public void Destroy()
    {
        if (IsDestroyed)
            return;
        Doom();
        App.Current.Get<ComponentLoop>().Destroy(this);
    }

    public override string ToString() => Path;

    /// <summary>
    /// Sets the switch of a node that is still being put together; nothing wakes before it has all its settings.
    /// </summary>
    internal void SwitchAsleep(bool isOn)
    {
        _isSwitchedOn = isOn;
        foreach (var node in SelfAndDescendants())
            node.IsActive = node._isSwitchedOn && (node.Parent == null || node.Parent.IsActive);
    }

    /// <summary>Runs the last steps of all components below and takes the node out of the tree.</summary>
    internal void End()
    {
        Doom();
        EndComponents();
        Detach();
    }

    internal void End(Component component)
    {
        component.Doom();
        component.Life.Switch(component, false);
        component.StopTasks();
        if (component.Life.IsCreated)
            ComponentLife.Guard(component, static c => c.OnDestroyed());
        _components.Remove(component);
    }

    private void EndComponents()
    {
        // What was put below it after it was destroyed has not been told yet.
        IsDestroyed = true;
        for (var i = _children.Count - 1; i >= 0; i--)
            _children[i].EndComponents();
        for (var i = _components.Count - 1; i >= 0; i--)
            End(_components[Math.Min(i, _components.Count - 1)]);
    }

    private void Doom()
    {
        if (IsDestroyed)
            return;
        IsDestroyed = true;
        for (var i = 0; i < _components.Count; i++)
            _components[i].Doom();
        for (var i = 0; i < _children.Count; i++)
            _children[i].Doom();
    }

    private void Detach()
    {
        if (Parent == null)
        {
            Scene.Remove(this);
            return;
        }

        Parent._children.Remove(this);
        Parent.ChildrenChanged?.Invoke();
    }

    private void MoveToScene(Scene scene)
    {
        if (Scene == scene)
            return;
        Scene = scene;
        for (var i = 0; i < _children.Count; i++)
            _children[i].MoveToScene(scene);
    }

    private void Wake(Component component)
    {
        if (!IsActive)
            return;
        component.Life.Create(component);
        if (component.Enabled)
            component.Life.Switch(component, true);
    }

    private void EnableComponents()
    {
        for (var i = 0; i < _components.Count && IsActive; i++)
            _components[i].Life.Create(_components[i]);
        for (var i = 0; i < _components.Count && IsActive; i++)
            Wake(_components[i]);
    }

    private void RefreshActive()
    {
        var isActive = _isSwitchedOn && (Parent == null || Parent.IsActive);
        if (isActive == IsActive)
            return;

        IsActive = isActive;
        if (isActive)
        {
            EnableComponents();
        }
        else
        {
            for (var i = 0; i < _components.Count; i++)
            {
                _components[i].Life.Switch(_components[i], false);
                _components[i].StopTasks();
            }
        }

        // A step above may have switched this node back or changed the list.
        for (var i = 0; i < _children.Count; i++)
            _children[i].RefreshActive();
    }

    private void Collect<T>(List<T> found, bool evenInactive) where T : class
    {
        if (IsDestroyed || !evenInactive && !IsActive)
            return;
        for (var i = 0; i < _components.Count; i++)
        {
            if (_components[i] is T wanted && !_components[i].IsDestroyed)
                found.Add(wanted);
        }

        for (var i = 0; i < _children.Count; i++)
            _children[i].Collect(found, evenInactive);
    }

    private int IndexAmongRoots()
    {
        for (var i = 0; i < Scene.Roots.Count; i++)
        {
            if (Scene.Roots[i] == this)
                return i;
        }

        return -1;
    }
}
