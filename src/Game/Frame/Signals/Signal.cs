namespace Pelmora.Frame.Signals;

/// <summary>
/// The game's notice board: whoever wants to hear of an event registers for it, and <c>Send</c> tells them at once and in
/// order. The first handler of an event settles which arguments it carries.
/// </summary>
public static class Signal
{
    private static Dictionary<SignalType, Delegate> Table => App.Current.Get<Listeners>().ByType;

    public static void AddListener(SignalType type, Callback? handler, bool safe = true) => Add(type, handler, safe);
    public static void AddListener<T>(SignalType type, Callback<T>? handler, bool safe = true) => Add(type, handler, safe);
    public static void AddListener<T, U>(SignalType type, Callback<T, U>? handler, bool safe = true) => Add(type, handler, safe);
    public static void AddListener<T, U, V>(SignalType type, Callback<T, U, V>? handler, bool safe = true) => Add(type, handler, safe);

    public static void RemoveListener(SignalType type, Callback? handler) => Remove(type, handler);
    public static void RemoveListener<T>(SignalType type, Callback<T>? handler) => Remove(type, handler);
    public static void RemoveListener<T, U>(SignalType type, Callback<T, U>? handler) => Remove(type, handler);
    public static void RemoveListener<T, U, V>(SignalType type, Callback<T, U, V>? handler) => Remove(type, handler);

    // A delegate's list never changes once it is made, so all who were registered at the start of a delivery are told.
    public static void Send(SignalType type) => Heard<Callback>(type)?.Invoke();
    public static void Send<T>(SignalType type, T value) => Heard<Callback<T>>(type)?.Invoke(value);
    public static void Send<T, U>(SignalType type, T first, U second) => Heard<Callback<T, U>>(type)?.Invoke(first, second);
    public static void Send<T, U, V>(SignalType type, T first, U second, V third) =>
        Heard<Callback<T, U, V>>(type)?.Invoke(first, second, third);

    /// <summary>True when the event has handlers of the same kind as this one, whether or not it is among them.</summary>
    public static bool HasListenerType(SignalType type, Callback? handler)
    {
        if (!Table.TryGetValue(type, out var entry))
        {
            Log.Message($"Cannot Remove Listener. Event Table does not contain the event name: {type}");
            return false;
        }

        if (handler == null)
            Log.Warning("warning - Listener is Null");
        else if (entry is not Callback)
            Log.Warning("Warning - Type signature does not match the requested type");
        else
            return true;
        return false;
    }

    public static void ClearAllListenersForSignal(SignalType type) => Table.Remove(type);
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

    private static void Add(SignalType type, Delegate? handler, bool safe)
    {
        if (handler == null)
        {
            Log.Warning("Error - Listener Delegate is null");
            return;
        }

        var entry = Table.GetValueOrDefault(type);
        if (safe && entry != null && Array.IndexOf(entry.GetInvocationList(), handler) >= 0)
            Log.Warning($"Error - You are trying to register the same signal Listener twice: {type}-{handler.Method.Name}");
        else if (entry != null && entry.GetType() != handler.GetType())
            Log.Warning($"Error - Attempting to add listener of type: {handler.GetType()}, shoudl be type: {entry.GetType()}");
        else
            Table[type] = Delegate.Combine(entry, handler);
    }

    private static void Remove(SignalType type, Delegate? handler)
    {
        if (!Table.TryGetValue(type, out var entry))
            return;

        if (handler == null)
            Log.Warning("warning - Listener is Null");
        else if (entry.GetType() != handler.GetType())
            Log.Warning("Warning - Type signature does not match when attempting to remove listener.");
        else if (Delegate.Remove(entry, handler) is { } rest)
            Table[type] = rest;
        else
            Table.Remove(type);
    }

    private static T? Heard<T>(SignalType type) where T : Delegate
    {
        if (!Table.TryGetValue(type, out var entry))
            return null;
        // The exact kind: a callback for any object would otherwise also hear texts.
        if (entry.GetType() == typeof(T))
            return (T)entry;
        Log.Warning("Signal Error - Callback is Null.");
        return null;
    }

    private sealed class Listeners
    {
        public Dictionary<SignalType, Delegate> ByType { get; } = [];
    }
}
