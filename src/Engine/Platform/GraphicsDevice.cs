using System.Collections.Concurrent;
using Pelmora.Engine.Drawing;
using SDL;
using Silk.NET.OpenGL;
using static SDL.SDL3;

namespace Pelmora.Engine.Platform;

/// <summary>The graphics card: OpenGL 3.3 on a window, or without one when pictures are only read back.</summary>
public sealed unsafe class GraphicsDevice : IDisposable
{
    private readonly ConcurrentQueue<CardResource> _unused = [];
    private readonly SDL_GLContextState* _context;
    private readonly SDL_Window* _window;
    private readonly bool _ownsWindow;
    private readonly bool _canReleaseCompiler;
    private readonly DrawnFences? _fences;
    private uint _drawnInto;

    private GraphicsDevice(SDL_Window* window, bool ownsWindow)
    {
        _window = window;
        _ownsWindow = ownsWindow;
        _context = SDL_GL_CreateContext(window);
        if (_context == null)
        {
            if (ownsWindow)
                SDL_DestroyWindow(window);
            throw Unavailable();
        }

        Gl = GL.GetApi(static name => SDL_GL_GetProcAddress(name));
        Name = Gl.GetStringS(StringName.Renderer);
        IsSoftware = Name.Contains("llvmpipe", StringComparison.OrdinalIgnoreCase)
            || Name.Contains("softpipe", StringComparison.OrdinalIgnoreCase)
            || Name.Contains("software", StringComparison.OrdinalIgnoreCase)
            || Name.Contains("Basic Render", StringComparison.OrdinalIgnoreCase);
        MaxSamples = Gl.GetInteger(GLEnum.MaxSamples);
        MaxTextureSize = Gl.GetInteger(GetPName.MaxTextureSize);
        if (IsSoftware)
            _fences = new(Gl);
        _canReleaseCompiler = IsSoftware && Gl.IsExtensionPresent("GL_ARB_ES2_compatibility");
    }

    /// <summary>What the card calls itself.</summary>
    public string Name { get; }

    /// <summary>The processor draws, because there is no card or no driver for it.</summary>
    public bool IsSoftware { get; }
    public bool HasWindow => !_ownsWindow;

    /// <summary>All that it was told to draw so far.</summary>
    public (long Triangles, long Draws) Drawn { get; private set; }

    internal GL Gl { get; }
    internal Painter Painter => field ??= new(this);
    internal int MaxSamples { get; }
    internal int MaxTextureSize { get; }

    /// <summary>Where the game's picture goes in the window.</summary>
    internal PixelArea Shown { get; set; }
    internal bool HasBars { get; set; }

    private static bool HasDesktop =>
        (Environment.GetEnvironmentVariable("DISPLAY") ?? Environment.GetEnvironmentVariable("WAYLAND_DISPLAY")) != null;

    /// <summary>To be called before the window is made, which needs the flag for OpenGL.</summary>
    public static void PrepareWindow()
    {
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GL_CONTEXT_PROFILE_CORE);
        // A Mac offers nothing newer than 2.1 without this.
        if (OperatingSystem.IsMacOS())
            SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_FLAGS, (int)SDL_GL_CONTEXT_FORWARD_COMPATIBLE_FLAG);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DOUBLEBUFFER, 1);
    }

    /// <summary>Draws into a window; throws <see cref="GraphicsUnavailableException"/> when the computer cannot.</summary>
    public static GraphicsDevice Create(SDL_Window* window)
    {
        var device = new GraphicsDevice(window, false);
        SDL_GL_SetSwapInterval(1);
        return device;
    }

    /// <summary>Draws without a screen, for tests and for pictures of the game.</summary>
    public static GraphicsDevice CreateOffscreen()
    {
        if ((SDL_WasInit(SDL_InitFlags.SDL_INIT_VIDEO) & SDL_InitFlags.SDL_INIT_VIDEO) != 0)
            return CreateHidden();

        // The driver that needs no desktop rests on EGL, which only Linux has. Elsewhere a window that is never shown serves.
        if (!OperatingSystem.IsLinux())
            return CreateHidden("windows,cocoa");
        try
        {
            return CreateHidden("offscreen");
        }
        catch (GraphicsUnavailableException) when (HasDesktop)
        {
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
            return CreateHidden("x11,wayland");
        }
    }

    /// <summary>Waits until everything is drawn that the card was told to draw, for whoever measures time.</summary>
    public void Finish()
    {
        Flush();
        Gl.Finish();
        FinishCount++;
    }

    /// <summary>How often everybody has waited for the card so far.</summary>
    internal int FinishCount { get; private set; }

    /// <summary>Draws there from now on, or takes pixels from there; 0 is the window.</summary>
    internal void Bind(FramebufferTarget target, uint framebuffer)
    {
        var isToRead = target == FramebufferTarget.ReadFramebuffer;
        if (isToRead || framebuffer != _drawnInto)
            Flush();
        if (!isToRead)
            _drawnInto = framebuffer;
        Gl.BindFramebuffer(target, framebuffer);
    }

    /// <summary>Has a processor that draws begin with what it was told so far. A card needs no telling.</summary>
    internal void Flush() => _fences?.Hold();

    /// <summary>From the corners that are bound.</summary>
    internal void DrawTriangles(int firstIndex, int count)
    {
        Gl.DrawElements(PrimitiveType.Triangles, (uint)count, DrawElementsType.UnsignedInt, (void*)(firstIndex * sizeof(int)));
        Drawn = (Drawn.Triangles + count / 3, Drawn.Draws + 1);
    }

    /// <summary>Takes the thread's drawing over from another device.</summary>
    internal void Activate() => SDL_GL_MakeCurrent(_window, _context);

    /// <summary>Makes the window black where the game's picture will not cover it.</summary>
    internal void PaintBars()
    {
        if (!HasBars)
            return;
        Bind(FramebufferTarget.Framebuffer, 0);
        Gl.Disable(EnableCap.ScissorTest);
        Gl.ClearColor(0, 0, 0, 1);
        Gl.Clear(ClearBufferMask.ColorBufferBit);
    }

    /// <summary>Shows what was drawn into the window.</summary>
    internal void Present()
    {
        Flush();
        SDL_GL_SwapWindow(_window);
    }

    /// <summary>Any thread may call this; the card is told at the next frame.</summary>
    internal void Release(CardResource resource) => _unused.Enqueue(resource);

    /// <summary>
    /// What the compiler of shaders knows by heart takes 6 MB of the program's own memory. It comes back by itself.
    /// </summary>
    internal void ReleaseCompiler()
    {
        if (_canReleaseCompiler)
            Gl.ReleaseShaderCompiler();
    }

    internal void DeleteUnused()
    {
        while (_unused.TryDequeue(out var resource))
        {
            switch (resource.Kind)
            {
                case CardResourceKind.Texture:
                    Gl.DeleteTexture(resource.Id);
                    break;
                case CardResourceKind.Buffer:
                    Gl.DeleteBuffer(resource.Id);
                    break;
                case CardResourceKind.VertexArray:
                    Gl.DeleteVertexArray(resource.Id);
                    break;
                case CardResourceKind.Framebuffer:
                    Gl.DeleteFramebuffer(resource.Id);
                    break;
                case CardResourceKind.Renderbuffer:
                    Gl.DeleteRenderbuffer(resource.Id);
                    break;
                case CardResourceKind.Program:
                    Gl.DeleteProgram(resource.Id);
                    break;
            }
        }
    }

    public void Dispose()
    {
        SDL_GL_DestroyContext(_context);
        if (_ownsWindow)
            SDL_DestroyWindow(_window);
    }

    internal static GraphicsUnavailableException Unavailable()
    {
        var cure = OperatingSystem.IsLinux() ? "Mesa (on Debian and Ubuntu: libegl1, libgl1 and libgl1-mesa-dri)"
            : OperatingSystem.IsMacOS() ? "the latest update of macOS"
            : "the driver of your graphics card";
        return new($"This computer offers no OpenGL 3.3 to draw with ({SDL_GetError()}), so install {cure} and try again.");
    }

    /// <param name="drivers">of which the first that works is taken</param>
    private static GraphicsDevice CreateHidden(string drivers)
    {
        SDL_SetHintWithPriority(SDL_HINT_VIDEO_DRIVER, drivers, SDL_HintPriority.SDL_HINT_OVERRIDE);
        // On a Mac it would otherwise appear in the dock and take the keyboard.
        SDL_SetHint(SDL_HINT_MAC_BACKGROUND_APP, "1"u8);
        // Ctrl+C is to end a build or a test; nobody here reads the wish to close that it would be turned into.
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1"u8);
        return SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO) ? CreateHidden() : throw Unavailable();
    }

    private static GraphicsDevice CreateHidden()
    {
        PrepareWindow();
        var window = SDL_CreateWindow("Pelmora"u8, 16, 16, SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_HIDDEN);
        return window == null ? throw Unavailable() : new(window, true);
    }
}

/// <summary>There is no way to draw on this computer; the message says what to do about it.</summary>
public sealed class GraphicsUnavailableException(string message) : Exception(message);

internal enum CardResourceKind
{
    Texture,
    Buffer,
    VertexArray,
    Framebuffer,
    Renderbuffer,
    Program,
}

internal readonly record struct CardResource(CardResourceKind Kind, uint Id);
