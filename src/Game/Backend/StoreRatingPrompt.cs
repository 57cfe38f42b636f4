namespace Pelmora.Backend;

/// <summary>
/// The way to the store's own form for stars. On a desktop that is the game's page in the store, where no child goes alone.
/// </summary>
public static class StoreRatingPrompt
{
    /// <summary>There is a store to rate the game in.</summary>
    public static bool MayShow => ServiceSettings.Current.Links.StorePage.Length > 0;

    public static void Show() => GrownUpGate.OpenAddress(ServiceSettings.Current.Links.StorePage);
}
