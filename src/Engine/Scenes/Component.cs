using System.Diagnostics.CodeAnalysis;
using Pelmora.Engine.Running;

namespace Pelmora.Engine.Scenes;

/// <summary>One behaviour of a node. What it overrides below is what the game calls; the rest costs nothing.</summary>
public abstract class Component
{
    private Node? _node;
    private bool _enabled = true;

    public Node Node => _node ?? throw new InvalidOperationException($"{GetType().Name} is used before it is on a node.");
    public bool IsDestroyed { get; private set; }

    /// <summary>The component's own switch; it works only while its node is active too.</summary>
    public bool Enabled
    {
        get => _enabled;
        set
        {
            if (_enabled == value)
                return;
            _enabled = value;
            if (_node is { IsActive: true, IsDestroyed: false })
                Life.Switch(this, value);
        }
    }

    /// <summary>True between its enable step and its disable step.</summary>
    public bool IsRunning => Life.IsOn;

    /// <summary>
    /// Holds what is started now: until it is switched off if this is its enable step, else until it is destroyed.
    /// </summary>
    public Ownership Ownership => Life.IsEnabling ? Life.WhileOn ??= new(this) : Life.Whole ??= new(this);

    /// <summary>Starts tweens that are held by its <see cref="Ownership"/>.</summary>
    public TweenOwner Tween => new(this);

    protected static Chance Chance => App.Current.Get<Chance>();
    protected static Clock Clock => App.Current.Clock;

    internal ComponentLife Life { get; } = new();
    internal List<FrameTask>? Tasks { get; set; }
    internal void Attach(Node node) => _node = node;

    /// <summary>Once, inside the call that creates the node.</summary>
    protected internal virtual void OnCreated() { }

    /// <summary>Each time the component begins to work; the first time right after its creation.</summary>
    protected internal virtual void OnEnabled() { }

    /// <summary>Once, before the first update, when whoever created it has set it up.</summary>
    protected internal virtual void OnStart() { }
    protected internal virtual void Update() { }

    /// <summary>After all updates, tasks, physics and animation.</summary>
    protected internal virtual void LateUpdate() { }

    /// <summary>In each physics step, before bodies move.</summary>
    protected internal virtual void PhysicsUpdate() { }
    protected internal virtual void OnDisabled() { }
    protected internal virtual void OnDestroyed() { }

    /// <summary>The game was paused or goes on: minimised, asleep, or in the hands of a grown-up.</summary>
    protected internal virtual void OnPaused(bool isPaused) { }

    /// <summary>The window lost or got back the keyboard.</summary>
    protected internal virtual void OnFocused(bool hasFocus) { }

    /// <summary>Starts a task; it runs to its first wait inside this call.</summary>
    public FrameTask Run(IEnumerator<Step> steps) => App.Current.Get<TaskRunner>().Start(this, steps);

    /// <summary>Ends all tasks that belong to this component.</summary>
    public void StopTasks()
    {
        while (Tasks is { Count: > 0 })
        {
            var task = Tasks[^1];
            task.Stop();
            // A task that stops the others from inside its own step leaves the list when that step returns.
            Tasks.Remove(task);
        }
    }

    /// <summary>Listens for as long as its <see cref="Ownership"/> lasts. Asking again for the same changes nothing.</summary>
    public void Listen<T>(IListenable<T> source, T listener)
    {
        var listening = new Listening<T>(source, listener);
        if (Life.WhileOn?.Holds(listening) == true || Life.Whole?.Holds(listening) == true)
            return;
        source.Add(listener);
        Ownership.Hold(listening);
    }

    public void StopListening<T>(IListenable<T> source, T listener)
    {
        var listening = new Listening<T>(source, listener);
        Life.WhileOn?.Release(listening);
        Life.Whole?.Release(listening);
        listening.End();
    }

    /// <summary>Listens to nothing any more.</summary>
    public void StopListening() => Life.End<IListening>();

    /// <summary>Counts as absent from now on, and all that it has started ends.</summary>
    internal void Doom()
    {
        IsDestroyed = true;
        SceneTree.Current.Changes++;
        StopTasks();
        Life.End<IOwned>();
    }

    public T? Find<T>() where T : class => Node.Find<T>();

    /// <summary>Takes this component alone off its node, at the end of the frame.</summary>
    public void Destroy() => App.Current.Get<ComponentLoop>().Destroy(this);

    public override string ToString() => _node == null ? GetType().Name : $"{_node.Path}/{GetType().Name}";
}

/// <summary>Asks whether something is still there: a destroyed node or component counts as absent at once.</summary>
public static class Presence
{
    public static bool Exists([NotNullWhen(true)] this Node? node) => node is { IsDestroyed: false };
    public static bool Exists([NotNullWhen(true)] this Component? component) => component is { IsDestroyed: false };
}
