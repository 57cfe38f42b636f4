/*
 * Puts its own window procedure in front of the one that the game's window had, and passes each
 * message on to that. An unmanaged callback has no instance, so Hear finds the object through the
 * static _current, which allows for one at a time. Without a Win32 window nothing is replaced.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Pelmora.Engine.Platform;

/// <summary>
/// When somebody logs off or shuts Windows down, it tells each window, and ends the program as soon as that has answered. So the
/// game closes before the answer.
/// </summary>
internal sealed unsafe partial class EndingSession : IDisposable
{
    private const int Procedure = -4;
    private const uint SessionEnds = 0x16;

    private static EndingSession? _current;

    private readonly nint _window;
    private readonly nint _next;
    private readonly Action _close;

    public EndingSession(Window window, Action close)
    {
        _close = close;
        _window = SDL_GetPointerProperty(SDL_GetWindowProperties(window.Handle), SDL_PROP_WINDOW_WIN32_HWND_POINTER, 0);
        if (_window == 0)
            return;
        // Set before the procedure is replaced, because Hear may be called from then on and needs
        // it.
        _current = this;
        _next = SetWindowLong(_window, Procedure, (nint)(delegate* unmanaged<nint, uint, nint, nint, nint>)&Hear);
    }

    /// <summary>
    /// The earlier procedure comes back first; with _current cleared before that, a message in
    /// between would find null in Hear.
    /// </summary>
    public void Dispose()
    {
        if (_window != 0)
            SetWindowLong(_window, Procedure, _next);
        _current = null;
    }

    [UnmanagedCallersOnly]
    private static nint Hear(nint window, uint message, nint isCertain, nint reason)
    {
        // Windows also sends this message with zero when the ending was called off, and then the
        // game plays on. The close action must have finished its work when it returns.
        if (message == SessionEnds && isCertain != 0)
            _current!._close();
        return CallWindowProc(_current!._next, window, message, isCertain, reason);
    }

    [LibraryImport("user32", EntryPoint = "SetWindowLongPtrW")]
    private static partial nint SetWindowLong(nint window, int what, nint value);

    [LibraryImport("user32", EntryPoint = "CallWindowProcW")]
    private static partial nint CallWindowProc(nint procedure, nint window, uint message, nint first, nint second);
}
