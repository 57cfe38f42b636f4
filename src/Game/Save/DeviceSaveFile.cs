namespace Pelmora.Save;

/// <summary>What is remembered about this computer, whoever plays on it.</summary>
public sealed class DeviceSaveFile
{
    private const int TimestampsKept = 10;

    public int SessionCount;
    public List<long> SessionTimestamps = [];
    public bool SoundDisabled;
    public bool MusicDisabled;
    public bool LastLoadUnsuccessful;

    /// <summary>Puts the newest first.</summary>
    public void AddSessionTimestamp(long ticks)
    {
        SessionTimestamps.Insert(0, ticks);
        if (SessionTimestamps.Count > TimestampsKept)
            SessionTimestamps.RemoveAt(TimestampsKept);
        Managers.SaveManager?.SaveDeviceData();
    }
}

/// <summary>What is remembered about the program itself.</summary>
public sealed class AdminData
{
    public string LastAppVersion = "";

    /// <summary>The version that was installed first.</summary>
    public string OriginalAppVersion = "";
    public bool RatedApp;
}
