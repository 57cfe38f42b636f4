using Pelmora.Engine.Files;
using Pelmora.Engine.Platform;

namespace Pelmora.Drawing.Catalogue;

// The drawings that are saved.
public sealed partial class ArtOrganizer
{
    /// <summary>
    /// Added to the id of a canvas in the record: what hung there until the child has drawn something new, which may be on
    /// another day.
    /// </summary>
    private const string TakenDown = " before";

    private readonly SavedArtWorks _freeDrawPages = new(ArtType.FreeDrawArt, "fd_", "FreeDraw");
    private readonly SavedArtWorks _freeDrawGlowPages = new(ArtType.FreeDrawGlowArt, "fdg_", "FreeDrawGlow");
    private readonly SavedArtWorks _createdPixelPages = new(ArtType.PixelArt, "pix_", "PixelArt");
    private readonly SavedArtWorks _craftableDrawingPages = new(ArtType.CraftableDrawing, "craft_", "CraftableDrawing");
    private readonly SavedArtWorks _spellAndSprayPages = new(ArtType.SpellAndSpray, "spell_", "SpellAndSpray");
    private ArtWorkSaveInfo? _selectedPixelArt;

    private SavedArtWorks[] Lists =>
        [_freeDrawPages, _freeDrawGlowPages, _createdPixelPages, _craftableDrawingPages, _spellAndSprayPages];

    // Each with the latest first.
    public IReadOnlyList<ArtWorkSaveInfo> FreeDrawPages => _freeDrawPages;
    public IReadOnlyList<ArtWorkSaveInfo> FreeDrawGlowPages => _freeDrawGlowPages;
    public IReadOnlyList<ArtWorkSaveInfo> CreatedPixelPages => _createdPixelPages;
    public IReadOnlyList<ArtWorkSaveInfo> CraftableDrawingPages => _craftableDrawingPages;
    public IReadOnlyList<ArtWorkSaveInfo> SpellAndSprayPages => _spellAndSprayPages;

    /// <summary>Chooses the picture that the world prints next; none when it has done so.</summary>
    public void SetWorldPixelArtSelection(ArtWorkSaveInfo? art) => _selectedPixelArt = art;
    public ArtWorkSaveInfo? GetSelectedPixelArt() => _selectedPixelArt;

    // The same lists as they are now, for screens that take things out while they go through them.
    public ArtWorkSaveInfo[] GetFreeDrawPages() => [.. _freeDrawPages];
    public ArtWorkSaveInfo[] GetFreeDrawGlowPages() => [.. _freeDrawGlowPages];
    public ArtWorkSaveInfo[] GetCreatedPixelPages() => [.. _createdPixelPages];
    public ArtWorkSaveInfo[] GetCraftableDrawingPages() => [.. _craftableDrawingPages];

    public ArtWorkSaveInfo? GetFreeDrawPage(string id) => _freeDrawPages.Find(id);
    public ArtWorkSaveInfo? GetCreatedPixelPage(string id) => _createdPixelPages.Find(id);
    public ArtWorkSaveInfo? GetCraftableDrawingPage(string id) => _craftableDrawingPages.Find(id);
    public ArtWorkSaveInfo? GetSpellAndSprayPage(string id) => _spellAndSprayPages.Find(id);

    /// <summary>The picture in a file, or none.</summary>
    public static Picture? CreateSpriteFromFile(string imagePath) => App.Current.Get<ArtWorkFiles>().Picture(imagePath);

    /// <summary>Puts a copy among the pictures of the computer's owner; false when that fails.</summary>
    public static bool SaveToDevicePhotoLib(Texture photo)
    {
        var path = Path.Combine(Device.Current.PicturesFolder, $"Pelmora {Clock.LocalNow:yyyy-MM-dd HH.mm.ss.fff}.png");
        try
        {
            Directory.CreateDirectory(Device.Current.PicturesFolder);
#pragma warning disable RS0030 // A new file, in a folder that is not ours to keep copies in.
            File.WriteAllBytes(path, photo.EncodePng());
#pragma warning restore RS0030
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{path}: the picture is not saved: {exception.Message}");
            return false;
        }
    }

    /// <summary>Takes in a drawing whose two files have just been written; none when one of them is missing.</summary>
    public ArtWorkSaveInfo? AddToArtWorkSaveHistory(string pageId, string artPath, string thumbPath)
    {
        // A sprayed word is a page too, and any other file of it is what has been coloured on that page.
        if (GetPage(pageId) is { OriginType: ColoringType.SpellAndSpray } word && artPath != word.Asset)
            AddColoring(word, artPath, thumbPath);
        if (Array.Find(Lists, list => list.Takes(pageId)) is { } list)
            return list.Add(pageId, artPath, thumbPath);
        if (GetPage(pageId) is { } page)
            return AddColoring(page, artPath, thumbPath);
        Log.Warning($"Unable to Add Artwork history. Page ID {pageId} does not exist.");
        return null;
    }

    /// <summary>Forgets a drawing; a page that the child has made goes as a whole.</summary>
    public void RemoveFromArtWorkSaveHistory(string pageId, ColoringType type, bool removeFromDisk)
    {
        switch (type)
        {
            case ColoringType.FreeDraw:
                Remove(_freeDrawPages, pageId, removeFromDisk);
                break;
            case ColoringType.FreeDrawGlow:
                Remove(_freeDrawGlowPages, pageId, removeFromDisk);
                break;
            case ColoringType.Tracing or ColoringType.CYOP when GetPage(pageId) is { } made:
                // The book of photo pages holds sprayed words as well.
                if (removeFromDisk)
                    ColoringSerialization.DeleteColoringPageTemplate(pageId,
                        made.OriginType == ColoringType.SpellAndSpray ? made.OriginType : type);
                _spellAndSprayPages.Remove(pageId);
                RemovePage(pageId);
                break;
            case not (ColoringType.Tracing or ColoringType.CYOP) when GetPage(pageId) is { } page:
                if (removeFromDisk)
                    ColoringSerialization.DeleteColoringSaveFiles(pageId);
                if (removeFromDisk && page.OriginType == ColoringType.SpellAndSpray)
                    RestoreThumbnail(page);
                page.ClearArtWorkSave();
                break;
        }
    }

    /// <summary>Everything coloured and drawn freely, the latest last.</summary>
    /// <param name="ignoreSpecialCaseArt">leaves out pages that only one activity uses</param>
    public List<ArtWorkSaveInfo> GetArtWorkInfo(bool ignoreSpecialCaseArt = false)
    {
        var colorings = _pages.Values
            .Where(page => !(ignoreSpecialCaseArt && page.IsSpecialCase))
            .Select(page => page.Save)
            .OfType<ArtWorkSaveInfo>();
        // Of two with the same date, the one named last here comes first.
        return [.. colorings.Concat(_freeDrawPages).Concat(_freeDrawGlowPages).Reverse().OrderBy(art => art.LastUpdated)];
    }

    /// <summary>The same for those who show off what the child has made: without sheets that have nothing on them.</summary>
    public List<ArtWorkSaveInfo> GetWorksToShow(bool ignoreSpecialCaseArt = false)
    {
        var works = GetArtWorkInfo(ignoreSpecialCaseArt);
        works.RemoveAll(art => ColoringSerialization.IsBlank(art.PageId));
        return works;
    }

    /// <summary>Throws away what the child has coloured, drawn, traced and spelled, for good.</summary>
    public IEnumerator<Step> RemoveAllUserGeneratedArt()
    {
        foreach (var page in _pages.Values.Where(page => page.OriginType != ColoringType.Coloring || page.HasSave).ToArray())
            RemoveFromArtWorkSaveHistory(page.Id, page.OriginType, removeFromDisk: true);
        yield return Step.NextFrame;

        foreach (var art in _freeDrawPages.Concat(_freeDrawGlowPages))
            ColoringSerialization.DeleteColoringSaveFiles(art.PageId);
        foreach (var art in _spellAndSprayPages)
        {
            ColoringSerialization.DeleteColoringPageTemplate(art.PageId, ColoringType.SpellAndSpray);
            RemovePage(art.PageId);
        }

        _freeDrawPages.Clear();
        _freeDrawGlowPages.Clear();
        _spellAndSprayPages.Clear();
        yield return Step.NextFrame;
    }

    /// <summary>
    /// What hangs on a canvas in the world, or none. When the drawing that was begun for it has stayed blank, the canvas gets
    /// back what hung there before.
    /// </summary>
    public Picture? GetWorldCanvasSprite(string canvasId)
    {
        var hung = SaveUtil.WorldArt;
        var picture = FindPicture(hung.GetArt(canvasId));
        if (hung.GetArt(canvasId + TakenDown) is not { Length: > 0 } before)
            return picture;

        hung.AddArt(canvasId + TakenDown, "");
        if (picture == null)
        {
            hung.AddArt(canvasId, before);
            picture = FindPicture(before);
        }

        SaveWorldArt();
        return picture;
    }

    public void SetWorldCanvasInfo(string canvasId, string artWorkId)
    {
        var hung = SaveUtil.WorldArt;
        if (hung.GetArt(canvasId) is var before && FindPicture(before) != null)
            hung.AddArt(canvasId + TakenDown, before);
        hung.AddArt(canvasId, artWorkId);
        SaveWorldArt();
    }

    private static void SaveWorldArt() => Managers.SaveManager.Run(Managers.SaveManager.SaveAllData(force: true));

    /// <summary>None of a sheet on which nothing was drawn.</summary>
    private Picture? FindPicture(string artId) =>
        artId.Length > 0 && !ColoringSerialization.IsBlank(artId)
            ? GetArtWorkInfo().Find(art => art.PageId == artId)?.Thumb
            : null;

    private static ArtWorkSaveInfo? AddColoring(ColoringPage page, string artPath, string? thumbPath)
    {
        var entry = ArtWorkFiles.Describe(page.Id, artPath, thumbPath, page.IsGlow ? ArtType.GlowArt : ArtType.ColoringArt);
        if (entry == null)
            Log.Warning("Unable to Add Artwork history.");
        else
            page.AddArtWorkSave(entry);
        return entry;
    }

    /// <summary>A sprayed word shares its thumbnail with its colouring, and is not listed without one.</summary>
    private void RestoreThumbnail(ColoringPage word)
    {
        if (SafeFile.Peek(word.Asset, bytes => bytes) is not { } picture)
            return;
        ColoringSerialization.TryToWrite(word.Thumb, () => SafeFile.Write(word.Thumb, picture, holds: true));
        _spellAndSprayPages.Add(word.Id, word.Asset, word.Thumb);
    }

    private static void Remove(SavedArtWorks list, string id, bool removeFromDisk)
    {
        if (removeFromDisk && list.Find(id) != null)
            ColoringSerialization.DeleteColoringSaveFiles(id);
        list.Remove(id);
    }
}
