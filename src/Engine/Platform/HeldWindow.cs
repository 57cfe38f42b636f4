using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Pelmora.Engine.Platform;

/// <summary>
/// While a hand holds the title bar or an edge of the window, Windows and macOS keep the program that asks for events until it
/// lets go. Only a watch on SDL's events is then told when it is time for a frame.
/// </summary>
internal sealed unsafe class HeldWindow : IDisposable
{
    private readonly Action _play;
    private readonly GCHandle _self;

    public HeldWindow(Action play)
    {
        _play = play;
        _self = GCHandle.Alloc(this);
        SDL_AddEventWatch(&Hear, GCHandle.ToIntPtr(_self));
    }

    public void Dispose()
    {
        SDL_RemoveEventWatch(&Hear, GCHandle.ToIntPtr(_self));
        _self.Free();
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static SDLBool Hear(nint self, SDL_Event* happened)
    {
        if (happened->Type == SDL_EventType.SDL_EVENT_WINDOW_EXPOSED && happened->window.data1 == 1)
            ((HeldWindow)GCHandle.FromIntPtr(self).Target!)._play();
        return true;
    }
}
