namespace Pelmora.Frame.Locations;

/// <summary>
/// What locations leave for each other while the game runs: named records of named values. Nothing of it goes to the disk.
/// </summary>
public sealed class SaveFile
{
    /// <summary>The record that carries values to the next location.</summary>
    public const string Destination = "Destination";

    private readonly Dictionary<(string Record, string Field), SaveField> _fields = [];

    /// <summary>Gives the value and true; a field that is missing leaves the caller's value alone.</summary>
    public bool GetString(string record, string field, ref string value) => Get(record, field, ref value, found => found.String);
    public bool GetInt(string record, string field, ref int value) => Get(record, field, ref value, found => found.Integer);
    public bool GetFloat(string record, string field, ref float value) => Get(record, field, ref value, found => found.Float);
    public bool GetBool(string record, string field, ref bool value) => Get(record, field, ref value, found => found.Boolean);

    public void SetString(string record, string field, string value) => GetField(record, field).String = value;
    public void SetInt(string record, string field, int value) => GetField(record, field).Integer = value;
    public void SetFloat(string record, string field, float value) => GetField(record, field).Float = value;
    public void SetBool(string record, string field, bool value) => GetField(record, field).Boolean = value;

    /// <summary>The field, made when there is none.</summary>
    public SaveField GetField(string record, string field)
    {
        if (!_fields.TryGetValue((record, field), out var found))
            _fields[(record, field)] = found = new();
        return found;
    }

    private bool Get<T>(string record, string field, ref T value, Func<SaveField, T> read)
    {
        if (!_fields.TryGetValue((record, field), out var found))
            return false;
        value = read(found);
        return true;
    }
}

/// <summary>One value. Reading it as another kind than was written gives that kind's empty value and leaves it so.</summary>
public sealed class SaveField
{
    private object _value = "";

    public string String { get => Read(""); set => _value = value; }
    public int Integer { get => Read(0); set => _value = value; }
    public float Float { get => Read(0f); set => _value = value; }
    public bool Boolean { get => Read(false); set => _value = value; }

    private T Read<T>(T empty) where T : notnull
    {
        if (_value is not T)
            _value = empty;
        return (T)_value;
    }
}
