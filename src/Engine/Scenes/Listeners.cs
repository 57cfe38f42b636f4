namespace Pelmora.Engine.Scenes;

/// <summary>What a component can <see cref="Component.Listen"/> to.</summary>
public interface IListenable<in T>
{
    void Add(T listener);
    void Remove(T listener);
}

/// <summary>All that want to be told of something, in the order in which they asked.</summary>
public sealed class Listeners<T> : IListenable<T>
{
    private T[] _all = [];

    /// <summary>Each change makes a new list, so that listeners may come and go while they are told.</summary>
    public ReadOnlySpan<T> All => _all;

    public void Add(T listener) => _all = [.. _all, listener];

    public void Remove(T listener)
    {
        if (Array.LastIndexOf(_all, listener) is var place and >= 0)
            _all = [.. _all[..place], .. _all[(place + 1)..]];
    }
}

public static class Telling
{
    public static void Tell(this Listeners<Action> listeners)
    {
        foreach (var listener in listeners.All)
            listener();
    }

    public static void Tell<T>(this Listeners<Action<T>> listeners, T news)
    {
        foreach (var listener in listeners.All)
            listener(news);
    }

    public static void Tell<T, U>(this Listeners<Action<T, U>> listeners, T first, U second)
    {
        foreach (var listener in listeners.All)
            listener(first, second);
    }
}

internal interface IListening : IOwned;

internal sealed record Listening<T>(IListenable<T> Source, T Listener) : IListening
{
    public void End() => Source.Remove(Listener);
}
