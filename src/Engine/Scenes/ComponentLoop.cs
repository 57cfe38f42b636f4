/*
 * Finds out by reflection which steps a component type overrides, and enters a component only in
 * the rounds that call those. ComponentLife.Switch adds and removes components, and the
 * constructor hooks the rounds to the stages of a frame. A start step waits in _toStart for the
 * next update or late update stage, unless a round reaches its component first. Destroyed nodes
 * and components queue up until the destruction stage ends them.
 */
using System.Reflection;
using Pelmora.Engine.Running;

namespace Pelmora.Engine.Scenes;

/// <summary>Calls the per-frame steps of all running components, and ends what was destroyed.</summary>
public sealed class ComponentLoop
{
    private static readonly Dictionary<Type, Steps> StepsOfTypes = [];

    private readonly Round _updates = new(static c => c.Update());
    private readonly Round _lateUpdates = new(static c => c.LateUpdate());
    private readonly Round _physicsUpdates = new(static c => c.PhysicsUpdate());
    private readonly List<Component> _toStart = [];
    private readonly List<Node> _doomedNodes = [];
    private readonly List<Component> _doomedComponents = [];

    public ComponentLoop()
    {
        var app = App.Current;
        app.During(Stage.Update, () =>
        {
            Start();
            _updates.Run();
        });
        app.During(Stage.Physics, _physicsUpdates.Run);
        app.During(Stage.LateUpdate, () =>
        {
            // What was created in this frame is set up before anybody looks at it.
            Start();
            _lateUpdates.Run();
        });
        app.During(Stage.Destruction, Destroy);
    }

    [Flags]
    private enum Steps
    {
        None = 0,
        Update = 1,
        LateUpdate = 2,
        PhysicsUpdate = 4,
        Start = 8,
    }

    internal void Add(Component component)
    {
        var steps = StepsOf(component.GetType());
        if (steps.HasFlag(Steps.Update))
            _updates.Add(component);
        if (steps.HasFlag(Steps.LateUpdate))
            _lateUpdates.Add(component);
        if (steps.HasFlag(Steps.PhysicsUpdate))
            _physicsUpdates.Add(component);
        // A component switched off and on again before its start is listed twice; Life.Start
        // ignores the second entry.
        if (!component.Life.IsStarted && steps.HasFlag(Steps.Start))
            _toStart.Add(component);
    }

    /// <summary>
    /// Leaves _toStart alone, since Start skips what is not running.
    /// </summary>
    internal void Remove(Component component)
    {
        var steps = StepsOf(component.GetType());
        if (steps.HasFlag(Steps.Update))
            _updates.Remove(component);
        if (steps.HasFlag(Steps.LateUpdate))
            _lateUpdates.Remove(component);
        if (steps.HasFlag(Steps.PhysicsUpdate))
            _physicsUpdates.Remove(component);
    }

    internal void Destroy(Node node) => _doomedNodes.Add(node);

    /// <summary>
    /// Doom ends its tasks and what it holds at once, while Node.End waits for the destruction
    /// stage. A second call does nothing, so the component is queued once.
    /// </summary>
    internal void Destroy(Component component)
    {
        if (component.IsDestroyed)
            return;
        component.Doom();
        _doomedComponents.Add(component);
    }

    private static Steps StepsOf(Type type)
    {
        if (StepsOfTypes.TryGetValue(type, out var steps))
            return steps;

        // A type that overrides Update and OnStart gets 1 | 8 = 9.
        steps = (Overrides(type, nameof(Component.Update)) ? Steps.Update : 0)
            | (Overrides(type, nameof(Component.LateUpdate)) ? Steps.LateUpdate : 0)
            | (Overrides(type, nameof(Component.PhysicsUpdate)) ? Steps.PhysicsUpdate : 0)
            | (Overrides(type, nameof(Component.OnStart)) ? Steps.Start : 0);
        StepsOfTypes[type] = steps;
        return steps;
    }

    /// <summary>
    /// GetMethod yields the most derived declaration, so an override inherited from a class in
    /// between counts too. The empty parameter list picks the overload without parameters.
    /// </summary>
    private static bool Overrides(Type type, string step) =>
        type.GetMethod(step, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, [])!.DeclaringType
            != typeof(Component);

    /// <summary>Starts what was switched on since the last time; a start step may create more.</summary>
    private void Start()
    {
        // Reads Count afresh on each turn, because a start step may append to the list; a foreach
        // would throw then.
        for (var i = 0; i < _toStart.Count; i++)
        {
            var component = _toStart[i];
            // What was switched off meanwhile is dropped from the list; Add enters it again at the
            // next switching on, as IsStarted is still false.
            if (component.IsRunning && !component.IsDestroyed)
                component.Life.Start(component);
        }

        _toStart.Clear();
    }

    private void Destroy()
    {
        // Goes by index, so that what an End call adds to the queue is still handled in this pass.
        for (var i = 0; i < _doomedNodes.Count; i++)
            _doomedNodes[i].End();
        _doomedNodes.Clear();

        for (var i = 0; i < _doomedComponents.Count; i++)
            _doomedComponents[i].Node.End(_doomedComponents[i]);
        _doomedComponents.Clear();
    }

    /// <summary>One kind of per-frame step. Components may come and go while it runs.</summary>
    private sealed class Round(Action<Component> step)
    {
        private readonly List<Component?> _components = [];
        private int _gone;

        public void Add(Component component) => _components.Add(component);

        public void Remove(Component component)
        {
            var place = _components.IndexOf(component);
            if (place < 0)
                return;
            // Only blanks the place, as taking it out would shift later components under a running
            // loop. With A, B, C at 0 to 2, removing A during its own step leaves B at 1, where
            // the loop looks next.
            _components[place] = null;
            _gone++;
        }

        public void Run()
        {
            if (_gone > 0)
            {
                _components.RemoveAll(static component => component == null);
                _gone = 0;
            }

            // Fixed before the loop, so a component added during the round gets its first call in
            // the next one.
            var count = _components.Count;
            for (var i = 0; i < count; i++)
            {
                if (_components[i] is not { IsDestroyed: false, Node.IsDestroyed: false } component)
                    continue;
                try
                {
                    // A component switched on in the update stage can reach the physics round
                    // before the late update stage works off _toStart, so its start step is made
                    // sure of here.
                    component.Life.Start(component);
                    step(component);
                }
                catch (Exception exception)
                {
                    App.Current.Fail(component, exception);
                }
            }
        }
    }
}
