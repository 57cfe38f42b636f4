using System.Security.Cryptography;
using System.Text.Json;
using Pelmora.Engine.Files;

namespace Pelmora.Save;

/// <summary>One of the documents that the game saves, and its file.</summary>
internal sealed class SavedDocument<T>(string name) where T : class, new()
{
    private const int LockedTries = 4;

    // Each brings something to safety that is nowhere else. Until all have succeeded, the file is not written over.
    private readonly Queue<Action> _rescues = [];
    private bool _isOutOfReach;
    private Task _writing = Task.CompletedTask;

    /// <summary>The log's words for what happens to this document.</summary>
    public required string ReadingFailed { get; init; }
    public required string ParsingFailed { get; init; }
    public required string WritingFailed { get; init; }
    public required string Creating { get; init; }

    /// <summary>A file that lacks one of these keys is an old one, and is written anew at once.</summary>
    public string[] NeededKeys { get; init; } = [];

    public string FilePath => Data.PDP_PATH + "GameSave/" + name;

    /// <summary>A new document until the file is read.</summary>
    public T Content { get; set; } = new();
    public bool IsLoaded { get; private set; }

    /// <summary>Waits for what is on its way to the disk.</summary>
    public Step Written
    {
        get
        {
            var writing = _writing;
            return Step.Until(() => writing.IsCompleted);
        }
    }

    /// <summary>Reads the document, or its last good copy, or begins a new one.</summary>
    /// <param name="write">Played when the file does not hold the document afterwards.</param>
    public IEnumerator<Step> Load(IEnumerator<Step> write)
    {
        Found? found = null;
        void Read() => found = SafeFile.Read(FilePath, Parse, Complain);

        var problem = ProblemOf(Read);
        // Programs that make backups hold a file for a moment.
        for (var tries = 0; problem != null && tries < LockedTries; tries++)
        {
            yield return Step.UnscaledSeconds(0.5f);
            problem = ProblemOf(Read);
        }

        if (problem != null)
        {
            Log.Error($"[Save Manager] {ReadingFailed}: {problem}");
            // With the copy closed too, both are likely to be good, and the next start will find them.
            _isOutOfReach = ProblemOf(() => found = SafeFile.ReadCopy(FilePath, Parse)) != null;
            _rescues.Enqueue(MoveBeside);
        }

        (Content, IsLoaded) = (found?.Document ?? new(), true);
        if (found == null)
            Log.Warning($"[Save Manager] {Creating}", isRoutine: true);
        if (found is not { IsOld: false } || problem != null)
            yield return Step.Through(write);
    }

    /// <summary>Takes the document as it is now, and ends when it is on the disk or has failed.</summary>
    public IEnumerator<Step> Write(Action? whenFailed = null)
    {
        var problem = _isOutOfReach || !IsLoaded
            ? $"{FilePath} is not written over, since it has not been read."
            : ProblemOf(Rescue);
        if (problem == null)
        {
            var text = RecordJson.WriteBytes(Content);
            var writing = _writing = SafeFile.WriteLater(FilePath, () => text, holds: true);
            yield return Written;
            problem = writing.Exception?.InnerException?.Message;
        }

        if (problem == null)
            yield break;
        Log.Error($"[Save Manager] {WritingFailed}: {problem}");
        whenFailed?.Invoke();
    }

    /// <summary>The file is not written over until what the document holds now lies in a file of its own.</summary>
    public void KeepCopyBeside()
    {
        var text = RecordJson.WriteBytes(Content);
        _rescues.Enqueue(() => Log.Message($"[Save Manager] What {FilePath} held before is kept as {WriteBeside(text)}."));
    }

    /// <summary>None when the work on files has succeeded.</summary>
    private static string? ProblemOf(Action work)
    {
        try
        {
            work();
            return null;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return exception.Message;
        }
    }

    private void Complain(byte[] text, string damage)
    {
        // An empty file is like none.
        if (text.Length > 0)
            Log.Error($"[Save Manager] {ParsingFailed}: {damage}");
    }

    private Found Parse(byte[] text)
    {
        var json = ObjectIn(text);
        T document;
        try
        {
            document = RecordJson.ReadWhole<T>(text);
        }
        catch (InvalidDataException)
        {
            // Another version of the game, most likely a later one, may keep here what this one does not know.
            _rescues.Enqueue(() => KeepBeside(text));
            if (ProblemOf(Rescue) is { } problem)
                Log.Error(
                    $"[Save Manager] {FilePath} may be of another version of the game, and could not be kept yet: {problem}");
            document = RecordJson.Read<T>(text);
        }

        // The game writes no such text, so it only counts where there is nothing better.
        if (HoldsNull(json) && SafeFile.HasCopy(FilePath))
            throw new InvalidDataException("parts of it are blank");
        return new(document, Array.Exists(NeededKeys, key => !json.TryGetProperty(key, out var value) || HoldsNull(value)));
    }

    private static JsonElement ObjectIn(ReadOnlySpan<byte> text)
    {
        try
        {
            var json = JsonElement.Parse(text.StartsWith("\uFEFF"u8) ? text[3..] : text);
            return json.ValueKind == JsonValueKind.Object
                ? json
                : throw new InvalidDataException($"{json.ValueKind} is no document.");
        }
        catch (JsonException exception)
        {
            throw new InvalidDataException(exception.Message, exception);
        }
    }

    private static bool HoldsNull(JsonElement json) => json.ValueKind switch
    {
        JsonValueKind.Object => json.EnumerateObject().Any(field => HoldsNull(field.Value)),
        JsonValueKind.Array => json.EnumerateArray().Any(HoldsNull),
        var kind => kind == JsonValueKind.Null,
    };

    private void Rescue()
    {
        for (; _rescues.TryPeek(out var rescue); _rescues.Dequeue())
            rescue();
    }

    private void KeepBeside(byte[] text) =>
        Log.Warning($"[Save Manager] {FilePath} may be of another version of the game; it is kept as {WriteBeside(text)}.");

    /// <summary>The place is named by the text, so that each version is kept once.</summary>
    private string WriteBeside(byte[] text)
    {
        var place = PlaceBeside(Convert.ToHexString(SHA256.HashData(text), 0, 6));
        if (!File.Exists(place))
            SafeFile.Write(place, text);
        return place;
    }

    private void MoveBeside()
    {
        if (!Path.Exists(FilePath))
            return;
        var place = PlaceBeside($"unread {Guid.NewGuid():N}");
        // This moves a file as well as a folder that has taken its name.
        Directory.Move(FilePath, place);
        Log.Warning($"[Save Manager] {FilePath} could not be read; it is kept as {place}.");
    }

    private string PlaceBeside(string mark) => $"{Path.ChangeExtension(FilePath, null)} {mark}.txt";

    private sealed record Found(T Document, bool IsOld);
}
