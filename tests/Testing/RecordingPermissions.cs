using Pelmora.Engine.Platform;

namespace Pelmora.Testing;

/// <summary>A system that grants all without a question, unless a test gives it questions and their answers.</summary>
public sealed class RecordingPermissions : ISystemPermissions
{
    public Dictionary<string, PermissionAnswer> Known { get; } = [];

    /// <summary>What it asks about, and whether the grown-up then agrees.</summary>
    public Dictionary<string, bool> Questions { get; } = [];
    public bool HasSettings { get; set; } = true;

    /// <summary>The permissions that were requested, and "settings".</summary>
    public List<string> Requests { get; } = [];

    public PermissionAnswer Check(string permission) => Known.GetValueOrDefault(permission, PermissionAnswer.ShouldAsk);
    public bool HasQuestion(string permission) => Questions.ContainsKey(permission);

    public void Request(string permission, Action<bool> answered)
    {
        Requests.Add(permission);
        var isGranted = Questions.GetValueOrDefault(permission, true);
        if (isGranted)
            Known[permission] = PermissionAnswer.Granted;
        answered(isGranted);
    }

    public void Withdraw(string permission) => Known.Remove(permission);

    public bool OpenSettings()
    {
        Requests.Add("settings");
        return HasSettings;
    }
}
