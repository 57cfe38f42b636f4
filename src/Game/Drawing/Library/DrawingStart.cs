namespace Pelmora.Drawing.Library;

/// <summary>A location from which drawings are begun, or gone on with.</summary>
public interface IDrawingStarter
{
    /// <param name="id">empty for a new drawing</param>
    void StartFreeDraw(bool newPage, string id);
}

internal static class DrawingStart
{
    /// <summary>Goes to the drawing table with a drawing.</summary>
    /// <param name="canvasId">The canvas in the world that it hangs on from now on. It keeps its old picture until the drawing
    /// opens.</param>
    public static void Go(string location, ColoringType type, bool newPage, string id, string? canvasId)
    {
        Log.Message(newPage ? "Start a new Page." : $"Color an existing Page: {id}");
        Managers.LocationManager.GoTo(location, success =>
        {
            if (!success || Managers.LocationManager.GetCurrentLocation<IDrawingTable>() is not { } table)
                return;
            table.FromWorld = canvasId != null;
            table.SetPageType(type);
            var wishes = Managers.LocationManager.CurrentLocation!.LocationStateInfo;
            if (newPage)
                id = FindWaitingSheet(type, wishes) ?? (type == ColoringType.FreeDrawGlow
                    ? ColoringSerialization.GenerateFreeDrawGlowId()
                    : ColoringSerialization.GenerateFreeDrawId());
            if (canvasId != null)
                Managers.ArtOrganizer.SetWorldCanvasInfo(canvasId, id);
            if (type == ColoringType.Coloring && Managers.ArtOrganizer.GetPage(id) is { } page)
            {
                table.SetColoringLines(page, type);
                table.SetColoringPageId(id);
            }

            table.SetColoringSavePageId(id, !newPage);
        }, destinationDetails: type.ToString());
    }

    /// <summary>
    /// A sheet that was begun before and is still empty, if there is one: a child who only looks does not fill the line.
    /// </summary>
    private static string? FindWaitingSheet(ColoringType type, SaveFile wishes)
    {
        Color? paper = Color.TryParse(wishes.Get(DestinationKey.BackgroundColor), out var color) ? color : null;
        var asker = wishes.Get(DestinationKey.MiscSaveTo);
        var art = Managers.ArtOrganizer;
        var sheets = type == ColoringType.FreeDrawGlow ? art.FreeDrawGlowPages : art.FreeDrawPages;
        return sheets.Select(sheet => sheet.PageId)
            .FirstOrDefault(id =>
                ColoringSerialization.IsBlank(id) && PaperColors.Find(id) == paper && !IsMeantForOthers(id, asker));
    }

    /// <summary>It would appear on a wall, or in an event's locker.</summary>
    private static bool IsMeantForOthers(string id, string? asker) => SaveUtil.WorldArt.ArtIds.Contains(id)
        || SaveUtil.Misc.DataSet.Data.Any(entry => entry.Value == id && entry.Key != asker);
}
