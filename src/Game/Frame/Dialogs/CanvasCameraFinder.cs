namespace Pelmora.Frame.Dialogs;

/// <summary>Lets a canvas that stands in the world be seen by the camera of the current location.</summary>
public sealed class CanvasCameraFinder : Component
{
    /// <summary>The one on its own node when none is named.</summary>
    public Canvas? Canvas { get; set; }

    protected override void OnStart() =>
        (Canvas ?? Find<Canvas>())?.Camera = Managers.LocationManager.CurrentLocation?.SceneCamera;
}
