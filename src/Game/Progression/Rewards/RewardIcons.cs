/*
 * Finds the picture for a reward by its type, puts it on the reward and remembers how to give the
 * asset back. LoadRewardIcon runs as a coroutine and reports once its loading step is over; the
 * unload methods then use what it has noted for each reward.
 */
namespace Pelmora.Progression.Rewards;

/// <summary>Loads the pictures of prizes, and gives their assets back.</summary>
internal sealed class RewardIcons
{
    /// <summary>
    /// Holds only rewards whose picture was loaded here. An egg borrows the caller's sprite and
    /// gets no entry, so unloading it does nothing.
    /// </summary>
    private readonly Dictionary<Reward, Action> _givingBack = [];

    /// <summary>Ends with the reward, or with none when things of its kind have no picture.</summary>
    public IEnumerator<Step> LoadRewardIcon(Reward reward, Picture? eggSprite, RewardDelegate loaded)
    {
        Reward? result = reward;
        switch (reward.Type)
        {
            case InvType.Egg:
                reward.Icon = eggSprite;
                break;
            case InvType.Page or InvType.GlowArt or InvType.PixelArt:
                CataloguePage? page = reward.Type == InvType.PixelArt
                    ? Managers.ArtOrganizer.GetPixelPage(reward.Id)
                    : Managers.ArtOrganizer.GetPage(reward.Id);
                // Pages load as a Texture and are wrapped in a Picture, while other kinds load as
                // a Picture.
                if (page != null)
                    yield return Step.After(Managers.Inventory.LoadTextureForData(page.Thumb, new() { Id = page.Id },
                        thumb => Take<Texture>(page.Thumb, Picture.Of(thumb))));
                else
                    result = null;
                break;
            // A missing or empty name does not match, and falls through to the warning below.
            case var type when Managers.Inventory.GetThumbnailNameForInventory(type, reward.Id) is { Length: > 0 } name:
                yield return Step.After(
                    Managers.Inventory.LoadSpriteForData(name, new() { Id = reward.Id }, icon => Take<Picture>(name, icon)));
                break;
            default:
                Log.Warning($"Count not find Thumbnail Icon name for Reward: {reward}");
                result = null;
                break;
        }

        loaded(result);

        void Take<T>(string asset, Picture icon) where T : class, IAsset<T>
        {
            reward.Icon = icon;
            // Keeps the type as well as the name, so that the asset is unloaded as the type it was
            // loaded as.
            _givingBack[reward] = () => Managers.AssetBundleHelperManager.UnloadAssetFromMap<T>(asset);
        }
    }

    /// <summary>The picture stays good for whoever still shows it.</summary>
    public void UnloadRewardIcon(Reward reward)
    {
        // The entry goes first, so a second call for the same reward gives nothing back twice.
        if (_givingBack.Remove(reward, out var giveBack))
            giveBack();
    }

    public void UnloadAllRewardIcons()
    {
        // Walks a copy of the keys, because each call removes its own entry from the dictionary.
        foreach (var reward in _givingBack.Keys.ToArray())
            UnloadRewardIcon(reward);
    }
}
