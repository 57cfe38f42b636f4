/*
 * Moves the child to a place for colouring, drawing, pixels or tracing and gives the table there
 * its page. The page is looked up first, and an id that is not found ends the launch before any
 * move; free drawing looks nothing up and takes the id as it is. GoTo then changes the location
 * and hands over only if the move succeeded and the new location is of the wanted kind.
 */
namespace Pelmora.Navigation.Launching;

/// <summary>
/// The launches that bring a page along. It is handed over when the new location has come up and has yet to enter.
/// </summary>
internal static class PageLaunches
{
    public static void Color(ActivityLaunchInfo info)
    {
        var page = Managers.ArtOrganizer.GetPage(info.ContentID);
        // Past this point page is null only when ContentID is empty. The child then still goes to
        // the location, and the table is left as it came up.
        if (IsUnknown(info, page))
            return;
        GoTo<IDrawingTable>(info, failed: () => info.Finish(false), handOver: table =>
        {
            if (page == null)
                return;
            table.FromWorld = false;
            table.SetColoringLines(page, ColoringType.Coloring);
            // A blank page would be written over what the child has coloured on it before.
            table.Surface.SetColoringSavePageId(page.Id, ColoringSerialization.FindColoringSaveFile(page.Id) != null);
            table.SetPageType(info.Activity == ActivityLauncherType.GlowColoring
                ? ColoringType.GlowColoring
                : ColoringType.Coloring);
            table.SetColoringPageId(info.ContentID);
            info.Finish(true);
        });
    }

    public static void DrawFreely(ActivityLaunchInfo info) =>
        GoTo<IDrawingTable>(info, failed: () => info.Finish(false), handOver: table =>
        {
            if (info.ContentID.Length == 0)
                return;
            table.FromWorld = false;
            table.SetColoringSavePageId(info.ContentID, ColoringSerialization.FindColoringSaveFile(info.ContentID) != null);
            table.SetPageType(info.Activity == ActivityLauncherType.FreeDrawGlowColoring
                ? ColoringType.FreeDrawGlow
                : ColoringType.FreeDraw);
            info.Finish(true);
        });

    public static void ColorPixels(ActivityLaunchInfo info)
    {
        var page = Managers.ArtOrganizer.GetPixelPage(info.ContentID);
        if (IsUnknown(info, page))
            return;
        GoTo<IPixelTable>(info, table =>
        {
            if (page != null)
                table.SetPixelData(page);
        });
    }

    public static IEnumerator<Step> Trace(ActivityLaunchInfo info)
    {
        var entry = Managers.DataHub.GetData<TracingPagesData>()?.Pages.Find(page => page.Id == info.ContentID);
        Template? tracing = null;
        // Loaded before the move, so that the template is at hand when the table comes up. The
        // callback fills the captured variable, which stays null if nothing is found.
        if (entry != null)
            yield return Step.Through(Managers.AssetBundleHelperManager.LoadAssetAsyncFromMap<Template>(entry.TracingAsset, true,
                found => tracing = found));
        if (entry == null || tracing == null)
        {
            Refuse(info);
            yield break;
        }

        // The page gets a generated id, under which the drawing is saved, while ContentID still
        // tells the table which tracing it is. No earlier save is looked for, hence the false
        // below.
        var page = new ColoringPage
        {
            Id = ColoringSerialization.GenerateFreeDrawId(),
            Asset = entry.OutlinesAsset,
            Vector = true,
            OriginType = ColoringType.Coloring,
        };
        GoTo<IDrawingTable>(info, table =>
        {
            table.SetColoringLines(page, ColoringType.Coloring);
            table.SetTracing(page, tracing);
            table.SetColoringSavePageId(page.Id, false);
            table.SetColoringPageId(info.ContentID);
        });
    }

    /// <summary>Ids also come from news and links, which may be newer than the pages that are here.</summary>
    private static bool IsUnknown(ActivityLaunchInfo info, object? page)
    {
        // An empty id asks for the location without a page and is let through. When this returns
        // true the launch has already been refused and its callback told, so the caller has only
        // to return.
        if (page != null || info.ContentID.Length == 0)
            return false;
        Refuse(info);
        return true;
    }

    private static void Refuse(ActivityLaunchInfo info)
    {
        Log.Warning($"[ActivityLauncher] There is no page '{info.ContentID}' for {info.Activity}, so nothing is launched.");
        // This also runs what ActivityLauncher.Launch added to the callback, which forgets the
        // station on false.
        info.Finish(false);
    }

    private static void GoTo<T>(ActivityLaunchInfo info, Action<T> handOver, Action? failed = null) where T : class =>
        Managers.LocationManager.GoTo(info.Location, success =>
        {
            if (success && Managers.LocationManager.GetCurrentLocation<T>() is { } table)
                handOver(table);
            else
                failed?.Invoke();
        });
}
