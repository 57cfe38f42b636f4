namespace Pelmora.Save;

/// <summary>
/// How the things in the world were left: a number, a text or a place for each, by its own id. The game writes it every few
/// seconds while it plays.
/// </summary>
public sealed class WorldSaveFile
{
    public List<WorldIntEntry> WorldInts = [];
    public List<WorldStringEntry> WorldStrings = [];
    public List<WorldVectorEntry> WorldVectors = [];

    /// <summary>Page ids of the pixel pictures that stand in the world, the oldest first.</summary>
    public List<string> PixelArtSaves = [];

    /// <summary>Adding what is there sets its value; updating what is not there does nothing. So with all three kinds.</summary>
    public void AddWorldIntEntry(string id, int value) => FindOrAdd(WorldInts, id).EntryValue = value;
    public void UpdateWorldIntEntry(string id, int value) => Find(WorldInts, id)?.EntryValue = value;
    public void RemoveWorldIntEntry(string id) => WorldInts.RemoveAll(entry => entry.Id == id);
    public int GetWorldIntForId(string id) => Find(WorldInts, id)?.EntryValue ?? 0;
    public bool HasIntEntryForId(string id) => Find(WorldInts, id) != null;

    public void AddWorldStringEntry(string id, string value) => FindOrAdd(WorldStrings, id).EntryValue = value;
    public void UpdateWorldStringEntry(string id, string value) => Find(WorldStrings, id)?.EntryValue = value;
    public void RemoveWorldStringEntry(string id) => WorldStrings.RemoveAll(entry => entry.Id == id);
    public string GetWorldStringForId(string id) => Find(WorldStrings, id)?.EntryValue ?? "";
    public bool HasStringEntryForId(string id) => Find(WorldStrings, id) != null;

    public void AddWorldVectorEntry(string id, Vector3 value) => FindOrAdd(WorldVectors, id).EntryValue = value;
    public void UpdateWorldVectorEntry(string id, Vector3 value) => Find(WorldVectors, id)?.EntryValue = value;
    public void RemoveWorldVectorEntry(string id) => WorldVectors.RemoveAll(entry => entry.Id == id);
    public Vector3 GetWorldVectorForId(string id) => Find(WorldVectors, id)?.EntryValue ?? Vector3.Zero;
    public bool HasVectorEntryForId(string id) => Find(WorldVectors, id) != null;

    // A loop, since many things ask every second.
    private static T? Find<T>(List<T> entries, string id) where T : WorldEntry
    {
        foreach (var entry in entries)
        {
            if (entry.Id == id)
                return entry;
        }

        return null;
    }

    private static T FindOrAdd<T>(List<T> entries, string id) where T : WorldEntry, new()
    {
        if (Find(entries, id) is { } known)
            return known;
        var added = new T { Id = id };
        entries.Add(added);
        return added;
    }
}

public abstract class WorldEntry
{
    public string Id = "";
}

public sealed class WorldIntEntry : WorldEntry
{
    public int EntryValue;
}

public sealed class WorldStringEntry : WorldEntry
{
    public string EntryValue = "";
}

public sealed class WorldVectorEntry : WorldEntry
{
    public float x;
    public float y;
    public float z;

    public Vector3 EntryValue
    {
        get => new(x, y, z);
        set => (x, y, z) = (value.X, value.Y, value.Z);
    }
}
