namespace Pelmora.GardenAr;

public enum ARSessionState
{
    None,
    CheckingAvailability,
    Unsupported,
    Ready,
    SessionTracking,
}

/// <summary>
/// What the game knows of a room that is seen through a camera. A desktop tracks none: the room is a small toy one.
/// </summary>
public sealed class ARSession
{
    private ARSessionState _state;

    public event Action<ARSessionState>? StateChanged;

    public ARSessionState State
    {
        get => _state;
        set
        {
            if (_state == value)
                return;
            _state = value;
            StateChanged?.Invoke(value);
        }
    }

    public static ARSession Current => App.Current.Get<ARSession>();

    /// <summary>Ends in <see cref="ARSessionState.Ready"/> or <see cref="ARSessionState.Unsupported"/>.</summary>
    public IEnumerator<Step> CheckAvailability()
    {
        State = ARSessionState.CheckingAvailability;
        yield return Step.NextFrame;
        State = Assets.Current.Has<SceneContent>("ARActivityScene") ? ARSessionState.Ready : ARSessionState.Unsupported;
    }
}
