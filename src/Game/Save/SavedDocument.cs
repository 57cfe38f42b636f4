using System.Text.Json;
using Pelmora.Engine.Files;

namespace Pelmora.Save;

/// <summary>One of the documents that the game saves, and its file.</summary>
internal sealed class SavedDocument<T>(string name) where T : class, new()
{
    private const int LockedTries = 4;

    // The file holds what is nowhere else and could not be brought to safety.
    private bool _isLocked;

    /// <summary>The log's words for what happens to this document.</summary>
    public required string ReadingFailed { get; init; }
    public required string ParsingFailed { get; init; }
    public required string WritingFailed { get; init; }
    public required string Creating { get; init; }

    public string FilePath => Data.PDP_PATH + "GameSave/" + name;

    /// <summary>A new document until the file is read.</summary>
    public T Content { get; set; } = new();
    public bool IsLoaded { get; private set; }

    /// <summary>Reads the document, or the last good version of it, or begins a new one.</summary>
    public IEnumerator<Step> Load()
    {
        T? found;
        string problem;
        // Programs that make backups hold a file for a moment.
        for (var tries = 0; !TryRead(out found, out problem) && tries < LockedTries; tries++)
            yield return Step.UnscaledSeconds(0.5f);
        if (problem.Length > 0)
        {
            Log.Error($"[Save Manager] {ReadingFailed}: {problem}");
            found = ReadVersionBefore();
        }

        (Content, IsLoaded) = (found ?? new(), true);
        if (found != null)
            yield break;
        Log.Warning($"[Save Manager] {Creating}");
        yield return Step.Through(Write());
    }

    /// <summary>Takes the document as it is now, and ends when it is on the disk or has failed.</summary>
    public IEnumerator<Step> Write(Action? whenFailed = null)
    {
        var writing = _isLocked || !IsLoaded
            ? Task.FromException(new IOException($"{FilePath} is not written over, since it may hold what is nowhere else."))
            : WriteLater(RecordJson.WriteBytes(Content));
        yield return Step.Until(() => writing.IsCompleted);
        if (writing.Exception?.InnerException is not { } problem)
            yield break;
        Log.Error($"[Save Manager] {WritingFailed}: {problem.Message}");
        whenFailed?.Invoke();
    }

    private Task WriteLater(byte[] text) => SafeFile.WriteLater(FilePath, () => text);

    /// <summary>False when the file cannot be opened; it may still be good.</summary>
    private bool TryRead(out T? found, out string problem)
    {
        (found, problem) = (null, "");
        try
        {
            found = SafeFile.Read(FilePath, Parse);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            problem = exception.Message;
        }

        return problem.Length == 0;
    }

    /// <summary>Moves a file away that cannot be opened, so that the version before takes its place.</summary>
    private T? ReadVersionBefore()
    {
        try
        {
            File.Move(FilePath, PlaceBeside());
            _isLocked = !TryRead(out var found, out _);
            return found;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            _isLocked = true;
            return null;
        }
    }

    private T Parse(byte[] text)
    {
        try
        {
            return RecordJson.ReadWhole<T>(text);
        }
        catch (InvalidDataException exception)
        {
            // Another version of the game, most likely a later one, may keep here what this one does not know.
            if (IsJson(text))
                KeepBeside(text);
            else
                Log.Error($"[Save Manager] {ParsingFailed}: {exception.Message}");
        }

        return RecordJson.Read<T>(text);
    }

    private void KeepBeside(byte[] text)
    {
        var place = PlaceBeside();
        try
        {
            if (!File.Exists(place))
                SafeFile.Write(place, text);
            Log.Warning($"[Save Manager] {FilePath} is of another version of the game; it is kept as {place}.");
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error($"[Save Manager] {FilePath} is of another version of the game, and could not be kept: {exception.Message}");
            _isLocked = true;
        }
    }

    private static bool IsJson(byte[] text)
    {
        try
        {
            using var json = JsonDocument.Parse(text);
            return json.RootElement.ValueKind == JsonValueKind.Object;
        }
        catch (JsonException)
        {
            return false;
        }
    }

    /// <summary>A place for the file as it is, named by when it was written, so that each version is kept once.</summary>
    private string PlaceBeside() =>
        $"{Path.ChangeExtension(FilePath, null)} {File.GetLastWriteTimeUtc(FilePath):yyyy-MM-dd HH.mm.ss}.txt";
}
