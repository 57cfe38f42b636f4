/*
 * Keeps named texts in a dictionary that is loaded once from a JSON file, with numbers stored as
 * invariant text. Changes touch only the dictionary and raise a flag. At the end of a frame, a
 * raised flag turns the whole dictionary into bytes, which wait in one slot until the write takes
 * them. Disposal runs the same step once more and waits.
 */
using System.Globalization;
using System.Text.Json;
using Pelmora.Engine.Running;

namespace Pelmora.Engine.Files;

/// <summary>
/// Small values that the game remembers on this computer, by name. They are on the disk a moment after the step that
/// changed them, so a game that is killed forgets nothing that was seen. For use on the game's own thread.
/// </summary>
public sealed class Preferences : IDisposable
{
    private readonly string _path = Path.Combine(App.Current.Settings.DataFolder, "Preferences.json");
    private readonly Dictionary<string, string> _values;
    private Task _writing = Task.CompletedTask;
    /// <summary>
    /// Shared with the write, which may take it on another thread, so both sides only exchange it;
    /// null means that the last bytes were taken.
    /// </summary>
    private byte[]? _waiting;
    private bool _isChanged;

    public Preferences()
    {
        _values = SafeFile.ReadOrCopy(_path, Parse) ?? [];
        App.Current.During(Stage.EndOfFrame, WriteWhenChanged);
    }

    public static Preferences Current => App.Current.Get<Preferences>();

    public bool Has(string name) => _values.ContainsKey(name);

    public string Get(string name, string whenAbsent = "") => _values.GetValueOrDefault(name, whenAbsent);

    /// <summary>
    /// An absent name and a text that is no whole number, such as 1.5, both give whenAbsent.
    /// </summary>
    public int Get(string name, int whenAbsent) =>
        int.TryParse(Get(name), NumberStyles.Integer, CultureInfo.InvariantCulture, out var value) ? value : whenAbsent;

    public float Get(string name, float whenAbsent) =>
        float.TryParse(Get(name), NumberStyles.Float, CultureInfo.InvariantCulture, out var value) ? value : whenAbsent;

    public void Set(string name, string value)
    {
        // Setting an equal value again, even in each frame, causes no write.
        if (_values.TryGetValue(name, out var old) && old == value)
            return;
        _values[name] = value;
        _isChanged = true;
    }

    public void Set(string name, int value) => Set(name, value.ToString(CultureInfo.InvariantCulture));
    public void Set(string name, float value) => Set(name, value.ToString(CultureInfo.InvariantCulture));

    public void Delete(string name) => _isChanged |= _values.Remove(name);

    public void DeleteAll()
    {
        _isChanged |= _values.Count > 0;
        _values.Clear();
    }

    public void Dispose()
    {
        WriteWhenChanged();
        // Blocks the calling thread, which works because Write does not need that thread to go on
        // after its await.
        _writing.Wait();
    }

    private static Dictionary<string, string> Parse(byte[] json)
    {
        try
        {
            // JSON can hold null for the whole or for a value despite the declared types, and Get
            // would then return it.
            return JsonSerializer.Deserialize<Dictionary<string, string>>(json) is { } values && !values.ContainsValue(null!)
                ? values
                : throw new InvalidDataException("it holds null");
        }
        catch (JsonException exception)
        {
            throw new InvalidDataException(exception.Message, exception);
        }
    }

    private void WriteWhenChanged()
    {
        if (!_isChanged)
            return;
        // Lowered before the write, so a failed one is not repeated until something changes again.
        _isChanged = false;
        // A write that still waits for a slow disk takes the newest values along.
        if (Interlocked.Exchange(ref _waiting, JsonSerializer.SerializeToUtf8Bytes(_values)) == null)
            _writing = Write();
    }

    private async Task Write()
    {
        try
        {
            // The bytes are fetched by a callback instead of passed in, so newer ones can still
            // replace them until it runs.
            await SafeFile.WriteLater(_path, () => Interlocked.Exchange(ref _waiting, null)!).ConfigureAwait(false);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error(
                $"{_path}: {exception.Message} The preferences are kept until the game ends, and tried again with the next change.");
        }
    }
}
