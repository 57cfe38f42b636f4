/*
 * Keeps the answers to permission requests in the preferences, and leaves the one about the camera
 * to the system. Request opens the first camera and puts the callback aside; HearCamera, which
 * runs in the input stage, polls until the system has decided, then closes the camera, stores the
 * answer and tells those who wait. Other permissions, and the camera when none can be opened, are
 * granted at once.
 */
using Pelmora.Engine.Files;
using Pelmora.Engine.Running;
using SDL;
using static SDL.SDL3;

namespace Pelmora.Engine.Platform;

/// <summary>A desktop guards at most its camera. All else is granted once the game has asked for it.</summary>
public sealed unsafe class DesktopPermissions : ISystemPermissions
{
    private const int Refused = 0, Allowed = 1;

    private SDL_Camera* _camera;
    private Action<bool>? _waitingForCamera;
    private bool _wasAway = true;

    public DesktopPermissions() => App.Current.During(Stage.Input, HearCamera);

    /// <summary>
    /// Never asked and refused look the same here: both give ShouldAsk.
    /// </summary>
    public PermissionAnswer Check(string permission) =>
        Preferences.Current.Get(permission, Refused) == Allowed ? PermissionAnswer.Granted : PermissionAnswer.ShouldAsk;

    public bool HasQuestion(string permission) =>
        permission == AndroidPermissions.Camera && OperatingSystem.IsMacOS() && FirstCamera() != null;

    public void Request(string permission, Action<bool> answered)
    {
        // Opening the camera is what makes the system ask.
        if (permission == AndroidPermissions.Camera
            && (_camera != null || FirstCamera() is { } id && (_camera = SDL_OpenCamera(id, null)) != null))
        {
            // Requests made while the camera is still open join the same question and are answered
            // together.
            _waitingForCamera += answered;
            return;
        }

        Preferences.Current.Set(permission, Allowed);
        answered(true);
    }

    public void Withdraw(string permission)
    {
        if (permission != AndroidPermissions.Camera)
            Preferences.Current.Set(permission, Refused);
    }

    public bool OpenSettings() =>
        OperatingSystem.IsWindows() ? SDL_OpenURL("ms-settings:privacy"u8)
        : OperatingSystem.IsMacOS() && SDL_OpenURL("x-apple.systempreferences:com.apple.preference.security?Privacy"u8);

    private static SDL_CameraID? FirstCamera()
    {
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_CAMERA))
            return null;
        using var cameras = SDL_GetCameras();
        return cameras is { Count: > 0 } ? cameras[0] : null;
    }

    /// <summary>A refused camera may have been allowed in the system's settings, behind the game or before its start.</summary>
    private void AskAgain()
    {
        // Since _wasAway begins as true, the first call with focus counts as coming back, which
        // covers the start of the game.
        var hasComeBack = _wasAway && Lifecycle.Current.HasFocus;
        _wasAway = !Lifecycle.Current.HasFocus;
        // The default is Allowed here, unlike in Check, so that a player who was never asked is
        // not asked now. Only a stored refusal leads to a new request.
        if (hasComeBack && _camera == null && Preferences.Current.Get(AndroidPermissions.Camera, Allowed) == Refused)
            Request(AndroidPermissions.Camera, _ => { });
    }

    private void HearCamera()
    {
        AskAgain();
        if (_camera == null)
            return;
        var state = SDL_GetCameraPermissionState(_camera);
        if (state == SDL_CameraPermissionState.SDL_CAMERA_PERMISSION_STATE_PENDING)
            return;
        // The camera was opened only for the question. Both fields are emptied before the
        // callbacks run, so one of them may call Request again without its new camera or callback
        // being lost.
        SDL_CloseCamera(_camera);
        _camera = null;
        var (waiting, isGranted) = (_waitingForCamera, state != SDL_CameraPermissionState.SDL_CAMERA_PERMISSION_STATE_DENIED);
        _waitingForCamera = null;
        Preferences.Current.Set(AndroidPermissions.Camera, isGranted ? Allowed : Refused);
        waiting?.Invoke(isGranted);
    }
}
