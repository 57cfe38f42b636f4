namespace Pelmora.Save;

/// <summary>How a habitat was left, or how it is at first.</summary>
public sealed class HabitatSaveData : DataFile
{
    public List<HabitatObjectData> Objects = [];
    public List<HabitatTouchableData> Touchables = [];

    public void Print() =>
        Log.Message(string.Join("\n    ", Objects.Select(obj => obj.ToString()).Prepend("---- Habitat Save Data ----")));
}

/// <summary>What a habitat remembers of one of its toys.</summary>
public sealed class HabitatObjectData
{
    /// <summary>The id of its template.</summary>
    public string Prefab = "";

    /// <summary>The name of its spawn set, if it has one.</summary>
    public string Spawner = "";
    public Vector3 Position;

    /// <summary>Written, but not brought back.</summary>
    public Vector3 Orientation;

    /// <summary>Only its own kind knows what this means.</summary>
    public string StateData = "";

    /// <summary>Another toy has made it, so it does not come back.</summary>
    public bool FromSpawner;

    public HabitatObjectData() { }

    public HabitatObjectData(string prefab, Vector3 position, Vector3 orientation, string stateData,
        bool fromSpawner, string spawner) =>
        (Prefab, Position, Orientation, StateData, FromSpawner, Spawner) =
        (prefab, position, orientation, stateData, fromSpawner, spawner);

    public override string ToString() =>
        FormattableString.Invariant($"{Prefab} - at: ({Position.X:0.00}, {Position.Y:0.00}, {Position.Z:0.00})");
}
