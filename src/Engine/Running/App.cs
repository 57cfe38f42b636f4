using System.Runtime.ExceptionServices;

namespace Pelmora.Engine.Running;

/// <summary>
/// One running game. Everything that would otherwise be static hangs on it as a service, so that the next game,
/// or the next test, starts clean.
/// </summary>
public sealed class App : IDisposable
{
    private static readonly int StageCount = Enum.GetValues<Stage>().Length;
    private static App? _current;

    private readonly Dictionary<Type, Lazy<object>> _services = [];
    private readonly List<object> _servicesByAge = [];
    private readonly List<Action>[] _stages = [.. Enumerable.Range(0, StageCount).Select(_ => new List<Action>())];

    public App(AppSettings settings)
    {
        if (_current != null)
            throw new InvalidOperationException("A game is already running; dispose it first.");

        Settings = settings;
        Directory.CreateDirectory(settings.DataFolder);
        _current = this;
        // These drive the frame, so they take their places in the stages before anybody else.
        Get<MainLoop>();
        Get<Scenes.ComponentLoop>();
        Get<TaskRunner>();
    }

    public static App Current => _current ?? throw new InvalidOperationException("No game is running.");
    public static bool IsRunning => _current != null;

    public AppSettings Settings { get; }
    public Clock Clock { get; } = new();

    /// <summary>The services that were asked for so far.</summary>
    public IReadOnlyList<object> Services
    {
        get
        {
            lock (_services)
                return [.. _servicesByAge];
        }
    }

    /// <summary>The one instance of a service in this game, made on first use.</summary>
    public T Get<T>() where T : class, new()
    {
        if (ReferenceEquals(Slot<T>.Owner, this))
            return Slot<T>.Value!;

        Lazy<object>? service;
        lock (_services)
        {
            if (!_services.TryGetValue(typeof(T), out service))
                _services[typeof(T)] = service = new(Make<T>);
        }

        // Beside the lock: a service that takes its time keeps only those waiting who need it.
        Slot<T>.Value = (T)service.Value;
        Slot<T>.Owner = this;
        return Slot<T>.Value;
    }

    /// <summary>Runs an action in a stage of every step, after those that asked before.</summary>
    public void During(Stage stage, Action action) => _stages[(int)stage].Add(action);

    /// <summary>Plays one whole step of 1/60 s. The window is drawn apart from it.</summary>
    public void Step()
    {
        Clock.Advance();
        foreach (var stage in _stages)
        {
            for (var i = 0; i < stage.Count; i++)
                stage[i]();
        }
    }

    /// <summary>Answers what a component threw: it is logged with its place, and only that component stops.</summary>
    internal void Fail(Scenes.Component component, Exception exception)
    {
        if (Settings.ThrowFailures)
            ExceptionDispatchInfo.Throw(exception);

        Log.Error($"{component.Node.Path}/{component.GetType().Name} failed and is switched off: {exception}");
        component.Enabled = false;
    }

    public void Dispose()
    {
        if (!ReferenceEquals(_current, this))
            return;

        for (var i = _servicesByAge.Count - 1; i >= 0; i--)
            (_servicesByAge[i] as IDisposable)?.Dispose();
        _current = null;
    }

    private object Make<T>() where T : class, new()
    {
        try
        {
            var service = new T();
            lock (_services)
                _servicesByAge.Add(service);
            return service;
        }
        catch
        {
            // The next one to ask for the service has it made anew, which may succeed.
            lock (_services)
                _services.Remove(typeof(T));
            throw;
        }
    }

    private static class Slot<T> where T : class
    {
        public static App? Owner;
        public static T? Value;
    }
}
