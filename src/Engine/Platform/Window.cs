using System.Numerics;
using System.Runtime.InteropServices;
using System.Text.RegularExpressions;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Input;
using Pelmora.Engine.Running;
using Pelmora.Engine.Values;
using SDL;
using Silk.NET.OpenGL;
using static SDL.SDL3;
using Texture = Pelmora.Engine.Drawing.Texture;

namespace Pelmora.Engine.Platform;

/// <summary>
/// The game's window on the desktop, which the game is drawn into. It keeps the game's screen as large as itself, with
/// black bars where it is wider or narrower than the game can be.
/// </summary>
public sealed unsafe partial class Window : IDisposable
{
    private const float WidestAspect = 21f / 9;
    private const float NarrowestAspect = 4f / 3;

    private readonly GraphicsDevice _graphics;
    private readonly WindowInput _input;
    private readonly PosixSignalRegistration[] _signals;
    private readonly CoveredWindow _covered;
    private readonly LockedScreen _locked = new();
    private Rect? _textField;

    private Window(SDL_Window* handle)
    {
        Handle = handle;
        _graphics = GraphicsDevice.Create(handle);
        Renderer.Current.Device = _graphics;
        _input = new(this);
        _covered = new(handle);
        // A log-out, Ctrl+C in a terminal and the end of that terminal are wishes to close, too.
        PosixSignal[] wishes = [PosixSignal.SIGTERM, PosixSignal.SIGINT, PosixSignal.SIGHUP];
        _signals = [.. wishes.Select(wish => PosixSignalRegistration.Create(wish, AskToClose))];
        Measure();
    }

    internal SDL_Window* Handle { get; }

    /// <summary>In the computer's own measure, in which it tells where the mouse is.</summary>
    internal Vector2 Size { get; private set; }

    /// <summary>The part between the bars, in the same measure.</summary>
    internal Rect Shown { get; private set; }

    public bool IsFullScreen
    {
        get => SDL_GetWindowFlags(Handle).HasFlag(SDL_WindowFlags.SDL_WINDOW_FULLSCREEN);
        set
        {
            if (!FullScreenWish.Send(Handle, value))
                SDL_SetWindowFullscreen(Handle, value);
        }
    }

    /// <summary>Put away, wholly covered, or behind a locked screen.</summary>
    private bool IsUnseen =>
        (SDL_GetWindowFlags(Handle) & (SDL_WindowFlags.SDL_WINDOW_MINIMIZED | SDL_WindowFlags.SDL_WINDOW_OCCLUDED)) != 0
        || _covered.IsCovered || _locked.IsLocked;

    /// <summary>
    /// Opens at the given size, or as large as is comfortable at 16:10. Throws when the computer shows no windows.
    /// </summary>
    public static Window Open(string title, (int Width, int Height)? size = null, bool isFullScreen = false)
    {
        SDL_SetAppMetadata(title, App.Current.Settings.Version, title.ToLowerInvariant());
        // The first click on a window that lies behind others is already meant for the game.
        SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1"u8);
        // Whoever closes the window may be asked something first, and SDL would call it the end at once.
        SDL_SetHint(SDL_HINT_QUIT_ON_LAST_WINDOW_CLOSE, "0"u8);
        BeginVideo();
        var (width, height) = size ?? ComfortableSize();
        if (SDL_GetCurrentVideoDriver() == "x11")
        {
            // On X11, SDL crashes when the monitor that the game fills comes back in another size. From here on it takes all
            // monitors for one, and which is which is the window manager's to say.
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
            SDL_SetHint(SDL_HINT_VIDEO_X11_XRANDR, "0"u8);
            BeginVideo();
        }

        GraphicsDevice.PrepareWindow();
        var flags = SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_RESIZABLE
            | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY;
        if (isFullScreen)
            flags |= SDL_WindowFlags.SDL_WINDOW_FULLSCREEN;
        var handle = SDL_CreateWindow(title, width, height, flags);
        if (handle == null)
            throw GraphicsDevice.Unavailable();

        SDL_SetWindowMinimumSize(handle, 480, 360);
        SDL_SetWindowAspectRatio(handle, NarrowestAspect, WidestAspect);
        return new(handle);
    }

    public void SetIcon(Texture icon)
    {
        // A surface starts with its top row, a texture with the bottom one.
        var pixels = icon.GetPixels();
        fixed (byte* bottom = pixels)
        {
            var surface = SDL_CreateSurfaceFrom(icon.Width, icon.Height, SDL_PIXELFORMAT_RGBA32, (nint)bottom, icon.Width * 4);
            SDL_FlipSurface(surface, SDL_FlipMode.SDL_FLIP_VERTICAL);
            SDL_SetWindowIcon(Handle, surface);
            SDL_DestroySurface(surface);
        }
    }

    /// <summary>Shows two colours that run into each other. It needs no shader, so it is there at once.</summary>
    public void Fill(Color top, Color bottom)
    {
        const int Bands = 64;
        var gl = _graphics.Gl;
        var area = _graphics.Shown;
        _graphics.PaintBars();
        _graphics.Bind(FramebufferTarget.Framebuffer, 0);
        gl.Enable(EnableCap.ScissorTest);
        for (var i = 0; i < Bands; i++)
        {
            var (from, to) = (area.Height * i / Bands, area.Height * (i + 1) / Bands);
            var color = Color.Lerp(bottom, top, (i + 0.5f) / Bands);
            gl.Scissor(area.Left, area.Bottom + from, (uint)area.Width, (uint)(to - from));
            gl.ClearColor(color.R, color.G, color.B, 1);
            gl.Clear(ClearBufferMask.ColorBufferBit);
        }

        gl.Disable(EnableCap.ScissorTest);
        _graphics.Present();
    }

    public void BringToFront()
    {
        // A window that fills the screen would shrink.
        if (SDL_GetWindowFlags(Handle).HasFlag(SDL_WindowFlags.SDL_WINDOW_MINIMIZED))
            SDL_RestoreWindow(Handle);
        SDL_RaiseWindow(Handle);
    }

    public void Hide() => SDL_HideWindow(Handle);

    /// <summary>Hands everything that has happened since the last call to the game.</summary>
    /// <param name="gameSeconds">What the game's unscaled clock will say when it has caught up with now.</param>
    public void ReadEvents(double gameSeconds)
    {
        FollowTextField();
        var now = SDL_GetTicksNS();
        SDL_Event happened;
        while (SDL_PollEvent(&happened))
        {
            var age = now > happened.common.timestamp ? (now - happened.common.timestamp) / 1e9 : 0;
            if (IsFromHands(happened.Type))
                Lifecycle.Current.TellOfUse();
            _input.Take(happened, gameSeconds - age);
        }

        _covered.Update();
        Lifecycle.Current.Pause(IsUnseen);
        if (Lifecycle.Current.IsLeftAlone != SDL_ScreenSaverEnabled())
            LetScreenSleep(Lifecycle.Current.IsLeftAlone);
    }

    /// <summary>Tells the player why there is no game, where there is no window to tell it in.</summary>
    public static void Explain(string title, string message)
    {
        Console.Error.WriteLine(message);
        SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, title, InLines(message), null);
    }

    /// <summary>SDL breaks no lines, and the end of a long one may lie beyond the screen.</summary>
    public static string InLines(string message) => LineOfWords().Replace(message, "$1\n").TrimEnd();

    public void Dispose()
    {
        Array.ForEach(_signals, signal => signal.Dispose());
        _covered.Dispose();
        _locked.Dispose();
        Renderer.Current.Device = null;
        _graphics.Dispose();
        SDL_DestroyWindow(Handle);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
    }

    internal void Measure()
    {
        int width, height;
        SDL_GetWindowSize(Handle, &width, &height);
        Size = new(Math.Max(1, width), Math.Max(1, height));
        SDL_GetWindowSizeInPixels(Handle, &width, &height);
        if (width <= 0 || height <= 0)
            return;

        // Neither a full screen nor every window manager keeps to the shapes that were asked for.
        var shownWidth = Math.Min(width, (int)MathF.Ceiling(height * WidestAspect));
        var shownHeight = Math.Min(height, (int)MathF.Ceiling(width / NarrowestAspect));
        var area = new PixelArea((width - shownWidth) / 2, (height - shownHeight) / 2, shownWidth, shownHeight);
        (_graphics.Shown, _graphics.HasBars) = (area, (shownWidth, shownHeight) != (width, height));
        var (scale, corner) = (Size / new Vector2(width, height), new Vector2(area.Left, area.Bottom));
        Shown = Rect.Between(corner * scale, (corner + new Vector2(shownWidth, shownHeight)) * scale);
        App.Current.Get<Screen>().Resize(shownWidth, shownHeight);
    }

    /// <summary>Comes on a thread of its own.</summary>
    private static void AskToClose(PosixSignalContext signal)
    {
        signal.Cancel = true;
        SDL_Event quit = default;
        quit.type = (uint)SDL_EventType.SDL_EVENT_QUIT;
        SDL_PushEvent(&quit);
    }

    [GeneratedRegex("(.{1,80})(?: |$)")]
    private static partial Regex LineOfWords();

    private static void BeginVideo()
    {
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO))
            throw new GraphicsUnavailableException($"This computer shows no windows: {SDL_GetError()}");
    }

    private static bool IsFromHands(SDL_EventType type) => type
        is >= SDL_EventType.SDL_EVENT_KEY_DOWN and < SDL_EventType.SDL_EVENT_CLIPBOARD_UPDATE
        or >= SDL_EventType.SDL_EVENT_PEN_PROXIMITY_IN and <= SDL_EventType.SDL_EVENT_PEN_AXIS;

    private static void LetScreenSleep(bool mayIt)
    {
        if (mayIt)
            SDL_EnableScreenSaver();
        else
            SDL_DisableScreenSaver();
    }

    private static (int Width, int Height) ComfortableSize()
    {
        const float Aspect = 1.6f;
        SDL_Rect usable;
        if (!SDL_GetDisplayUsableBounds(SDL_GetPrimaryDisplay(), &usable) || usable.w <= 0 || usable.h <= 0)
            return (1280, 800);
        var height = Math.Min(usable.h * 0.9f, usable.w * 0.9f / Aspect);
        return ((int)(height * Aspect), (int)height);
    }

    private void FollowTextField()
    {
        var wanted = InputState.Current.TextField;
        if (wanted == _textField)
            return;

        _textField = wanted;
        if (wanted is not { } field)
        {
            SDL_StopTextInput(Handle);
            return;
        }

        var scale = Shown.Height / Screen.Height;
        var area = new SDL_Rect
        {
            x = (int)(Shown.X + field.X * scale),
            y = (int)(Shown.Y + (Screen.Height - field.Y - field.Height) * scale),
            w = (int)(field.Width * scale),
            h = (int)(field.Height * scale),
        };
        SDL_SetTextInputArea(Handle, &area, 0);
        SDL_StartTextInput(Handle);
    }
}
