namespace Pelmora.World;

// The child's figures of blocks stand in the world, where they were left. A new one comes out of the printer.
public sealed partial class WorldEnvironment
{
    /// <summary>Nearer than this, two figures would stand in each other.</summary>
    private const float PixelArtRoom = 2;

    public static int PixelArtMaxCount => PixelSurfaceManager.MostInWorld;

    public required Template PixelArtPrefab { get; set; }
    public required PixelObjectController PixelObjectController { get; set; }

    public void InstantiatePixelArt(ArtWorkSaveInfo? art)
    {
        if (art?.Thumb?.Texture is not { } picture)
            return;
        var save = Managers.SaveManager.WorldSave;
        var isNew = !save.HasVectorEntryForId(art.PageId);
        if (isNew || !IsInADistrict(save.GetWorldVectorForId(art.PageId)))
            save.AddWorldVectorEntry(art.PageId, PixelObjectController.FindClosestSpawnPoint(EnvCam.Node.Position, IsFreeForPixelArt));

        var print = PixelArtPrefab.Spawn<PixelArt>(Node);
        print.Node.Position = save.GetWorldVectorForId(art.PageId);
        if (print.Node.FindInChildren<ConstrainedEnvObject>() is { } toy)
            toy.Persistence = toy.Node.Add(new PersistentWorldPositionEnvObj { EnvObj = toy, Id = art.PageId, PersistToDisk = true });
        print.Show(picture);
        if (isNew)
        {
            print.Node.Add(new TutorialMarker { Id = "PixelArt" });
            Managers.PixelBuilder.WorldPrintObject(print.Node);
        }

        Managers.ArtOrganizer.SetWorldPixelArtSelection(null);
    }

    /// <summary>A piece is listed again each time that it is saved, and stands there only once.</summary>
    private void PlacePixelArt()
    {
        foreach (var id in Managers.SaveManager.WorldSave.PixelArtSaves.Take(PixelArtMaxCount).Distinct())
            InstantiatePixelArt(Managers.ArtOrganizer.GetCreatedPixelPage(id));
    }

    private static bool IsFreeForPixelArt(Vector3 place)
    {
        var save = Managers.SaveManager.WorldSave;
        return !save.PixelArtSaves.Exists(id => save.HasVectorEntryForId(id) && Vector3.Distance(save.GetWorldVectorForId(id), place) < PixelArtRoom);
    }
}
