namespace Pelmora.Frame.Locations;

/// <summary>Knows which version of the content belongs to which version of the game.</summary>
public sealed class GlobalData
{
    private readonly Dictionary<string, string> _dataVersions = [];

    public void AddAppVersionDataVersion(string appVersion, string dataVersion) => _dataVersions[appVersion] = dataVersion;

    /// <summary>For the game that runs.</summary>
    public string GetDataVersionForAppVersion() => _dataVersions.GetValueOrDefault(App.Current.Settings.Version, "ERROR");
}
