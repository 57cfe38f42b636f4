namespace Pelmora.Save;

/// <summary>The player document: all that the child has done, but for its works.</summary>
public sealed class PelmoraSaveFile
{
    public SessionRecord Session = new();
    public RewardsRecord Rewards = new();
    public MiscRecord Misc = new();
    public TimeSpan TimeOffset;
    public string LanguageId = "";
}

/// <summary>One stretch of play.</summary>
public sealed class SessionRecord
{
    public string SessionId = "";
    public bool IsFirstSession;
    public float StartTime;
    public float LastTime;

    /// <summary>In ticks of 100 ns, UTC.</summary>
    public long LastTimestamp;
    public int RewardCount;
    public int ColoringActivityCount;
    public int PetActivityCount;
    public int LabActivityCount;
    public int ArcadeActivityCount;
    public int LearningActivityCount;

    public SessionRecord Copy() => (SessionRecord)MemberwiseClone();
}

/// <summary>What the child has been given.</summary>
public sealed class RewardsRecord
{
    public int RewardsThisVersion;
}

/// <summary>Texts by key, for whatever has no record of its own.</summary>
public sealed class MiscRecord
{
    public DataSetData _dataSet = new();

    public string? GetValue(string key) => _dataSet._data.Find(entry => entry._key == key)?._value;

    public void SetValue(string key, string value)
    {
        if (_dataSet._data.Find(entry => entry._key == key) is { } known)
            known._value = value;
        else
            _dataSet._data.Add(new() { _key = key, _value = value });
    }
}

public sealed class DataSetData
{
    public List<KeyValueData> _data = [];
}

public sealed class KeyValueData
{
    public string _key = "";
    public string _value = "";
}
