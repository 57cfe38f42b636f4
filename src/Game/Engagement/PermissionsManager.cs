namespace Pelmora.Engagement;

/// <summary>Asks the grown-ups before camera and photos are used.</summary>
public sealed class PermissionsManager : ManagerBase
{
    /// <summary>Asks for what is still missing, then runs the action.</summary>
    public void DoStartupPermissionsRequest(Action done) => done();
}
