using System.Runtime.InteropServices;

namespace Pelmora.Frame.Collections;

/// <summary>Several values for each key. Asking for a key that is not there adds it with an empty list.</summary>
public sealed class MultiMap<TKey, TValue> where TKey : notnull
{
    private readonly Dictionary<TKey, List<TValue>> _dictionary = [];

    public IReadOnlyCollection<TKey> Keys => _dictionary.Keys;

    public List<TValue> this[TKey key] => CollectionsMarshal.GetValueRefOrAddDefault(_dictionary, key, out _) ??= [];

    public void Add(TKey key, TValue value) => this[key].Add(value);
}
