using System.Globalization;

namespace Pelmora.Parents.Debug.Overlays;

/// <summary>Sets how the camera of the world glides and zooms, while one plays with it. It goes when the world does.</summary>
public sealed class DebugWidget : Component
{
    private const float SoftStep = 0.25f;

    /// <summary>Set by whoever opens the panel.</summary>
    public WorldEnvironment CameraController { get; set; } = null!;
    public required TextField DragInputField { get; set; }
    public required TextField InertiaInputField { get; set; }
    public required TextField NearZoomLimitInputField { get; set; }

    /// <summary>Only shown: space has a limit of its own.</summary>
    public required TextField FarZoomLimitInputField { get; set; }
    public required TextField ZoomStrengthInputField { get; set; }

    public void SetDebugVisible(bool isVisible) => Node.IsSwitchedOn = isVisible;

    public void IncreaseDrag() => SetDrag(CameraController.CameraDrag + SoftStep);
    public void DecreaseDrag() => SetDrag(CameraController.CameraDrag - SoftStep);
    public void IncreaseInertia() => SetInertia(CameraController.InertiaStrength + SoftStep);
    public void DecreaseInertia() => SetInertia(CameraController.InertiaStrength - SoftStep);
    public void IncreaseNearZoomLimit() => SetNearZoomLimit(CameraController.ZoomNearLimit + 1);
    public void DecreaseNearZoomLimit() => SetNearZoomLimit(CameraController.ZoomNearLimit - 1);
    public void IncreaseZoomStrength() => SetZoomStrength(CameraController.ZoomStrength + 1);
    public void DecreaseZoomStrength() => SetZoomStrength(CameraController.ZoomStrength - 1);

    // What was typed. A text that is no number changes nothing.
    public void EditDrag(string text) => SetDrag(Read(text, CameraController.CameraDrag));
    public void EditInertia(string text) => SetInertia(Read(text, CameraController.InertiaStrength));
    public void EditNearZoomLimit(string text) => SetNearZoomLimit(Read(text, CameraController.ZoomNearLimit));
    public void EditZoomStrength(string text) => SetZoomStrength(Read(text, CameraController.ZoomStrength));

    /// <summary>Between hard edges and smooth ones.</summary>
    public void ToggleAA() => Renderer.Current.Samples = Renderer.Current.Samples == 0 ? 2 : 0;

    protected override void OnStart()
    {
        Write(DragInputField, CameraController.CameraDrag);
        Write(InertiaInputField, CameraController.InertiaStrength);
        Write(NearZoomLimitInputField, CameraController.ZoomNearLimit);
        Write(FarZoomLimitInputField, CameraController.ZoomFarLimit);
        Write(ZoomStrengthInputField, CameraController.ZoomStrength);
    }

    protected override void Update()
    {
        if (!CameraController.Exists())
            Node.Destroy();
    }

    private static float Read(string text, float whenNoNumber) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) && float.IsFinite(number)
            ? number
            : whenNoNumber;

    private static void Write(TextField field, float value) => field.SetSilently(value.ToString(CultureInfo.InvariantCulture));

    private void SetDrag(float value) => Write(DragInputField, CameraController.CameraDrag = value);
    private void SetInertia(float value) => Write(InertiaInputField, CameraController.InertiaStrength = value);
    private void SetNearZoomLimit(float value) => Write(NearZoomLimitInputField, CameraController.ZoomNearLimit = value);
    private void SetZoomStrength(float value) => Write(ZoomStrengthInputField, CameraController.ZoomStrength = value);
}
