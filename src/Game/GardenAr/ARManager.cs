namespace Pelmora.GardenAr;

/// <summary>Knows whether plants can be looked at through the camera.</summary>
public sealed class ARManager : ManagerBase
{
    public bool IsARAvailable => Assets.Current.Has<SceneContent>("ARActivityScene");
}
