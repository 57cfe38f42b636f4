namespace Pelmora.GardenAr;

/// <summary>Knows whether plants can be looked at in a room. Once that was possible, it stays so.</summary>
public sealed class ARManager : ManagerBase
{
    public bool IsARAvailable { get; private set; }

    public override IEnumerator<Step> RunInitialization()
    {
        var session = ARSession.Current;
        session.StateChanged -= CheckForAR;
        session.StateChanged += CheckForAR;
        CheckForAR(session.State);
        Run(session.CheckAvailability());
        InitState = InitState.Initialized;
        yield return Step.NextFrame;
    }

    public override IEnumerator<Step> Reset(Action<string>? finished = null) => RunInitialization();

    protected override void OnDestroyed() => ARSession.Current.StateChanged -= CheckForAR;

    private void CheckForAR(ARSessionState state) => IsARAvailable |= state == ARSessionState.Ready;
}
