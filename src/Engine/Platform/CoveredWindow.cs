/*
 * Opens a second connection to the X server, asks it for the visibility changes of the game's
 * window, and keeps the latest one in IsCovered. The constructor subscribes, Update has to be
 * called regularly to empty the queue, and Dispose closes the connection. Without an X11 window or
 * a connection, the handle stays zero and IsCovered stays false.
 */
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Pelmora.Engine.Platform;

/// <summary>
/// Tells when other windows hide the whole of ours on X11, where SDL does not. A locked screen is such a window, too.
/// </summary>
internal sealed unsafe partial class CoveredWindow : IDisposable
{
    private const string Library = "libX11.so.6";
    private const nint VisibilityChanges = 1 << 16;
    private const int VisibilityChanged = 15;
    private const int Hidden = 2;

    // SDL has chosen what its own connection hears.
    private readonly nint _connection;

    public CoveredWindow(SDL_Window* window)
    {
        var number = SDL_GetNumberProperty(SDL_GetWindowProperties(window), SDL_PROP_WINDOW_X11_WINDOW_NUMBER, 0);
        // Without an X11 window the first test already decides, so libX11 is not even loaded
        // there.
        if (number == 0 || (_connection = Connect(null)) == 0)
            return;
        Watch(_connection, (nint)number, VisibilityChanges);
        Send(_connection);
    }

    public bool IsCovered { get; private set; }

    public void Update()
    {
        // Taking an event blocks while the queue is empty, so each one is counted first. Of
        // several changes the last wins.
        while (_connection != 0 && CountNews(_connection) > 0)
        {
            News news;
            Take(_connection, &news);
            if (news.Kind == VisibilityChanged)
                IsCovered = news.Visibility == Hidden;
        }
    }

    public void Dispose()
    {
        if (_connection != 0)
            Disconnect(_connection);
    }

    [LibraryImport(Library, EntryPoint = "XOpenDisplay")]
    private static partial nint Connect(byte* display);

    [LibraryImport(Library, EntryPoint = "XSelectInput")]
    private static partial int Watch(nint connection, nint window, nint changes);

    [LibraryImport(Library, EntryPoint = "XFlush")]
    private static partial int Send(nint connection);

    [LibraryImport(Library, EntryPoint = "XPending")]
    private static partial int CountNews(nint connection);

    [LibraryImport(Library, EntryPoint = "XNextEvent")]
    private static partial int Take(nint connection, News* news);

    [LibraryImport(Library, EntryPoint = "XCloseDisplay")]
    private static partial int Disconnect(nint connection);

    /// <summary>
    /// Xlib writes a whole XEvent of any kind here, so the size must cover the largest: 24 longs of
    /// 8 bytes make 192. The visibility follows five fields that take 8 bytes each with padding,
    /// hence 40, and means something only for that kind of event.
    /// </summary>
    [StructLayout(LayoutKind.Explicit, Size = 192)]
    private struct News
    {
        [FieldOffset(0)]
        public int Kind;

        [FieldOffset(40)]
        public int Visibility;
    }
}
