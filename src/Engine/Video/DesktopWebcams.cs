/*
 * Lists the computer's cameras through SDL and opens them by the WebcamInfo that List gave out.
 * List fills _cameras, where Open looks up the SDL id, so it has to run first; an unknown info
 * opens a DrawnWebcam. Opened cameras stay in _open, and Update moves them on in the input stage
 * until they are disposed.
 */
using Pelmora.Engine.Running;
using SDL;
using static SDL.SDL3;

namespace Pelmora.Engine.Video;

/// <summary>The cameras that are plugged into the computer.</summary>
public sealed class DesktopWebcams : IWebcams
{
    private readonly Dictionary<WebcamInfo, SDL_CameraID> _cameras = [];
    private readonly List<DesktopWebcam> _open = [];

    public DesktopWebcams() => App.Current.During(Stage.Input, Update);

    public IReadOnlyList<WebcamInfo> List()
    {
        _cameras.Clear();
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_CAMERA))
            return [DrawnWebcam.Place];

        // Null when SDL fails, which counts as no cameras.
        using var cameras = SDL_GetCameras();
        for (var i = 0; i < (cameras?.Count ?? 0); i++)
        {
            var camera = cameras![i];
            var name = SDL_GetCameraName(camera) ?? $"Camera {i + 1}";
            // What does not say where it looks stands on a desk and looks at the child.
            var info = new WebcamInfo(name, SDL_GetCameraPosition(camera) != SDL_CameraPosition.SDL_CAMERA_POSITION_BACK_FACING);
            // Infos are compared by value, so a second "Cam" facing the same way becomes "Cam 2".
            _cameras[_cameras.ContainsKey(info) ? info with { Name = $"{name} {i + 1}" } : info] = camera;
        }

        return _cameras.Count > 0 ? [.. _cameras.Keys] : [DrawnWebcam.Place];
    }

    public IWebcam Open(WebcamInfo camera, int width, int height, int framesPerSecond)
    {
        if (!_cameras.TryGetValue(camera, out var id))
            return new DrawnWebcam();
        var webcam = new DesktopWebcam(camera, id, width, height, framesPerSecond);
        _open.Add(webcam);
        return webcam;
    }

    private void Update()
    {
        // Backwards, so that a removal does not shift those still to come.
        for (var i = _open.Count - 1; i >= 0; i--)
        {
            if (_open[i].IsDisposed)
                _open.RemoveAt(i);
            else
                _open[i].Update();
        }
    }
}
