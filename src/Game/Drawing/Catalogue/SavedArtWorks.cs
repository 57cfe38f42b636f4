using System.Collections;

namespace Pelmora.Drawing.Catalogue;

/// <summary>The saved drawings of one kind, the latest first and each once.</summary>
/// <param name="beginning">what the ids of this kind begin with</param>
/// <param name="kind">its name in the log</param>
public sealed class SavedArtWorks(ArtType type, string beginning, string kind) : IReadOnlyList<ArtWorkSaveInfo>
{
    private readonly List<ArtWorkSaveInfo> _entries = [];

    public int Count => _entries.Count;
    public ArtWorkSaveInfo this[int index] => _entries[index];

    public IEnumerator<ArtWorkSaveInfo> GetEnumerator() => _entries.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public bool Takes(string id) => id.StartsWith(beginning, StringComparison.Ordinal);
    public ArtWorkSaveInfo? Find(string id) => _entries.Find(entry => entry.PageId == id);
    public void Clear() => _entries.Clear();
    public void Remove(string id) => _entries.RemoveAll(entry => entry.PageId == id);

    /// <summary>Lists the files of a folder anew, which are given the newest first.</summary>
    internal void Read(Action<List<string>> listFiles)
    {
        var files = new List<string>();
        listFiles(files);
        _entries.Clear();
        foreach (var file in files)
        {
            var id = Path.GetFileNameWithoutExtension(file);
            if (ArtWorkFiles.Describe(id, file, ColoringSerialization.GetThumbnailPath(id), type) is { } entry)
                _entries.Add(entry);
        }
    }

    /// <summary>Takes the place of an older entry for the same drawing; none when its files are missing.</summary>
    internal ArtWorkSaveInfo? Add(string id, string artPath, string thumbPath)
    {
        if (ArtWorkFiles.Describe(id, artPath, thumbPath, type) is not { } entry)
        {
            Log.Warning($"Unable to Add Artwork history. Couldn't create {kind} saveInfo for Page ID {id}.");
            return null;
        }

        Remove(id);
        var place = _entries.FindIndex(other => other.LastUpdated <= entry.LastUpdated);
        _entries.Insert(place < 0 ? Count : place, entry);
        return entry;
    }
}
