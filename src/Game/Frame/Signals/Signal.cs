namespace Pelmora.Frame.Signals;

/// <summary>
/// The game's notice board: whoever wants to hear of an event registers for it, and <c>Send</c> tells them at once and in
/// order. A component registers with its own <c>Listen</c>, and need not take itself off again.
/// </summary>
public static class Signal
{
    private static Dictionary<object, Delegate> Table => App.Current.Get<Board>().ByType;

    /// <param name="safe">refuses a handler that is registered already</param>
    public static void AddListener<THandler>(SignalKey<THandler> type, THandler? handler, bool safe = true)
        where THandler : Delegate
    {
        var entry = Table.GetValueOrDefault(type);
        if (handler == null)
            Log.Warning("Error - Listener Delegate is null");
        else if (safe && entry != null && Array.IndexOf(entry.GetInvocationList(), handler) >= 0)
            Log.Warning($"Error - You are trying to register the same signal Listener twice: {type}-{handler.Method.Name}");
        else
            Table[type] = Delegate.Combine(entry, handler);
    }

    public static void RemoveListener<THandler>(SignalKey<THandler> type, THandler? handler) where THandler : Delegate
    {
        if (!Table.TryGetValue(type, out var entry))
            return;

        if (handler == null)
            Log.Warning("warning - Listener is Null");
        else if (Delegate.Remove(entry, handler) is { } rest)
            Table[type] = rest;
        else
            Table.Remove(type);
    }

    // A delegate's list never changes once it is made, so all who were registered at the start of a delivery are told.
    public static void Send(SignalType type) => Heard(type)?.Invoke();
    public static void Send<T>(SignalType<T> type, T value) => Heard(type)?.Invoke(value);
    public static void Send<T, U>(SignalType<T, U> type, T first, U second) => Heard(type)?.Invoke(first, second);
    public static void Send<T, U, V>(SignalType<T, U, V> type, T first, U second, V third) =>
        Heard(type)?.Invoke(first, second, third);

    /// <summary>True when the event has handlers, whether or not this one is among them.</summary>
    public static bool HasListenerType(SignalType type, Callback? handler)
    {
        if (!Table.ContainsKey(type))
            Log.Message($"Cannot Remove Listener. Event Table does not contain the event name: {type}");
        else if (handler == null)
            Log.Warning("warning - Listener is Null");
        else
            return true;
        return false;
    }

    public static void ClearAllListenersForSignal<THandler>(SignalKey<THandler> type) where THandler : Delegate =>
        Table.Remove(type);
    public static void ClearAll() => Table.Clear();

    /// <summary>Everybody who listens, for the developer's eyes.</summary>
    public static string RegisteredListeners()
    {
        var text = new System.Text.StringBuilder("-------------- SIGNAL LISTENERS -------------\n\n");
        foreach (var (type, entry) in Table)
        {
            text.Append($"    {type} - {entry.GetType()}\n");
            foreach (var handler in entry.GetInvocationList())
                text.Append($"         {handler.Target} / {handler.Method}\n");
        }

        return text.ToString();
    }

    private static THandler? Heard<THandler>(SignalKey<THandler> type) where THandler : Delegate =>
        (THandler?)Table.GetValueOrDefault(type);

    private sealed class Board
    {
        public Dictionary<object, Delegate> ByType { get; } = [];
    }
}
