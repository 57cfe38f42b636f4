using Pelmora.Engine.Platform;
using Pelmora.Engine.Video;

namespace Pelmora.Presentation.Cameras;

/// <summary>
/// A camera of the computer. Whoever owns it calls <see cref="UpdateCamera"/> in every frame and <see cref="Close"/> when nobody
/// looks any more.
/// </summary>
public sealed class DeviceCamera : Component
{
    [NamesText] private const string CameraTitle = "camera";
    [NamesText] private const string CameraQuestion = "camera-permission";

    /// <summary>No child waits longer than this for a camera that sleeps.</summary>
    private const float LongestWaitSeconds = 4;

    /// <summary>A camera that is still waking gives a tiny picture.</summary>
    private const int SmallestWidth = 100;

    private IWebcam? _camera;
    private FrameTask? _starting;
    private bool _isOpen;
    private bool _isTextureValid;
    private int _activeWebCamIndex = -1;

    /// <summary>Its pictures have begun to come in a steady size.</summary>
    public event Action? OnOpen;
    public event Action? OnClose;

    /// <summary>For single kinds of devices. Of those that fit, the last one counts.</summary>
    public IReadOnlyList<CameraRequest> PlatformSettings { get; set; } = [];
    public CameraRequest CurrentSettings { get; set; } = new();

    /// <summary>As they were listed when it was opened last.</summary>
    public IReadOnlyList<WebcamInfo> WebcamDevices { get; private set; } = [];
    public WebcamInfo? ActiveWebCam => _activeWebCamIndex < 0 ? null : WebcamDevices[_activeWebCamIndex];
    public bool HasValidCamera => WebcamDevices.Count > 0;

    /// <summary>The computer has no camera, and a drawn picture takes its place.</summary>
    public bool IsDrawn => ActiveWebCam == DrawnWebcam.Place;

    /// <summary>Which way the wanted camera looks; there may be no such one.</summary>
    public bool FrontFacing => CurrentSettings.PreferFrontCamera;

    /// <summary>The live picture. It may be another object after each new frame.</summary>
    public Texture? CameraTexture => _camera?.Texture;
    public Vector2 CameraDimensions { get; private set; }

    /// <summary>In degrees about the z axis, to stand upright.</summary>
    public float WebCamImageRotation => -(_camera?.RotationDegrees ?? 0);
    public bool WebCamVerticallyMirrored => _camera is { IsVerticallyMirrored: true };
    public bool WebCamFrontFacing => ActiveWebCam is { FacesUser: true };

    public bool IsOpen => _isOpen && _camera is { IsPlaying: true };
    public bool IsPaused { get; private set; }

    /// <summary>A new picture came in this frame.</summary>
    public bool DidUpdate { get; private set; }

    public float CameraAspect
    {
        get
        {
            if (!HasValidCamera || CameraDimensions is not { X: > 0, Y: > 0 } size)
            {
                Log.Warning("Camera does not have a valid aspect ratio");
                return 1;
            }

            var aspect = size.X / size.Y;
            Log.Message($"Camera Aspect Ration is: {aspect}");
            return aspect;
        }
    }

    /// <summary>Asks for the permission, and then opens the camera.</summary>
    /// <param name="end">runs when there is a picture, or when there will be none, as <see cref="IsOpen"/> tells</param>
    public IEnumerator<Step> Open(Action end)
    {
        Log.Warning("----- OPEN DEVICE CAMERA -----", isRoutine: true);
        switch (Managers.PermissionsManager.CheckForPermission(PermissionType.CAMERA))
        {
            case PermissionState.GRANTED:
                Start(end);
                break;
            case PermissionState.NOT_ASKED:
                var texts = Managers.LocalizationManager;
                Managers.PermissionsManager.RequestPermission(
                    PermissionType.CAMERA, askFirst: true, texts.GetText(CameraTitle),
                    texts.GetText(CameraQuestion), (type, answer) =>
                    {
                        if (type != PermissionType.CAMERA || IsDestroyed)
                            return;
                        if (answer == PermissionState.GRANTED)
                            Start(end);
                        else
                            end();
                    });
                break;
            default:
                GenericMessage_Ctrl.Show("Camera",
                    "To create a photo, we need access to your Camera. Parents can change this permission in the device's settings.",
                    () =>
                    {
                        if (!IsDestroyed)
                            end();
                    });
                break;
        }

        yield return Step.NextFrame;
    }

    /// <summary>Opens the camera for a screen that has seen to the permission itself.</summary>
    public FrameTask Start(Action end)
    {
        _starting?.Stop();
        return _starting = Run(StartCamera(end));
    }

    public void UpdateCamera()
    {
        DidUpdate = IsOpen && !IsPaused && _camera!.HasNewFrame;
        if (DidUpdate && _camera!.Texture.Width >= SmallestWidth)
            CheckTexture(_camera.Texture);
    }

    /// <summary>Asks for the camera that looks the other way, from the next opening on.</summary>
    public void SwitchCamera()
    {
        CurrentSettings.PreferFrontCamera = !FrontFacing;
        Log.Message($"Changing Camera to {(FrontFacing ? "Front" : "Rear")} Facing");
        _isTextureValid = false;
    }

    public void Close()
    {
        _starting?.Stop();
        StopCamera();
    }

    public void Pause(bool isPaused) => IsPaused = isPaused;

    protected override void OnDestroyed() => _camera?.Dispose();

    private IEnumerator<Step> StartCamera(Action end)
    {
        if (!InitCameras())
        {
            end();
            yield break;
        }

        yield return Step.NextFrame;
        CurrentSettings = PlatformSettings.LastOrDefault(request => request.FitsThisDevice) ?? CurrentSettings;
        var cameras = WebcamDevices.ToList();
        _activeWebCamIndex = Math.Max(0, FrontFacing
            ? cameras.FindLastIndex(camera => camera.FacesUser)
            : cameras.FindIndex(camera => !camera.FacesUser));
        PlayCamera(ActiveWebCam!);
        (CameraDimensions, IsPaused, _isOpen) = (default, false, true);
        Tell("<b>Camera Started</b>");

        // One that gives up, or was pulled out, says so by stopping.
        yield return Step.Within(LongestWaitSeconds, () => _isTextureValid || !IsOpen);
        if (!_isTextureValid || !IsOpen)
        {
            Log.Warning($"The camera '{ActiveWebCam!.Name}' gives no picture.");
            StopCamera();
        }

        end();
    }

    private bool InitCameras()
    {
        (WebcamDevices, _activeWebCamIndex) = (Webcams.Current.List(), -1);
        Log.Message("<b>Available Cameras</b>" + (HasValidCamera
            ? string.Concat(WebcamDevices.Select((camera, i) => $"\nwebcamDevices[{i}] = {camera.Name}"))
            : "\nNo Cameras Available!"));
        if (HasValidCamera && _isOpen)
            StopCamera();
        return HasValidCamera;
    }

    private void StopCamera()
    {
        _camera?.Stop();
        _isOpen = DidUpdate = false;
        OnClose?.Invoke();
    }

    private void PlayCamera(WebcamInfo wanted)
    {
        _camera?.Dispose();
        Log.Message(
            $"<b>Setting Web Cam Texture: Requested Settings</b>\n{CurrentSettings}<b>Platform</b>\n{PlatformText.Current}, " +
                $"model: {Device.Current.Model}, sys mem: {Device.Current.MemoryMegabytes}");
        _camera = Webcams.Current.Open(wanted, CurrentSettings.Width, CurrentSettings.Height, CurrentSettings.Fps);
        _isTextureValid = false;
        _camera.Play();
    }

    private void CheckTexture(Texture picture)
    {
        var size = new Vector2(picture.Width, picture.Height);
        if (size != CameraDimensions)
        {
            Log.Message("Adjusting TextureSize");
            (CameraDimensions, _isTextureValid) = (size, false);
        }
        else if (!_isTextureValid)
        {
            Tell("Check Texture: Opening Camera");
            OnOpen?.Invoke();
            _isTextureValid = true;
        }
    }

    private void Tell(string what)
    {
        if (_camera is { } camera)
        {
            Log.Message($"{what}\n[{_activeWebCamIndex}] {camera.Info.Name}, {camera.Texture.Width}x{camera.Texture.Height}, " +
                $"frontfacing: {WebCamFrontFacing}, rotation angle: {camera.RotationDegrees}, vertically mirrored: {WebCamVerticallyMirrored}");
        }
    }
}
