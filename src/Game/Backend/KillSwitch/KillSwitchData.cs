namespace Pelmora.Backend.KillSwitch;

/// <summary>Versions of the game that are stopped, or asked to update.</summary>
public sealed class KillSwitchData : DataFile
{
    public KillSwitchOSData AppleVersionData = new();

    /// <summary>The rules that this build follows.</summary>
    public KillSwitchOSData GoogleVersionData = new();
}

public sealed class KillSwitchOSData
{
    public List<VersionData> KillSpecificVersions = [];
    public List<VersionData> UpdateSpecificVersions = [];

    /// <summary>These two hold for all earlier versions too.</summary>
    public VersionData KillVersion = new();
    public VersionData UpdateVersion = new();
}

public sealed class VersionData()
{
    public int Major;
    public int Minor;
    public int Revision;

    public VersionData(int major, int minor, int revision) : this() => (Major, Minor, Revision) = (major, minor, revision);

    public string String => FormattableString.Invariant($"{Major}.{Minor}.{Revision}");
}
