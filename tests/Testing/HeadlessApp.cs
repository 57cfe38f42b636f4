using System.Diagnostics;
using System.Reflection;
using System.Text;
using Pelmora.Engine.Content;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Testing;

/// <summary>
/// The real engine without a window: real files in a temporary folder, seeded chance, a clock that only the test moves.
/// An error or a warning in the log that the test did not expect fails it at the end.
/// </summary>
public class HeadlessApp : IDisposable
{
    private readonly List<string> _log = [];
    private readonly List<string> _errors = [];
    private readonly List<string> _warnings = [];
    private readonly Dictionary<string, string> _places = [];

    private readonly bool _isTemporary;

    public HeadlessApp(int seed = 1, string contentFolder = "", params Assembly[] assemblies)
        : this(new()
        {
            DataFolder = "",
            ContentFolder = contentFolder,
            Seed = seed,
            Assemblies = [Assembly.GetCallingAssembly(), .. assemblies],
            ThrowFailures = true,
        })
    {
    }

    /// <summary>Plays in a new folder, which is gone afterwards, unless the settings name one.</summary>
    protected HeadlessApp(AppSettings settings)
    {
        _isTemporary = settings.DataFolder.Length == 0;
        DataFolder = _isTemporary
            ? Path.Combine(Path.GetTempPath(), "pelmora-test-" + Guid.NewGuid().ToString("N"))
            : settings.DataFolder;
        // A test that fails while it sets up its game should not take all later ones with it.
        if (App.IsRunning)
            App.Current.Dispose();
        Log.Logged += Hear;
        Log.Complained += HearComplaint;
        App = new(settings with { DataFolder = DataFolder });
        MainLoop.Current.WaitsForAnswers = true;
        App.Clock.SetUtc(new DateTime(2026, 3, 1, 10, 0, 0));
    }

    public App App { get; }
    public string DataFolder { get; }
    public IReadOnlyList<string> Logged => _log;

    /// <summary>Adds a source file to the content, as it would stand in the content folder.</summary>
    public void Write(string path, string text) =>
        App.Get<Assets>()
            .Put(new(AssetFile.KindOf(path, text), Path.GetFileNameWithoutExtension(path), path, Encoding.UTF8.GetBytes(text)));

    public Node Spawn(string template, Node? parent = null) =>
        (App.Get<Assets>().Find<Template>(template) ?? throw new ArgumentException($"no template '{template}'")).Spawn(parent);

    public void Advance(float seconds) => Step((int)MathF.Round(seconds * 60));

    public virtual void Step(int count = 1)
    {
        for (; count > 0; count--)
            App.Step();
    }

    /// <summary>Takes an error out of the log that the test wanted to see; fails when there is none with this text.</summary>
    public string ExpectError(string containing)
    {
        var error = _errors.Find(line => line.Contains(containing, StringComparison.Ordinal))
            ?? throw new InvalidOperationException($"No error says '{containing}'. Logged: {string.Join('\n', _log)}");
        _errors.Remove(error);
        return error;
    }

    /// <summary>
    /// Takes the warnings with this text out of the log, and tells how many there were; fails when there is none.
    /// </summary>
    public int ExpectWarning(string containing)
    {
        lock (_log)
        {
            return _warnings.RemoveAll(line => line.Contains(containing, StringComparison.Ordinal)) is var count and > 0
                ? count
                : throw new InvalidOperationException($"No warning says '{containing}'. Logged: {string.Join('\n', _log)}");
        }
    }

    /// <summary>All errors and warnings that nobody has expected so far; they fail nothing any more.</summary>
    public IReadOnlyList<string> TakeComplaints()
    {
        lock (_log)
        {
            string[] complaints = [.. _errors, .. _warnings];
            _errors.Clear();
            _warnings.Clear();
            return complaints;
        }
    }

    public virtual void Dispose()
    {
        try
        {
            App.Dispose();
        }
        finally
        {
            Log.Logged -= Hear;
            Log.Complained -= HearComplaint;
            if (_isTemporary && Directory.Exists(DataFolder))
                Directory.Delete(DataFolder, true);
        }

        GC.SuppressFinalize(this);
        if (TakeComplaints() is { Count: > 0 } complaints)
            throw new InvalidOperationException("Nobody expected these errors and warnings:"
                + string.Concat(complaints.Select(line => $"\n{line}  ({_places[line]})")));
    }

    private void Hear(LogLevel level, string line)
    {
        lock (_log)
            _log.Add(line);
    }

    private void HearComplaint(LogLevel level, string line)
    {
        lock (_log)
        {
            (level == LogLevel.Error ? _errors : _warnings).Add(line);
            if (!_places.ContainsKey(line))
                _places[line] = WhoLogs();
        }
    }

    /// <summary>The line that logs and those of other files that led there: the mistake is seldom where it is noticed.</summary>
    private static string WhoLogs() => string.Join(" < ", new StackTrace(fNeedFileInfo: true).GetFrames()
        .Select(frame => (File: Path.GetFileName(frame.GetFileName()), Line: frame.GetFileLineNumber()))
        .Where(place => place.File is not (null or "Log.cs" or "HeadlessApp.cs"))
        .DistinctBy(place => place.File).Take(4).Select(place => $"{place.File}:{place.Line}"));
}
