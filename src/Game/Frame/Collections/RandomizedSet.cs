namespace Pelmora.Frame.Collections;

/// <summary>Hands out its options in random order, each once before any comes again, and never the same twice running.</summary>
public sealed class RandomizedSet<T>
{
    private readonly Chance _chance;
    private readonly T[] _options;
    private readonly List<T> _queue;
    private T? _lastItem;

    public RandomizedSet(IEnumerable<T> options, int? seed = null)
    {
        _chance = new(seed ?? App.Current.Get<Chance>().Range(0, int.MaxValue));
        _options = [.. options];
        _queue = [.. _options];
    }

    public T Next()
    {
        var isRefilled = _queue.Count == 0;
        if (isRefilled)
            _queue.AddRange(_options);

        // One place is left free, so that there is always another option after the one that was last.
        var place = _chance.Range(0, isRefilled && _queue.Count > 1 ? _queue.Count - 1 : _queue.Count);
        if (isRefilled && _queue.Count > 1 && EqualityComparer<T>.Default.Equals(_queue[place], _lastItem))
            place++;
        _lastItem = _queue[place];
        _queue.RemoveAt(place);
        return _lastItem;
    }
}
