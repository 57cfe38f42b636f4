namespace Pelmora.WorldProps.Habitats;

/// <summary>A habitat with frames for the child's pictures.</summary>
public abstract class FramedHabitat : Habitat_Environment
{
    private const int MostPhotos = 2;

    private List<ArtWorkSaveInfo> _orderedArt = [];

    /// <summary>The newest picture goes into the first.</summary>
    public IReadOnlyList<EnvArtwork> ArtworkFrames { get; set; } = [];

    public override void Terminate()
    {
        Managers.MediaOrganizer.UnloadMedia(MediaType.PetPortrait);
        base.Terminate();
    }

    /// <summary>The frames are filled when the photos are there, which may be after the child has come in.</summary>
    protected void LoadArtwork()
    {
        _orderedArt = Managers.ArtOrganizer.GetWorksToShow();
        _orderedArt.Reverse();
        Run(Managers.MediaOrganizer.LoadMedia(MediaType.PetPortrait, oldestFirst: false, MostPhotos, DateTime.MinValue,
            DateTime.MinValue, FillFrames));
    }

    private static int SortArtwork(ArtWorkSaveInfo a, ArtWorkSaveInfo b) => b.LastUpdated.CompareTo(a.LastUpdated);

    private void FillFrames(MediaItem[] photos)
    {
        _orderedArt.AddRange(photos.Select(photo => new ArtWorkSaveInfo(photo.Id, photo.Date, photo.Media, ArtType.PetPhoto)));
        _orderedArt.Sort(SortArtwork);
        foreach (var (place, frame) in ArtworkFrames.Index())
        {
            var picture = _orderedArt.ElementAtOrDefault(place)?.Thumb;
            frame.Node.IsSwitchedOn = picture != null;
            if (picture != null)
                frame.DisplayArtwork(picture);
        }
    }
}
