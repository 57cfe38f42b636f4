/*
 * Gathers what the museum shows into two lists, one of drawings and photos and one of casts, both
 * with the newest work first. Setup fills them in turn when the location starts and again on
 * Refresh, and only then has the gallery built. GetArtInfo afterwards looks works up by their
 * place in a list, so a place means something only until the next Setup. Terminate calls
 * UnloadMolds to give back what the casts needed.
 */
namespace Pelmora.Creations.Gallery;

// What there is to be shown.
public sealed partial class GalleryLocation
{
    private const int PhotosOfAKind = 5;
    private const int MoldDisplayCount = 5;
    private const float WelcomeDelaySeconds = 2.5f;

    private static readonly (MediaType Media, ArtType Art)[] PhotoKinds =
    [
        (MediaType.PetPortrait, ArtType.PetPhoto), (MediaType.PetSelfie, ArtType.PetSelfie),
        (MediaType.ARCapture, ArtType.ARCapture),
    ];

    private List<ArtWorkSaveInfo> _orderedArt = [];
    private List<ArtWorkSaveInfo> _moldsInfo = [];

    public required Template MoldCastPrefab { get; set; }

    /// <summary>Hangs where a photo is damaged.</summary>
    public Picture? DamagedPhoto { get; set; }

    /// <summary>Drawings and photos on the walls.</summary>
    public int ArtworkCount { get; private set; }

    /// <summary>All casts that the child has, also those that are not shown.</summary>
    public int MoldsCount { get; private set; }

    /// <summary>The work of a number, counted among casts or among all else. None when there are not so many.</summary>
    public ArtWorkSaveInfo? GetArtInfo(int index, ArtType type)
    {
        // An empty frame has no list of its own: it counts on among the casts if the child has
        // any, else among the pictures. An unlisted type gets an empty list and so always ends in
        // null.
        var works = type switch
        {
            ArtType.ColoringArt or ArtType.FreeDrawArt or ArtType.PetPhoto or ArtType.PetSelfie
            or ArtType.ARCapture => _orderedArt,
            ArtType.MoldArt => _moldsInfo,
            ArtType.NewArtButton => MoldsCount > 0 ? _moldsInfo : _orderedArt,
            _ => [],
        };
        return index >= 0 && index < works.Count ? works[index] : null;
    }

    public MoldMakerMoldCast CreateMold(MoldMakerCastData cast, int sortOrder, Node parent) =>
        MoldMakerMoldCast.Exhibit(MoldCastPrefab, cast, sortOrder, parent);

    private IEnumerator<Step> Setup()
    {
        var works = Managers.ArtOrganizer.GetWorksToShow(ignoreSpecialCaseArt: true);
        // The later sort is stable, so this order still decides between works with the same
        // LastUpdated.
        works.Reverse();
        foreach (var (media, type) in PhotoKinds)
        {
            // The callback adds to the same list, so sorting and counting have to wait until the
            // loop is through.
            yield return Step.Through(Managers.MediaOrganizer.LoadMedia(
                media, oldestFirst: false, PhotosOfAKind, DateTime.MinValue, DateTime.MinValue,
                photos => works.AddRange(photos.Select(photo => new ArtWorkSaveInfo(photo.Id, photo.Date, photo.Media, type))),
                DamagedPhoto));
        }

        (_orderedArt, ArtworkCount) = ([.. works.OrderByDescending(art => art.LastUpdated)], works.Count);
        yield return Step.Through(LoadMolds());
        if (ArtworkCount > 0 || _moldsInfo.Count > 0)
            this.DelayPlaySound(WelcomeDelaySeconds, "Gallery_OnLoad", isPolite: true);
        BuildGallery();
    }

    /// <summary>Lists the latest casts, the last one first, with all that they are made of.</summary>
    private IEnumerator<Step> LoadMolds()
    {
        var casts = SaveUtil.Trophies.GetTrophies();
        (MoldsCount, _moldsInfo) = (casts.Count, []);
        if (casts.Count == 0)
            yield break;
        // Cuts from the front, where the oldest are: of 7 casts the first 2 go, of 3 none.
        // MoldsCount was taken before and stays 7.
        casts.RemoveRange(0, Math.Max(casts.Count - MoldDisplayCount, 0));
        yield return Step.After(Run(Managers.Inventory.LoadType(InvType.Mold, [.. casts.Select(cast => cast.MoldId)])));
        yield return Step.After(
            Run(Managers.Inventory.LoadType(InvType.MoldModifier, [.. casts.Select(cast => cast.ModifierId)])));
        // Set only after both loads, so until then GetArtInfo finds no cast.
        _moldsInfo = LoadSavedMoldCasts(casts);
    }

    /// <summary>
    /// Turns the saved order round, so that the last cast gets index 0.
    /// </summary>
    private static List<ArtWorkSaveInfo> LoadSavedMoldCasts(IEnumerable<MoldMakerCastData> casts) =>
        [.. casts.Select(cast => new ArtWorkMoldSaveInfo(cast.Id, cast.Date, null, ArtType.MoldArt, cast)).Reverse()];

    private void UnloadMolds()
    {
        _moldsInfo = [];
        Managers.Inventory.UnloadType(InvType.Mold);
        Managers.Inventory.UnloadType(InvType.MoldModifier);
    }
}
