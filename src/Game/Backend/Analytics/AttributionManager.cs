namespace Pelmora.Backend.Analytics;

/// <summary>
/// Starts the service that tells where players came from. It belongs in a layer after the backend's, whose user it names.
/// </summary>
public sealed class AttributionManager : ManagerBase
{
    private bool _isStarted;

    public required AttributionService AttributionService { get; set; }

    public override IEnumerator<Step> RunInitialization()
    {
        if (!_isStarted)
            AttributionService.Initialize();
        _isStarted = true;
        InitState = InitState.Initialized;
        yield break;
    }
}

public interface IAttributionService
{
    void Initialize();
    void SendEvent(Dictionary<string, object> parameters, string name);
}

public abstract class AttributionService : Component, IAttributionService
{
    public abstract void Initialize();
    public abstract void SendEvent(Dictionary<string, object> parameters, string name);
}
