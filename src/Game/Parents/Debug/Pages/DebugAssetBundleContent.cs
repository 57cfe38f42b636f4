using Pelmora.Engine.Files;

namespace Pelmora.Parents.Debug.Pages;

/// <summary>Shows what the last update of the content has done, and throws away all that was fetched.</summary>
public sealed class DebugAssetBundleContent : DebugContent_Controller
{
    private const float LogSize = 30;

    public required LongText SaveJson { get; set; }

    /// <summary>Also all that the game remembers on this computer beside its saves.</summary>
    public void ClearCache()
    {
        Managers.RemoteManager.DeleteAllCaches();
        Preferences.Current.DeleteAll();
    }

    protected override void Initialize() =>
        (SaveJson.Lines.Size, SaveJson.Content) = (LogSize, Managers.AssetBundleHelperManager.BatchLog.ToString());
}
