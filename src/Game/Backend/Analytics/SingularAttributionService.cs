namespace Pelmora.Backend.Analytics;

/// <summary>Starts attribution with the settings for children.</summary>
public sealed class SingularAttributionService : AttributionService
{
    public override void Initialize()
    {
        if (Managers.EditorStart)
            return;

        // All limits must stand before it starts.
        var attribution = AttributionPlatform.Current;
        attribution.LimitDataSharing(true);
        attribution.RegisterAppForAdNetworkAttribution();
        attribution.TrackingUnder13();
        attribution.SetCustomUserId(Managers.BackendManager.User?.UserId ?? "");
        attribution.Initialize();
    }

    public override void SendEvent(Dictionary<string, object> parameters, string name) =>
        AttributionPlatform.Current.Event(parameters, name);
}

/// <summary>A desktop has no attribution: this takes its calls and sends nothing.</summary>
public sealed class AttributionPlatform
{
    public static AttributionPlatform Current => App.Current.Get<AttributionPlatform>();

    /// <summary>For whoever wants to see the calls on this computer.</summary>
    public event Action<string>? Called;

    public void LimitDataSharing(bool isLimited) => Called?.Invoke($"{nameof(LimitDataSharing)} {isLimited}");
    public void RegisterAppForAdNetworkAttribution() => Called?.Invoke(nameof(RegisterAppForAdNetworkAttribution));
    public void TrackingUnder13() => Called?.Invoke(nameof(TrackingUnder13));
    public void SetCustomUserId(string id) => Called?.Invoke($"{nameof(SetCustomUserId)} {id}");
    public void Initialize() => Called?.Invoke(nameof(Initialize));
    public void Event(Dictionary<string, object> parameters, string name) =>
        Called?.Invoke($"{nameof(Event)} {name} {parameters.ToDebugString()}");
}
