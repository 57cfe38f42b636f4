namespace Pelmora.Content;

/// <summary>Loads what the screens need, and lets go of it.</summary>
public sealed class AssetBundleHelperManager : ManagerBase
{
    /// <summary>Finds an asset by its name, and none when there is no such one.</summary>
    public IEnumerator<Step> LoadAssetAsyncFromMap<T>(string name, bool sticky, Action<T?> onComplete) where T : class, IAsset<T>
    {
        yield return Step.NextFrame;
        onComplete(Assets.Current.Find<T>(name));
    }

    /// <summary>Fetches new or changed content; tells how much there is and when each piece has come.</summary>
    public IEnumerator<Step> InitDownloadNewBundles()
    {
        Signal.Send(SignalType.LoadingPrepComplete, 0);
        yield break;
    }

    public IEnumerator<Step> UnloadUnusedAssets()
    {
        Assets.Current.UnloadUnused();
        yield break;
    }

    public override void ShutDown(Action? onComplete = null) => onComplete?.Invoke();
}
