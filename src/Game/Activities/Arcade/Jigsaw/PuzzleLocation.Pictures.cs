namespace Pelmora.Activities.Arcade.Jigsaw;

/// <summary>What the puzzles show: the game's own pictures, then those of the child.</summary>
public sealed partial class PuzzleLocation
{
    private const string WinterDay = "SubscriberDay14";

    private List<ArtWorkSaveInfo> _orderedArt = [];
    private int _currentArtIndex = -1;
    private int _currentColorPageIndex = -1;

    /// <summary>The thumbnail of a colouring page that has to be given back.</summary>
    private string? _needAssetUnload;

    /// <summary>Comes first in winter, once the advent calendar has given it.</summary>
    public Picture? WinterPuzzleImage { get; set; }
    public IReadOnlyList<Picture> NonArtworkPuzzleImages { get; set; } = [];

    private static List<ColoringPageData> Pages => Managers.AssetManager.ColoringPagesData?.Pages ?? [];

    /// <summary>The newest first.</summary>
    public static int SortArtwork(ArtWorkSaveInfo a, ArtWorkSaveInfo b) => b.LastUpdated.CompareTo(a.LastUpdated);

    public IEnumerator<Step> Load()
    {
        _orderedArt = [.. NonArtworkPuzzleImages.Select(FromGame)];
        if (WinterPuzzleImage != null && AdventRewards.IsWinter && AdventRewards.IsEarned(WinterDay))
            _orderedArt.Insert(0, FromGame(WinterPuzzleImage));

        var own = Managers.ArtOrganizer.GetWorksToShow(ignoreSpecialCaseArt: true);
        own.Reverse();
        yield return Step.Through(Managers.MediaOrganizer.LoadMedia(
            MediaType.PetPortrait, oldestFirst: false, limit: 0, DateTime.MinValue, DateTime.MinValue,
            portraits =>
                own.AddRange(portraits.Select(one => new ArtWorkSaveInfo(one.Id, one.Date, one.Media, ArtType.PetPhoto)))));
        _orderedArt.AddRange(own.Order(Comparer<ArtWorkSaveInfo>.Create(SortArtwork)));

        static ArtWorkSaveInfo FromGame(Picture picture) => new("", 0, picture, ArtType.ColoringArt);
    }

    private bool HasPictures()
    {
        if (_orderedArt.Count > 0 || Pages.Count > 0)
            return true;
        Log.Error("Could not find Pages Data.");
        return false;
    }

    /// <summary>None when there is nothing but colouring pages.</summary>
    private Picture? NextPicture()
    {
        while (_orderedArt.Count > 0)
        {
            _currentArtIndex = (_currentArtIndex + 1) % _orderedArt.Count;
            if (_orderedArt[_currentArtIndex].Thumb is { } picture)
                return picture;
            // Its file is damaged, and makes no puzzle.
            _orderedArt.RemoveAt(_currentArtIndex--);
        }

        return null;
    }

    /// <summary>Any page but the one before, unless that is the only one.</summary>
    private IEnumerator<Step> LoadColoringPage(Action<Picture?> loaded)
    {
        int[] others = [.. Enumerable.Range(0, Pages.Count).Where(index => index != _currentColorPageIndex)];
        _currentColorPageIndex = others.Length > 0 ? _chance.Pick(others) : 0;
        var name = Pages[_currentColorPageIndex].PageThumb;
        return Managers.AssetBundleHelperManager.LoadAssetAsyncFromMap<Texture>(name, false, texture =>
        {
            _needAssetUnload = texture == null ? null : name;
            loaded(texture == null ? null : Picture.Of(texture));
        });
    }

    private void UnloadColoringPage()
    {
        if (_needAssetUnload is { } name)
            Managers.AssetBundleHelperManager.UnloadAssetFromMap<Texture>(name);
        _needAssetUnload = null;
    }
}
