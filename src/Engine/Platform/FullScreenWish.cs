using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Pelmora.Engine.Platform;

/// <summary>
/// Asks the window manager on X11 to let a window fill its monitor, or to stop it. SDL, which takes all monitors for one there,
/// would move it to the first of them.
/// </summary>
internal static unsafe partial class FullScreenWish
{
    private const string Library = "libX11.so.6";
    private const int Message = 33;
    private const nint ToWindowManager = 1 << 19 | 1 << 20;
    private const nint FromProgram = 1;

    /// <summary>False where there is no X11 to ask.</summary>
    public static bool Send(SDL_Window* window, bool isFullScreen)
    {
        var number = SDL_GetNumberProperty(SDL_GetWindowProperties(window), SDL_PROP_WINDOW_X11_WINDOW_NUMBER, 0);
        if (number == 0)
            return false;

        var connection = SDL_GetPointerProperty(SDL_GetWindowProperties(window), SDL_PROP_WINDOW_X11_DISPLAY_POINTER, 0);
        var wish = new Wish
        {
            Kind = Message,
            Window = (nint)number,
            About = NumberOf(connection, "_NET_WM_STATE", 0),
            BitsOfEach = 32,
            Begins = isFullScreen ? 1 : 0,
            State = NumberOf(connection, "_NET_WM_STATE_FULLSCREEN", 0),
            Sender = FromProgram,
        };
        Send(connection, RootOf(connection), 0, ToWindowManager, &wish);
        return true;
    }

    [LibraryImport(Library, EntryPoint = "XInternAtom", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint NumberOf(nint connection, string name, int onlyIfThere);

    [LibraryImport(Library, EntryPoint = "XDefaultRootWindow")]
    private static partial nint RootOf(nint connection);

    [LibraryImport(Library, EntryPoint = "XSendEvent")]
    private static partial int Send(nint connection, nint window, int propagates, nint receivers, Wish* wish);

    [StructLayout(LayoutKind.Explicit, Size = 192)]
    private struct Wish
    {
        [FieldOffset(0)]
        public int Kind;

        [FieldOffset(32)]
        public nint Window;

        [FieldOffset(40)]
        public nint About;

        [FieldOffset(48)]
        public int BitsOfEach;

        [FieldOffset(56)]
        public nint Begins;

        [FieldOffset(64)]
        public nint State;

        [FieldOffset(80)]
        public nint Sender;
    }
}
