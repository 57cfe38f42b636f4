namespace Pelmora.Frame.Dialogs;

/// <summary>Told when a dialog has come or gone, or with false when it cannot be shown.</summary>
public delegate void DialogTransitionDelegate(bool success);

public enum DialogState
{
    New,
    Entering,
    Entered,
    Exiting,
    Exited,
}

/// <summary>
/// The base of every dialog, on the root of its template. A dialog with motion overrides <see cref="OnEnter"/> and
/// <see cref="OnExit"/>, and calls <see cref="Entered"/> and <see cref="Exited"/> when the motion has ended.
/// </summary>
public abstract class DialogController : Component
{
    private readonly List<DialogModule> _modules = [];
    private readonly List<DialogTransitionDelegate> _enterActions = [];
    private readonly List<DialogTransitionDelegate> _exitActions = [];
    private readonly List<IOwned> _whileShown = [];
    private bool _terminateOnExit;

    /// <summary>Higher is on top, on canvases that sort by it.</summary>
    public int SortingOrder { get; set; }

    /// <summary>Each showing is reported, under the name below; without a name nothing is.</summary>
    public bool SendAnalytics { get; set; }
    public string AnalyticsID { get; set; } = "";

    /// <summary>The parts that this dialog can add to itself, by their names.</summary>
    public IReadOnlyList<Template> ModulePrefabs { get; set; } = [];

    /// <summary>The dialog's name, which is also that of its template.</summary>
    public string Name { get; private set; } = "";

    /// <summary>The name of the canvas that it is on.</summary>
    public string Canvas { get; private set; } = "";

    public DialogState State { get; private set; }
    public bool IsEntering => State == DialogState.Entering;
    public bool IsEntered => State == DialogState.Entered;
    public bool IsExiting => State == DialogState.Exiting;
    public bool IsExited => State == DialogState.Exited;
    public bool IsActive => IsEntering || IsEntered;
    public IReadOnlyList<DialogModule> Modules => _modules;

    /// <summary>Where it is on its canvas, seen from its anchors.</summary>
    public Vector2 Position => Node.UseBox().Place;

    /// <summary>Called once, after the dialog was set up and before it enters.</summary>
    protected virtual void OnInitialize() { }

    /// <summary>Called once, before the dialog is destroyed.</summary>
    protected virtual void OnTerminate() { }

    protected virtual void OnEnter() => Entered();
    protected virtual void OnExit() => Exited();

    /// <summary>Ends the thing when the dialog begins to leave, or else with the dialog.</summary>
    public T WhileShown<T>(T thing) where T : IOwned
    {
        _whileShown.Add(thing);
        Ownership.Hold(thing);
        if (IsExiting || IsExited)
            EndWhatLastsWhileShown();
        return thing;
    }

    /// <summary>The way back is away until the dialog begins to leave.</summary>
    /// <inheritdoc cref="LocationManager.HideWayBack"/>
    protected void HideWayBack() => WhileShown(Managers.LocationManager.HideWayBack());

    /// <summary>To be called by a module when it was chosen.</summary>
    public virtual void SelectModule(DialogModule module) { }

    protected virtual void Entered()
    {
        if (SendAnalytics && AnalyticsID.Length > 0)
            Managers.AnalyticsManager.LogEvent("WINDOW_OPEN", new() { ["name"] = AnalyticsID });
        State = DialogState.Entered;
        TellAll(_enterActions);
    }

    protected virtual void Exited()
    {
        State = DialogState.Exited;
        Node.IsSwitchedOn = false;
        if (_terminateOnExit)
            Terminate();
        TellAll(_exitActions);
    }

    /// <summary>Adds a part under one of the dialog's panels; none when there is no such part.</summary>
    public T? AddModule<T>(string moduleName, Node panel, Vector2 position = default) where T : DialogModule
    {
        if (ModulePrefabs.FirstOrDefault(prefab => prefab.Name == moduleName) is not { } template)
        {
            Log.Warning($"Dialog Module: {moduleName} was not found.");
            return null;
        }

        var node = template.Spawn(panel);
        if (node.Find<T>() is not { } module)
        {
            Log.Error($"Dialog Module: {moduleName} does not have a ModuleController.");
            node.Destroy();
            return null;
        }

        _modules.Add(module);
        module.InitializeBase(moduleName, this, position);
        return module;
    }

    public void DestroyModule(DialogModule module)
    {
        if (_modules.Remove(module))
            module.Node.Destroy();
    }

    public void DestroyAllModules()
    {
        _modules.ForEach(module => module.Node.Destroy());
        _modules.Clear();
    }

    public void SetPosition(Vector2 position) => Node.UseBox().Place = position;

    protected static void MoveBy(Node panel, Vector2 way) => panel.UseBox().Place += way;

    /// <summary>Fades every graphic on the panel and below it at once.</summary>
    protected static void AlphaContentsInstant(Node panel, float alpha)
    {
        foreach (var graphic in panel.FindAll<Graphic>(evenInactive: true))
            graphic.SetAlpha(alpha);
    }

    // Motions of a panel. Without a panel the end action runs at once.
    protected KivTween.Set? SlideUp(
        Node? panel, float amount, float time, Action? end = null, float delay = 0, EaseType ease = EaseType.EaseOutQuart) =>
        Slide(panel, new(0, amount), time, end, delay, ease);

    protected KivTween.Set? SlideDown(
        Node? panel, float amount, float time, Action? end = null, float delay = 0, EaseType ease = EaseType.EaseOutQuad) =>
        Slide(panel, new(0, -amount), time, end, delay, ease);

    protected KivTween.Set? SlideLeft(
        Node? panel, float amount, float time, Action? end = null, float delay = 0, EaseType ease = EaseType.EaseOutQuart) =>
        Slide(panel, new(-amount, 0), time, end, delay, ease);

    protected KivTween.Set? SlideRight(
        Node? panel, float amount, float time, Action? end = null, float delay = 0, EaseType ease = EaseType.EaseOutQuart) =>
        Slide(panel, new(amount, 0), time, end, delay, ease);

    /// <summary>Fades the panel's own graphic.</summary>
    protected KivTween.Set? Cover(
        Node? panel, float to, float time, Action? end = null, float delay = 0, EaseType ease = EaseType.EaseOutQuad) =>
        Fade(panel.Exists() && panel.Find<Graphic>() is { } graphic ? [graphic] : null, to, time, end, delay, ease);

    /// <summary>Fades every graphic on the panel and below it.</summary>
    protected KivTween.Set? FadeContents(
        Node? panel, float to, float time, Action? end = null, float delay = 0, EaseType ease = EaseType.EaseOutQuart) =>
        Fade(panel.Exists() ? panel.FindAll<Graphic>(evenInactive: true) : null, to, time, end, delay, ease);

    /// <summary>It was closed while it was still entering, so it leaves as soon as it has entered.</summary>
    internal bool GoesOnceEntered { get; set; }

    /// <summary>It was shown again while it was still leaving, so it enters again as soon as it has left.</summary>
    internal bool ComesOnceExited { get; set; }

    internal void Place(string name, string canvas) => (Name, Canvas) = (name, canvas);
    internal void BaseInitialize() => OnInitialize();
    internal void WhenEntered(DialogTransitionDelegate? action) => Add(_enterActions, action);
    internal void WhenExited(DialogTransitionDelegate? action) => Add(_exitActions, action);

    internal void BaseEnter()
    {
        Node.IsSwitchedOn = true;
        State = DialogState.Entering;
        OnEnter();
    }

    internal void BaseExit(bool terminate)
    {
        State = DialogState.Exiting;
        (GoesOnceEntered, ComesOnceExited) = (false, false);
        _terminateOnExit = terminate;
        EndWhatLastsWhileShown();
        OnExit();
    }

    /// <summary>Lets the dialog be destroyed at the end of the exit that is under way.</summary>
    internal void TerminateOnExit() => _terminateOnExit = true;

    internal void Terminate()
    {
        Managers.DialogManager.RemoveFromMemory(Name);
        OnTerminate();
        _modules.ForEach(module => module.TerminateBase());
        _modules.Clear();
        Node.Destroy();
    }

    private void EndWhatLastsWhileShown()
    {
        while (_whileShown is [.., var thing])
        {
            _whileShown.Remove(thing);
            Ownership.Release(thing);
            thing.End();
        }
    }

    private KivTween.Set? Slide(Node? panel, Vector2 way, float time, Action? end, float delay, EaseType ease)
    {
        if (panel.Exists())
            return Tween.UIMoveBy(panel, way, time, ease, end, delay);
        end?.Invoke();
        return null;
    }

    private KivTween.Set? Fade(IEnumerable<Graphic>? graphics, float to, float time, Action? end, float delay, EaseType ease)
    {
        if (graphics != null)
            return Tween.UIFadeTo(graphics, to, time, ease, end, delay);
        end?.Invoke();
        return null;
    }

    private static void Add(List<DialogTransitionDelegate> actions, DialogTransitionDelegate? action)
    {
        if (action != null)
            actions.Add(action);
    }

    private static void TellAll(List<DialogTransitionDelegate> actions)
    {
        // Each is taken out first: it may show or hide this very dialog again.
        while (actions.Count > 0)
        {
            var action = actions[0];
            actions.RemoveAt(0);
            action(true);
        }
    }
}
