using System.Runtime.CompilerServices;

namespace Pelmora.Frame.Signals;

/// <summary>An event on the game's notice board, known by its name and by the kind of callback that hears it.</summary>
public abstract record SignalKey<THandler>(string Name) : IListenable<THandler> where THandler : Delegate
{
#pragma warning disable RS0030 // A component's own Listen comes here.
    void IListenable<THandler>.Add(THandler listener) => Signal.AddListener(this, listener);
#pragma warning restore RS0030
    void IListenable<THandler>.Remove(THandler listener) => Signal.RemoveListener(this, listener);

    public sealed override string ToString() => Name;
}

/// <summary>
/// An event without arguments. All events are found under this name, though each area declares its own beside the types that
/// they carry, as <see cref="FrameSignals"/> does.
/// </summary>
public sealed record SignalType([CallerMemberName] string Name = "") : SignalKey<Callback>(Name);
public sealed record SignalType<T>([CallerMemberName] string Name = "") : SignalKey<Callback<T>>(Name);
public sealed record SignalType<T, U>([CallerMemberName] string Name = "") : SignalKey<Callback<T, U>>(Name);
public sealed record SignalType<T, U, V>([CallerMemberName] string Name = "") : SignalKey<Callback<T, U, V>>(Name);
