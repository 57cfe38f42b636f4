namespace Pelmora.Drawing.Library;

/// <summary>
/// Loads the small picture of a page: one that the child has made lies in a file, all others in the content. It holds on to
/// the content until it is given back.
/// </summary>
internal sealed class PageThumbnail(Component owner)
{
    private string _assetName = "";

    /// <summary>Calls back when the picture is there, which may be at once; never when there is none.</summary>
    public void Load(CataloguePage page, Action<Picture> onLoaded)
    {
        if (!page.UserGenerated)
            Load(page.Thumb, onLoaded);
        else if (ArtOrganizer.CreateSpriteFromFile(page.Thumb) is { } made)
            onLoaded(made);
    }

    public void Load(string assetName, Action<Picture> onLoaded)
    {
        GiveBack();
        var assets = Managers.AssetBundleHelperManager;
        _assetName = assetName;
        owner.Run(assets.LoadAssetAsyncFromMap<Texture>(assetName, false, texture =>
        {
            // Another page may have taken its place meanwhile.
            if (texture != null && _assetName == assetName)
                onLoaded(Picture.Of(texture));
        }));
    }

    public void GiveBack()
    {
        if (_assetName.Length > 0)
            Managers.AssetBundleHelperManager.UnloadAssetFromMap<Texture>(_assetName);
        _assetName = "";
    }
}
