/*
 * Loads the tracing pages that are unlocked, then offers them in a dialog from which the child
 * picks one. InitializeAsync fills one shared list with an item per page, and items whose template
 * or thumbnail does not come are taken out again. SetUp hands that list to the dialog with the
 * page to open at. Exit removes only the dialog; the list and its thumbnails last until Terminate.
 */
using Pelmora.Activities;

namespace Pelmora.Coloring.Tracing;

/// <summary>The library of pictures to draw after.</summary>
public sealed class TracingBrowserLocation : ActivityLocation
{
    [NamesDialog] private const string BrowserDialog = "TracingBrowserDialog";

    private readonly List<TracingItem> _tracingPages = [];

    /// <summary>What the library opens at when nobody asks for a page.</summary>
    [NamesEntry<TracingPagesData>(nameof(TracingPagesData.Pages))] public string DefaultPage { get; set; } = "Globetones_GTON_1";

    public override IReadOnlyList<string> SoundBundles => [DrawingContent.Sounds];
    protected override IReadOnlyList<InvType> ItemKinds => [InvType.Color, InvType.Tool, InvType.Brush];

    protected override void Enter()
    {
        ShowDialog<TracingBrowser_Ctrl>(BrowserDialog, SetUp, success =>
        {
            if (success)
                Managers.SoundManager.PlaySound("Tracing_OnLoad");
            else
                LibraryMessage.ShowFailure("Tracing Page");
        });
        // Stands outside the callback, so entering ends the same way whether or not the dialog
        // opens.
        Entered();
    }

    protected override void Exit(bool back)
    {
        Managers.DialogManager.Remove(BrowserDialog);
        Exited();
    }

    /// <summary>
    /// Gives back thumbnails only: the templates were loaded as sticky and stay until the game
    /// ends.
    /// </summary>
    public override void Terminate()
    {
        // The list has fewer tiles than pages, so the tiles cannot give them all back.
        foreach (var page in _tracingPages.Where(page => page.Thumbnail != null))
            Managers.AssetBundleHelperManager.UnloadAssetFromMap<Texture>(page.Data.PageThumb);
        base.Terminate();
    }

    protected override IEnumerator<Step> InitializeAsync()
    {
        Managers.NotificationManager.ScheduleArtActivityReminderNotification();
        yield return Step.Through(LoadContent());
        yield return Step.Through(LoadTracings());
    }

    /// <summary>Takes in all that the child may trace. What lacks its lines or its picture is left out.</summary>
    private IEnumerator<Step> LoadTracings()
    {
        // Without page data the list stays empty, and the dialog is handed no pages.
        if (Managers.DataHub.GetData<TracingPagesData>() is not { } data)
            yield break;

        var loading = new List<FrameTask>();
        foreach (var page in data.Pages.Where(page => Managers.UnlocksManager.IsUnlocked(InvType.Tracing, page.Id)))
        {
            var item = new TracingItem(page);
            // Added before its loads begin, so that a failing callback finds the item to remove,
            // however early it comes.
            _tracingPages.Add(item);
            loading.Add(Run(Managers.AssetBundleHelperManager.LoadAssetAsyncFromMap<Template>(page.TracingAsset, true, tracing =>
            {
                item.Tracing = tracing;
                if (tracing == null)
                    LeaveOut(item, "Tracing could not be found.");
            })));
            loading.Add(Run(Managers.AssetBundleHelperManager.LoadAssetAsyncFromMap<Texture>(page.PageThumb, false, thumbnail =>
            {
                if (thumbnail == null)
                    LeaveOut(item, "Thumnail Sprite could not be found.");
                else
                    item.Thumbnail = Picture.Of(thumbnail);
            })));
        }

        // Both loads of a page run side by side with those of the others; the count is final only
        // once all have called back.
        yield return Step.AfterAll([.. loading]);
        Log.Message($"Finished Loading All Tracing Pages: {_tracingPages.Count}");
    }

    /// <summary>
    /// Runs twice for a page that lacks both assets; the second removal finds nothing and does no
    /// harm.
    /// </summary>
    private void LeaveOut(TracingItem item, string reason)
    {
        _tracingPages.Remove(item);
        Log.Warning(reason);
    }

    private void SetUp(TracingBrowser_Ctrl browser)
    {
        // A page that was asked for goes before the last one; DefaultPage is handed along as the
        // fallback.
        var asked = StartPage.TakeAsked(Managers.LocationManager.GetCurrentLocationStateSave());
        var page = StartPage.Or(asked.Length > 0 ? asked : StartPage.LastPage(LocationStateInfo), DefaultPage);
        Log.Message($"SetUp Dialog - Last Page: {page}");
        browser.SetUp(_tracingPages, page);
    }
}
