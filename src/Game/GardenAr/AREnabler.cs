namespace Pelmora.GardenAr;

/// <summary>Hides a way to the camera view where there is none.</summary>
public sealed class AREnabler : Component
{
    protected override void OnStart()
    {
        if (Managers.GetManager<ARManager>() is { } manager)
            Node.IsSwitchedOn = manager.IsARAvailable;
    }
}
