/*
 * Shows the tracing pages grouped by difficulty, and takes a picked one to the coloring table.
 * SetUp has to run before OnInitialize, which builds the scroll from the two fields that SetUp
 * writes.
 */
namespace Pelmora.Coloring.Tracing;

/// <summary>A row of pictures to draw after, in three grades.</summary>
public sealed class TracingBrowser_Ctrl : DialogController
{
    private TracingItem[] _tracingPages = [];
    private string _startPageId = "";

    public required InfiniteGroupScroll PagesScroll { get; set; }

    /// <summary>The wallpaper.</summary>
    public required TextureImage BackgroundScrollImg { get; set; }

    /// <summary>
    /// Copies the list, so later changes to the caller's do not show here. The sort is stable:
    /// within a grade, pages keep the order they came in.
    /// </summary>
    public void SetUp(IReadOnlyList<TracingItem> tracings, string startPageId) =>
        (_tracingPages, _startPageId) = ([.. tracings.OrderBy(tracing => tracing.Group, StringComparer.Ordinal)], startPageId);

    /// <summary>Opens a picture on a sheet of its own.</summary>
    public void SelectPage(TracingPage_ScrollMod page)
    {
        // The view is gone by the time that the table is ready.
        var (pageId, tracing, outlines) = (page.Id, page.TracingPage, page.ColoringPageId);
        Log.Message("Go To coloring page...");
        Managers.LocationManager.GoTo("Coloring", success =>
        {
            if (!success || tracing == null || Managers.LocationManager.GetCurrentLocation<ColoringLocation>() is not { } table)
                return;
            // The new id names this sheet and is shared by the outlines and the save, while pageId
            // says which picture it was made from.
            var id = ColoringSerialization.GenerateFreeDrawId();
            if (outlines.Length > 0)
                table.SetColoringLines(new() { Id = id, Asset = outlines, Vector = true, OriginType = ColoringType.Coloring },
                    ColoringType.Coloring);
            table.SetTracing(null, tracing);
            table.SetColoringSavePageId(id, false);
            table.SetColoringPageId(pageId);
        }, destinationDetails: nameof(ColoringType.Tracing));
    }

    protected override void OnInitialize()
    {
        // The ids match TracingItem.Group, which is the difficulty as text: difficulty 2 falls
        // under "2", Medium. Sort runs the other way, from 3 for Easy to 1 for Hard.
        List<InventoryGroupData> groups =
        [
            new() { Id = "1", Name = "Easy", Sort = 3 },
            new() { Id = "2", Name = "Medium", Sort = 2 },
            new() { Id = "3", Name = "Hard", Sort = 1 },
        ];
        PagesScroll.HorzSpacing = 720;
        // An unknown start id falls back to the first page of the lowest grade, or to null when
        // there are no pages.
        PagesScroll.SetGroupedItems(
            _tracingPages, groups, this, InvType.Page, "TracingPage_Module",
            Array.Find(_tracingPages, tracing => tracing.Id == _startPageId) ?? _tracingPages.FirstOrDefault());
    }

    protected override void OnEnter()
    {
        PagesScroll.SettleOnStartItem(1000, 2.5f);
        // Called once by hand, since Resized only tells of later changes.
        FitWallpaper();
        Listen(App.Current.Get<Screen>().Resized, FitWallpaper);
        Entered();
    }

    /// <summary>
    /// The height shrinks as the aspect grows: 2 at an aspect of 1.5, and 1.5 at an aspect of 2.
    /// </summary>
    private void FitWallpaper() =>
        BackgroundScrollImg.Uv = BackgroundScrollImg.Uv with { Height = 3 / App.Current.Get<Screen>().Aspect };
}
