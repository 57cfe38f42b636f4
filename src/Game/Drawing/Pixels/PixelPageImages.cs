namespace Pelmora.Drawing.Pixels;

/// <summary>Fetches the pictures that say which square of a page is what.</summary>
public static class PixelPageImages
{
    /// <summary>Never calls back for a page without a picture.</summary>
    public static IEnumerator<Step> Load(PixelPage page, Action<Texture> onLoaded)
    {
        if (page.Asset.Length == 0)
            yield break;
        var assets = Managers.AssetBundleHelperManager;
        yield return Step.Through(assets.LoadAssetAsyncFromMap<Texture>(page.Asset, false, image =>
        {
            if (image == null)
                return;
            onLoaded(image);
            // It lives on for as long as the caller refers to it.
            assets.UnloadAssetFromMap<Texture>(page.Asset);
        }));
    }
}
