namespace Pelmora.Drawing;

/// <summary>Keeps the colouring books and their pages.</summary>
public sealed class ArtOrganizer : ManagerBase
{
    public ColoringPageData? GetPage(string id) => Managers.DataHub?.GetData<ColoringPagesData>()?.Pages.Find(page => page.Id == id);

    /// <summary>Notes a drawing that was just saved, with its thumbnail.</summary>
    public void AddToArtWorkSaveHistory(string id, string path, string thumbnailPath) { }
    public void RemoveFromArtWorkSaveHistory(string id, ColoringType type, bool removeFromDisk) { }

    /// <summary>Takes in what has come out or was earned since.</summary>
    public void Refresh() { }
}
