using System.Globalization;

namespace Pelmora.Backend.KillSwitch;

/// <summary>
/// Stops versions of the game that must not run any more, and asks once for an update of those that are merely old.
/// </summary>
public sealed class KillSwitchManager : ManagerBase
{
    private KillSwitchOSData? _killSwitchOSData;
    private int[] _appVersion = [];

    public override IEnumerator<Step> RunInitialization() => ReadRules(InitState.Initialized);

    /// <summary>Remote configuration may have come meanwhile.</summary>
    public override IEnumerator<Step> RunSetup() => ReadRules(InitState.Complete);

    /// <summary>True when it has something to say about this version, and shows its dialog.</summary>
    public bool Check()
    {
        if (!ShouldUpdate() && !ShouldKill())
            return false;
        Managers.DialogManager.ShowAsync("UpdateAppDialog", "WidthLocked");
        return true;
    }

    public bool ShouldKill() => _killSwitchOSData is { } rules
        && (rules.KillSpecificVersions.Exists(IsVersionEqualTo) || IsVersionLessThanOrEqualTo(rules.KillVersion));

    /// <summary>Remembers that it has said yes, and does not say so again until the rules name another version.</summary>
    public bool ShouldUpdate()
    {
        if (_killSwitchOSData is not { } rules)
            return false;
        var reason = IsVersionLessThanOrEqualTo(rules.UpdateVersion)
            ? rules.UpdateVersion
            : rules.UpdateSpecificVersions.Find(IsVersionEqualTo);
        if (reason == null || HasSeenUpdateVersion(reason))
            return false;

        Managers.SaveManager.DeviceSave.VersionPromptSeen = reason.String;
        Managers.SaveManager.SaveDeviceData();
        return true;
    }

    public bool HasSeenUpdateVersion(VersionData version) => Managers.SaveManager.DeviceSave.VersionPromptSeen == version.String;
    public bool IsVersionEqualTo(VersionData version) => CompareWith(version) == 0;
    public bool IsVersionLessThanOrEqualTo(VersionData version) => CompareWith(version) <= 0;

    public void GetVersionArray(string version) =>
        _appVersion =
        [.. version.Split('.').Select(part => int.TryParse(part, CultureInfo.InvariantCulture, out var number) ? number : 0)];

    public void ParseKillSwitchData()
    {
        var data = Managers.BackendManager.GetRemoteData<KillSwitchData>();
        _killSwitchOSData = ManagerDirector.CurrentPlatform == Platform.Amazon ? null : data?.GoogleVersionData;
    }

    private IEnumerator<Step> ReadRules(InitState then)
    {
        ParseKillSwitchData();
        GetVersionArray(App.Current.Settings.Version);
        InitState = then;
        yield break;
    }

    /// <summary>A short version is compared by the parts that it has.</summary>
    private int CompareWith(VersionData version) =>
        _appVersion.Zip([version.Major, version.Minor, version.Revision], (own, other) => own.CompareTo(other))
            .FirstOrDefault(order => order != 0);
}
