/*
 * Runs one SDL camera: Play opens it, Update fetches at most one frame per call, and Take copies
 * that into the texture. A null _camera means not playing, and both Stop and GiveUp lead back
 * there, so Play can try again. Dispose also sets a flag by which DesktopWebcams, which calls
 * Update, drops the camera from its list.
 */
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Running;
using SDL;
using static SDL.SDL3;

namespace Pelmora.Engine.Video;

/// <summary>A real camera. When it cannot be used after all, it stops playing.</summary>
internal sealed unsafe class DesktopWebcam(WebcamInfo info, SDL_CameraID id, int width, int height, int framesPerSecond) : IWebcam
{
    private SDL_Camera* _camera;
    private Texture? _texture;
    private byte[] _pixels = [];
    private bool _hasNewFrame;

    public WebcamInfo Info => info;

    // Cameras need a moment to wake; until then there is a small dark picture.
    public Texture Texture => _texture ??= Texture.Create(16, 16);
    public bool HasNewFrame => _hasNewFrame;
    public bool IsPlaying => _camera != null;
    public float RotationDegrees { get; private set; }
    public bool IsVerticallyMirrored => false;
    internal bool IsDisposed { get; private set; }

    public void Play()
    {
        if (IsPlaying)
            return;
        // RGBA32 means four bytes a pixel in the order r, g, b, a, which Take relies on for its
        // stride.
        var wanted = new SDL_CameraSpec
        {
            format = SDL_PIXELFORMAT_RGBA32,
            width = width,
            height = height,
            framerate_numerator = framesPerSecond,
            framerate_denominator = 1,
        };
        _camera = SDL_OpenCamera(id, &wanted);
        if (_camera == null)
            GiveUp(SDL_GetError() ?? "no reason given");
    }

    public void Stop()
    {
        _hasNewFrame = false;
        if (_camera != null)
            SDL_CloseCamera(_camera);
        _camera = null;
    }

    public void Dispose()
    {
        Stop();
        IsDisposed = true;
    }

    internal void Update()
    {
        // A new frame counts only until the next Update.
        _hasNewFrame = false;
        if (_camera == null)
            return;
        if (SDL_GetCameraPermissionState(_camera) == SDL_CameraPermissionState.SDL_CAMERA_PERMISSION_STATE_DENIED)
        {
            GiveUp("the computer does not allow it");
            return;
        }

        ulong time;
        // Null is no failure: no new picture has come, or permission is still awaited, so the old
        // texture stays.
        var frame = SDL_AcquireCameraFrame(_camera, &time);
        if (frame == null)
            return;
        // The pixels belong to SDL until the release below, so they are copied and the rotation is
        // read first.
        Take(*frame);
        RotationDegrees = SDL_GetFloatProperty(SDL_GetSurfaceProperties(frame), SDL_PROP_SURFACE_ROTATION_FLOAT, 0);
        SDL_ReleaseCameraFrame(_camera, frame);
    }

    private void Take(in SDL_Surface frame)
    {
        var stride = frame.w * 4;
        if (_pixels.Length != stride * frame.h)
            _pixels = new byte[stride * frame.h];
        // Rows are turned over, so that the bottom one comes first: of 480 rows, row 0 goes to
        // 479. The source moves by pitch, which may be wider than the pixels of a row.
        for (var row = 0; row < frame.h; row++)
            new ReadOnlySpan<byte>((byte*)frame.pixels + row * frame.pitch, stride)
                .CopyTo(_pixels.AsSpan((frame.h - 1 - row) * stride));

        // Also true while there is no texture yet, since null differs from any width.
        if (_texture?.Width != frame.w || _texture.Height != frame.h)
            _texture = Texture.Create(frame.w, frame.h);
        _texture.SetPixels(_pixels);
        _hasNewFrame = true;
    }

    private void GiveUp(string reason)
    {
        Log.Warning($"The camera '{info.Name}' cannot be used: {reason}");
        Stop();
    }
}
