using Pelmora.Engine.Texts;

namespace Pelmora.Parents.Debug;

/// <summary>Tells which versions are playing. It only shows, so the gate lets anybody see it.</summary>
public sealed class DebugSummary_Ctrl : DialogController
{
    public required Text Message { get; set; }

    public void Close() => Managers.DialogManager.Remove(Name);

    protected override void OnInitialize()
    {
        var (content, admin) = (Managers.RemoteManager, Managers.SaveManager.Admin);
        Message.Content = $"""
            Cached Data Version: {content.CachedDataVersion}
            Current Data Version: {content.CurrentDataVersion}
            Asset Bundle Download URL: {Managers.AssetBundleHelperManager.RemoteURL}
            Original Install Version: {admin.OriginalAppVersion}
            Current App Version: {admin.LastAppVersion}

            """;
    }
}
