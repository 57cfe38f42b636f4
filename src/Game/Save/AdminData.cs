using System.Globalization;
using System.Text;
using System.Text.Json.Serialization;
using Pelmora.Engine.Files;

namespace Pelmora.Save;

/// <summary>What is remembered about the grown-ups and the program itself, and is no play.</summary>
public sealed class AdminData
{
    private const string TimeForm = "yyyy-MM-ddTHH:mm:ss.fff";

    [JsonInclude] private string m_lastModified = DateTime.MinValue.ToString(TimeForm, CultureInfo.InvariantCulture);
    [JsonInclude] private List<string> m_memberNames = [];
    [JsonInclude] private bool _hasRatedApp;
    [JsonInclude] private string _lastAppVersion = "";
    [JsonInclude] private string _originalAppVersion = "";
    [JsonInclude] private List<PermissionSetting> _savedPermissions = [];
    [JsonInclude] private string _abOverrideTag = "";
    [JsonInclude] private string _forceOpenWorld = "";
    [JsonInclude, Ticks] private long _installDate = -1;

    /// <summary>There are changes that no file has yet.</summary>
    public bool IsDirty { get; set; }

    /// <summary>Who has signed in, and how; known only until the game ends.</summary>
    public string Id { get; private set; } = "";
    public AuthenticationType IdType { get; private set; }

    /// <summary>In UTC, such as "2026-03-01T10:00:00.000".</summary>
    public string LastModified { get => m_lastModified; set => m_lastModified = value; }
    public List<string> MemberNames { get => m_memberNames; set => Set(ref m_memberNames, value); }
    public bool RatedApp { get => _hasRatedApp; set => Set(ref _hasRatedApp, value); }
    public string LastAppVersion { get => _lastAppVersion; set => Set(ref _lastAppVersion, value); }

    /// <summary>The version that was installed first.</summary>
    public string OriginalAppVersion { get => _originalAppVersion; set => Set(ref _originalAppVersion, value); }
    public string ABOverrideTag { get => _abOverrideTag; set => Set(ref _abOverrideTag, value); }

    /// <summary>Opens or closes the world for those who try something out; empty otherwise.</summary>
    public string ForceOpenWorld { get => _forceOpenWorld; set => Set(ref _forceOpenWorld, value); }

    /// <summary>In ticks of 100 ns, local time; negative when nobody knows.</summary>
    public long InstallDate { get => _installDate; set => Set(ref _installDate, value); }

    public void SetIds(string id, AuthenticationType type) => (Id, IdType) = (id, type);

    public PermissionSetting? FindSavedPermission(PermissionType permission) =>
        _savedPermissions.Find(setting => setting.Permission == permission);

    public void SetSavedPermission(PermissionSetting setting)
    {
        _savedPermissions.RemoveAll(known => known.Permission == setting.Permission);
        _savedPermissions.Add(setting);
        WasModified();
    }

    /// <summary>Takes over what only the copy in the cloud has, and tells which of the two must be written anew.</summary>
    public void Merge(AdminData server, out bool localChanged, out bool serverChanged, out string log)
    {
        (localChanged, serverChanged) = (false, false);
        var lines = new StringBuilder("ADMIN DATA MERGE DETAILS:").AppendLine().AppendLine(new string('-', 26));
        _forceOpenWorld = server._forceOpenWorld;
        if (_savedPermissions.Count == 0 && server._savedPermissions.Count > 0)
        {
            _savedPermissions.AddRange(server._savedPermissions);
            localChanged = true;
        }

        lines.AppendLine("No Changes to the Server. \n").AppendLine("-");
        if (localChanged)
            lines.AppendLine("Changes To Local Admin:").AppendLine("    Saved permissions updated from server backup.");
        else
            lines.AppendLine("No Changes to the Local Admin. \n");
        log = lines.ToString();
    }

    private void Set<T>(ref T field, T value)
    {
        field = value;
        WasModified();
    }

    private void WasModified()
    {
        IsDirty = true;
        m_lastModified = Managers.TimeManager.UtcNow.ToString(TimeForm, CultureInfo.InvariantCulture);
    }
}
