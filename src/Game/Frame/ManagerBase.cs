namespace Pelmora.Frame;

public enum InitState
{
    Uninitialized,
    Initializing,
    Initialized,
    SettingUp,
    Complete,
    Failed,
}

/// <summary>
/// A service that lives in the core scene for the whole run and is found through <see cref="Managers"/>. Where there are several
/// of a class, the first one counts.
/// </summary>
public abstract class ManagerBase : Component
{
    protected ManagerBase() => App.Current.Get<ManagerTable>().Add(this);

    // The layers of the director in which it comes up, and is set up.
    [NamesManagerLayer] public string InitLayer { get; set; } = "";
    [NamesManagerLayer] public string SetupLayer { get; set; } = "";

    public InitState InitState { get; set; }

    /// <summary>False again after a set-up, so managers that others ask stay out of the set-up layers.</summary>
    public bool IsInitialized => InitState == InitState.Initialized;

    /// <summary>Brings the manager up; it ends by setting the state to Initialized or Failed.</summary>
    public virtual IEnumerator<Step> RunInitialization()
    {
        InitState = InitState.Initialized;
        yield break;
    }

    /// <summary>For managers in a set-up layer; it ends by setting the state to Complete or Failed.</summary>
    public virtual IEnumerator<Step> RunSetup()
    {
        InitState = InitState.Complete;
        yield break;
    }

    /// <summary>Called when all managers are up.</summary>
    public virtual void OnFullyInitialized() { }

    public virtual IEnumerator<Step> Reset(Action<string>? finished = null)
    {
        yield break;
    }

    /// <summary>Loads what the manager shows or plays, when all managers are set up.</summary>
    public virtual IEnumerator<Step> RunAssetLoad()
    {
        yield break;
    }

    public virtual void ShutDown(Action? onComplete = null) { }
}

/// <summary>All managers by their class, in the order in which they were made.</summary>
internal sealed class ManagerTable
{
    private readonly Dictionary<Type, ManagerBase> _byClass = [];
    private readonly List<ManagerBase> _inOrder = [];

    public ManagerDirector? Director { get; set; }

    /// <summary>Somebody works on a location and wants to begin there.</summary>
    public bool EditorStart { get; set; }
    public IReadOnlyList<ManagerBase> All => _inOrder;

    public void Add(ManagerBase manager)
    {
        if (_byClass.TryAdd(manager.GetType(), manager))
            _inOrder.Add(manager);
    }

    public ManagerBase? Find(Type type) => _byClass.GetValueOrDefault(type);
}
