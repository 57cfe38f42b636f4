namespace Pelmora.Guidance;

/// <summary>Shows with a moving hand what can be done.</summary>
public sealed class OnboardingManager : ManagerBase
{
    public void Stop() { }
}
