namespace Pelmora.Presentation.Cameras;

/// <summary>Opens a camera as wide as suits the shape of the window.</summary>
public sealed class CameraFOVAdjust : Component
{
    public required Camera Cam { get; set; }

    // In degrees, from the squarest window to the widest.
    public float TabletFOV { get; set; } = 60;
    public float PhoneFOV { get; set; } = 60;
    public float XFOV { get; set; } = 60;

    public void SetUpFOV()
    {
        Cam.FieldOfView = Managers.Game.ScreenType switch
        {
            ScreenAspectType.Tablet => TabletFOV,
            ScreenAspectType.Phone => PhoneFOV,
            _ => XFOV,
        };
    }

    protected override void OnStart() => SetUpFOV();
    protected override void OnEnabled() => Listen(App.Current.Get<Screen>().Resized, SetUpFOV);
}
