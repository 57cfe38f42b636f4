/*
 * Pairs are kept in two lists, where the value of a key stands at the key's own place. A lookup
 * searches the keys from the front, so its time grows with the table. Adding and setting both end
 * in Put, and differ only in which case their flag can refuse. After loading, the lengths of the
 * lists are compared before the table is used.
 */
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Pelmora.Frame.Collections;

/// <summary>A table for save files, which hold it as a list of keys and a list of values.</summary>
public class GenericDictionary<TKey, TValue> : IJsonOnDeserialized where TKey : notnull
{
    [JsonInclude] private readonly List<TKey> _keys = [];
    [JsonInclude] private readonly List<TValue> _values = [];

    public GenericDictionary() { }

    /// <summary>
    /// A repeated key keeps its first place and takes its last value: a=1, b=2, a=3 gives keys a, b
    /// and values 3, 2.
    /// </summary>
    public GenericDictionary(IEnumerable<KeyValuePair<TKey, TValue>> entries)
    {
        foreach (var (key, value) in entries)
            Add(key, value);
    }

    /// <summary>
    /// A new copy at each call, so a caller can remove entries while going through it.
    /// </summary>
    public IReadOnlyList<TKey> Keys => [.. _keys];
    public IReadOnlyList<TValue> Values => [.. _values];

    public bool ContainsKey(TKey key) => _keys.Contains(key);
    public bool ContainsValue(TValue value) => _values.Contains(value);

    /// <summary>The type's default when the key is absent.</summary>
    public TValue? GetValue(TKey key) => _keys.IndexOf(key) is var place and >= 0 ? _values[place] : default;

    /// <summary>
    /// With allowAdd false, an absent key is logged and the table stays as it was.
    /// </summary>
    public void SetValue(TKey key, TValue value, bool allowAdd = true)
    {
        if (allowAdd || ContainsKey(key))
            Put(key, value);
        else
            Log.Error($"Attempting to set a value for a nonexistent key: {key}, {value}");
    }

    public void Add(TKey key, TValue value, bool allowSet = true)
    {
        if (allowSet || !ContainsKey(key))
            Put(key, value);
        else
            Log.Error($"Attempting to add a key that already exists: {key}, {value}");
    }

    public void Remove(TKey key)
    {
        var place = _keys.IndexOf(key);
        if (place < 0)
            return;
        _keys.RemoveAt(place);
        // Must take the same place as the line above, or all later keys would get their
        // neighbour's value.
        _values.RemoveAt(place);
    }

    public void Clear()
    {
        _keys.Clear();
        _values.Clear();
    }

    void IJsonOnDeserialized.OnDeserialized()
    {
        // With 3 keys and 2 values, reading the third key would otherwise fail only later, in
        // GetValue.
        if (_keys.Count != _values.Count)
            throw new JsonException($"{_keys.Count} keys have {_values.Count} values.");
    }

    private void Put(TKey key, TValue value)
    {
        var place = _keys.IndexOf(key);
        if (place >= 0)
        {
            _values[place] = value;
            return;
        }

        _keys.Add(key);
        _values.Add(value);
    }
}

/// <summary>
/// Constructors are not inherited, so these start empty.
/// </summary>
public sealed class SerializableDictionaryStringInt : GenericDictionary<string, int>;
public sealed class SerializableDictionaryStringString : GenericDictionary<string, string>;
public sealed class SerializableDictionaryIntString : GenericDictionary<int, string>;
