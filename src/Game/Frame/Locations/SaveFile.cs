namespace Pelmora.Frame.Locations;

/// <summary>
/// What locations leave for each other while the game runs: named records of named values. Nothing of it goes to the disk.
/// </summary>
public sealed class SaveFile
{
    /// <summary>The record that carries values to the next location.</summary>
    public const string Destination = "Destination";

    private readonly Dictionary<string, SaveRecord> _records = [];

    /// <summary>Gives the value and true; a field that is missing leaves the caller's value alone.</summary>
    public bool GetString(string record, string field, ref string value) => Get(record, field, ref value, found => found.String);
    public bool GetInt(string record, string field, ref int value) => Get(record, field, ref value, found => found.Integer);
    public bool GetFloat(string record, string field, ref float value) => Get(record, field, ref value, found => found.Float);
    public bool GetBool(string record, string field, ref bool value) => Get(record, field, ref value, found => found.Boolean);

    /// <summary>False when the field is missing and is not to be made.</summary>
    public bool SetString(string record, string field, string value, bool createIfNotPresent = true) =>
        Set(record, field, createIfNotPresent, found => found.String = value);

    public bool SetInt(string record, string field, int value, bool createIfNotPresent = true) =>
        Set(record, field, createIfNotPresent, found => found.Integer = value);

    public bool SetFloat(string record, string field, float value, bool createIfNotPresent = true) =>
        Set(record, field, createIfNotPresent, found => found.Float = value);

    public bool SetBool(string record, string field, bool value, bool createIfNotPresent = true) =>
        Set(record, field, createIfNotPresent, found => found.Boolean = value);

    /// <summary>The field, made when there is none.</summary>
    public SaveField GetField(string record, string field) => GetField(record, field, createIfNotPresent: true)!;

    public SaveField? GetField(string record, string field, bool createIfNotPresent) =>
        GetSaveLoadRecord(record, createIfNotPresent)?.GetSaveLoadField(field, createIfNotPresent);

    /// <summary>What somebody has left under the key, or else what is given, which is nothing.</summary>
    public T Get<T>(DestinationKey<T> key) => Get(key, key.Nothing);

    /// <inheritdoc cref="Get{T}(DestinationKey{T})"/>
    public T Get<T>(DestinationKey<T> key, T otherwise) =>
        GetField(Destination, key.Name, createIfNotPresent: false) is { } field ? key.Read(field) : otherwise;

    public void Set<T>(DestinationKey<T> key, T value) => key.Write(GetField(Destination, key.Name), value);

    /// <summary>The same as <see cref="Get{T}(DestinationKey{T})"/>, and nobody gets it again.</summary>
    public T Take<T>(DestinationKey<T> key)
    {
        var value = Get(key);
        key.Forget(this);
        return value;
    }

    public SaveRecord? GetSaveLoadRecord(string record, bool createIfNotPresent) =>
        _records.GetValueOrDefault(record) ?? (createIfNotPresent ? _records[record] = new() : null);

    private bool Get<T>(string record, string field, ref T value, Func<SaveField, T> read)
    {
        if (GetField(record, field, createIfNotPresent: false) is not { } found)
            return false;
        value = read(found);
        return true;
    }

    private bool Set(string record, string field, bool createIfNotPresent, Action<SaveField> write)
    {
        if (GetField(record, field, createIfNotPresent) is not { } found)
            return false;
        write(found);
        return true;
    }
}

/// <summary>Values that belong together, by their names.</summary>
public sealed class SaveRecord
{
    private readonly Dictionary<string, SaveField> _fields = [];

    public SaveField? GetSaveLoadField(string field, bool createIfNotPresent) =>
        _fields.GetValueOrDefault(field) ?? (createIfNotPresent ? _fields[field] = new() : null);
}
