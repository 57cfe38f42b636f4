namespace Pelmora.Frame.Locations;

/// <summary>A wish to be somewhere else.</summary>
internal sealed class TransitionRequest(string destination, LocationChangeCallback? endAction)
{
    private readonly List<LocationChangeCallback> _endActions = endAction == null ? [] : [endAction];

    /// <summary>Empty to leave without going anywhere.</summary>
    public string Destination { get; private set; } = destination;
    public string FromLocation { get; set; } = "";
    public bool TravelingBack { get; set; }
    public bool HideLoadingScreen { get; init; }
    public string DestinationDetails { get; init; } = "";

    /// <summary>Takes over where a later wish wants to go.</summary>
    public void Retarget(TransitionRequest later)
    {
        Destination = later.Destination;
        TravelingBack = later.TravelingBack;
        _endActions.AddRange(later._endActions);
    }

    public void End(bool success)
    {
        var told = _endActions.ToArray();
        _endActions.Clear();
        foreach (var action in told)
            action(success);
    }
}
