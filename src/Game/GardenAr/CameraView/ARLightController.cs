using Pelmora.GardenAr.Tracking;

namespace Pelmora.GardenAr.CameraView;

/// <summary>Lights what the child has put into the room as the room itself is lit.</summary>
public sealed class ARLightController : Component
{
    public required ARCameraManager Camera { get; set; }
    public required Light Light { get; set; }

    protected override void OnEnabled() => Listen(Camera.FrameReceived, FrameReceived);

    private void FrameReceived(ARLightEstimation light)
    {
        Light.Strength = light.AverageBrightness ?? Light.Strength;
        Light.Temperature = light.AverageColorTemperature ?? Light.Temperature;
        Light.Color = light.ColorCorrection ?? Light.Color;
    }
}
